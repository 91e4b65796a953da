import type {
  DictionaryPhraseMatch,
  DictionaryWordMatch,
  GrammarStructuredDetail,
} from '../dictionaryRecords';
import { formatChineseDefinition } from './formatChineseDefinition';
import { getPartOfSpeechLabel } from './grammarLabels';
import { groupGrammarSearchResults } from './headwordGroups';
import { mergeGrammarStructuredDetails } from './mergeGrammarStructuredDetails';
import { normalizeRussianQuery } from '../russianQuery';

/** A headword as the screens show it: from a search, from the server's details, or from both. */
export type DictionaryResultBlock = {
  /** Tells the blocks of one list apart. */
  key: string;
  /** The best of `variants`. */
  match?: DictionaryWordMatch;
  /** All entries found for this headword. */
  variants?: DictionaryWordMatch[];
  detail?: GrammarStructuredDetail;
};

/** The source that entries of the offline index name; no answer of the server does. */
export const MOBILE_DICTIONARY_INDEX_SOURCE_FILE = 'mobile-dictionary-index';

const UNNAMED_LEMMA = '未命名词条';

/** First the headwords found, with the details that belong to them, then what the other details describe. */
export function buildGrammarResultBlocks(
  matches: DictionaryWordMatch[],
  details: GrammarStructuredDetail[],
): DictionaryResultBlock[] {
  let remaining = details;
  const matchBlocks = groupGrammarSearchResults(matches).map(({ primary, variants }, place) => {
    const own = remaining.filter((detail) => variants.some((match) => describesEntry(detail, match)));
    remaining = remaining.filter((detail) => !own.includes(detail));
    const { sourceFile, partOfSpeechCode, lemma } = primary.entry;
    return {
      key: ['match', sourceFile, partOfSpeechCode, lemma, place].join('-'),
      match: primary,
      variants,
      detail: mergeSome(own),
    };
  });

  const lexemes = new Map<string, GrammarStructuredDetail[]>();
  for (const detail of remaining) {
    const lemma = normalizeRussianQuery(detail.normalizedLemma || detail.lemma);
    const key = `${lemma}:${detail.stress ?? ''}`;
    lexemes.set(key, [...(lexemes.get(key) ?? []), detail]);
  }
  const detailBlocks = [...lexemes.values()].map((group, place) => {
    const detail = mergeSome(group);
    return {
      key: [
        'detail',
        detail?.partOfSpeech,
        detail?.normalizedLemma || detail?.lemma,
        detail?.paradigmId ?? place,
      ].join('-'),
      detail,
    };
  });
  return [...matchBlocks, ...detailBlocks];
}

function mergeSome([first, ...others]: GrammarStructuredDetail[]): GrammarStructuredDetail | undefined {
  return first && mergeGrammarStructuredDetails([first, ...others]);
}

function describesEntry(detail: GrammarStructuredDetail, { entry }: DictionaryWordMatch): boolean {
  const names = [detail.lemma, detail.normalizedLemma, detail.headword, detail.infinitive];
  return (
    entry.partOfSpeechCode === detail.partOfSpeech &&
    names.some((name) => name && normalizeRussianQuery(name) === normalizeRussianQuery(entry.lemma))
  );
}

export function resultBlockLemma({ match, detail }: DictionaryResultBlock): string {
  return match?.entry.lemma ?? detail?.lemma ?? UNNAMED_LEMMA;
}

export function resultBlockPartOfSpeech({ match, variants = [], detail }: DictionaryResultBlock): string {
  const labels = new Set(variants.map(({ entry }) => getPartOfSpeechLabel(entry.partOfSpeechCode)));
  if (labels.size > 1) return [...labels].join(' · ');
  const code = match?.entry.partOfSpeechCode || detail?.partOfSpeech;
  return code ? getPartOfSpeechLabel(code) : '未知词性';
}

/** How the word was found, and what it means; empty when its meaning isn't known. */
export function resultBlockSubtitle(block: DictionaryResultBlock): string {
  const headword = readChineseHeadword(block.match);
  if (headword) return headword;

  const definition = findDefinition(block);
  if (!definition) return '';
  return [...describeFinding(block.match), definition].join(' · ');
}

export function phraseResultSubtitle(phrase: DictionaryPhraseMatch): string {
  return readChineseHeadword(phrase) ?? phrase.definitionPreview?.trim() ?? '';
}

function readChineseHeadword(
  match: Pick<DictionaryWordMatch, 'matchedBy' | 'matchedHeadword'> | undefined,
): string | undefined {
  const headword = match?.matchedBy === 'chineseHeadword' && match.matchedHeadword?.trim();
  return headword ? `汉俄词典 · ${headword}` : undefined;
}

function describeFinding(match: DictionaryWordMatch | undefined): string[] {
  switch (match?.matchedBy) {
    case 'definition':
      return ['释义'];
    case 'chineseHeadword':
      return ['汉俄词典'];
    case 'form': {
      const form = match.matchedForms[0]?.surface ?? match.matchedText;
      return form ? ['词形', form] : ['词形'];
    }
    case 'fuzzyLemma':
    case 'fuzzyForm': {
      const found = match.matchedText ?? match.entry.lemma;
      return ['拼写修正', match.correctedFrom ? `${match.correctedFrom} → ${found}` : found];
    }
    default:
      return [];
  }
}

/** The first that has something to show. Only a block without any definition of its own borrows from its detail. */
function findDefinition({ match, variants, detail }: DictionaryResultBlock): string | undefined {
  const matches = variants ?? (match ? [match] : []);
  const own = matches
    .flatMap(({ entry }) => entry.translations ?? [])
    .flatMap(({ definitions }) => definitions);
  const definitions =
    own.length > 0 ? own : (detail?.translations ?? []).flatMap((translation) => translation.definitions);
  for (const { text } of definitions) {
    const shown = formatChineseDefinition(text);
    if (shown) return shown;
  }
  return undefined;
}

/** The conditions of a word's route. An empty one, or "none", asks for nothing. */
export type ResultBlockConditions = {
  q?: string;
  paradigmId?: string;
  partOfSpeech?: string;
  sourceFile?: string;
  wordStableKey?: string;
};

/** The block that a route asks for: by its key, else by all other conditions, else the first. */
export function findSelectedGrammarResultBlock(
  blocks: DictionaryResultBlock[],
  params: ResultBlockConditions,
): DictionaryResultBlock | undefined {
  const asked = (condition: string | undefined) => (condition === 'none' ? '' : condition);
  const allows = (condition: string | undefined, value: string | null | undefined) =>
    !asked(condition) || condition === value;
  const query = normalizeRussianQuery(params.q ?? '');
  // A word found offline carries a source that the server's answer can't have.
  const sourceFile = params.sourceFile === MOBILE_DICTIONARY_INDEX_SOURCE_FILE ? '' : params.sourceFile;

  return (
    blocks.find(
      ({ match, detail }) =>
        asked(params.wordStableKey) &&
        params.wordStableKey === (match?.entry.wordStableKey ?? detail?.wordStableKey),
    ) ??
    blocks.find(
      (block) =>
        normalizeRussianQuery(resultBlockLemma(block)) === query &&
        allows(params.partOfSpeech, block.match?.entry.partOfSpeechCode ?? block.detail?.partOfSpeech) &&
        allows(params.paradigmId, block.match?.entry.paradigmId ?? block.detail?.paradigmId) &&
        allows(sourceFile, block.match?.entry.sourceFile ?? block.detail?.source.files[0]),
    ) ??
    blocks[0]
  );
}
