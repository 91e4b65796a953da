import type {
  DictionaryAiExplanation,
  DictionaryAiExplanationSection,
  DictionaryAiSenseExample,
} from '../dictionaryRecords';

/** Sections are known by their titles. This one holds definitions. */
export const AI_DEFINITION_SECTION_TITLE = '汉语';
export const AI_PHRASES_SECTION_TITLE = '常用接格或固定搭配';

/** What is known of a word's AI explanation. */
export type AiExplanationState =
  /** It can't be asked for. */
  | { status: 'unavailable'; reason: string }
  | { status: 'loading' }
  | { status: 'unreadable' }
  | DictionaryAiExplanation;

/** The section that may stand in for content that the entry lacks; "pending" while it may still come. */
export function findAiSubstitute(
  state: AiExplanationState,
  title: string,
): DictionaryAiExplanationSection | 'pending' | undefined {
  if (state.status === 'loading' || state.status === 'processing') return 'pending';
  if (state.status !== 'completed') return undefined;
  const section = state.content?.sections?.find((candidate) => candidate.title === title);
  return section?.items.length ? section : undefined;
}

/** A word without phrases of its own shows those of its AI explanation. */
export function shouldUseAiPhraseFallback(relatedPhraseCount: number): boolean {
  return relatedPhraseCount === 0;
}

/** The bullets of one section of a word's AI explanation. */
export function getAiExplanationDisplayItems(
  { title, items }: DictionaryAiExplanationSection,
  senseExamples: DictionaryAiSenseExample[] = [],
): string[] {
  if (title === '例句' && senseExamples.length > 0) {
    return senseExamples
      .map(({ sourceText, targetText }) => [sourceText.trim(), targetText.trim()].filter(Boolean).join(' / '))
      .filter(Boolean);
  }
  if (title === AI_PHRASES_SECTION_TITLE) {
    return items
      .flatMap((item) => item.split(/[;；]/))
      .map((piece) => piece.trim())
      .filter(Boolean);
  }
  return items;
}
