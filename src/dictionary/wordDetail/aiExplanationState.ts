import type { DictionaryAiExplanation, DictionaryAiExplanationSection } from '../dictionaryRecords';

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
