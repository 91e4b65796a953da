import { resultBlockLemma, type DictionaryResultBlock } from './entryTexts/dictionaryResultBlocks';

/** Tells the word's page which entry is meant. An empty text, or "none", leaves it open. */
export type DictionaryDetailRouteParams = {
  q: string;
  /** The inflected form that the learner looked up. */
  lookupForm: string;
  paradigmId: string;
  partOfSpeech: string;
  sourceFile: string;
  wordStableKey: string;
};

export function buildDictionaryDetailParams(block: DictionaryResultBlock): DictionaryDetailRouteParams {
  const { match, variants = [], detail } = block;
  const entry = match?.entry;
  // A headword with several entries opens with all of them.
  const isOneEntry = variants.length < 2;
  const wordStableKey = (isOneEntry && entry?.wordStableKey) || '';
  const matchedForm = match?.matchedForms[0]?.surface ?? match?.matchedText ?? '';
  return {
    q: resultBlockLemma(block),
    lookupForm: match?.matchedBy === 'form' ? matchedForm : '',
    paradigmId: entry?.paradigmId ?? detail?.paradigmId ?? 'none',
    partOfSpeech: isOneEntry ? (entry?.partOfSpeechCode ?? detail?.partOfSpeech ?? '') : '',
    sourceFile: entry?.sourceFile ?? detail?.source.files[0] ?? '',
    wordStableKey: wordStableKey.startsWith('local:') ? '' : wordStableKey,
  };
}
