import { isMemberOf } from './isMemberOf';

/** The ways to study words, in the order in which a learner is offered them. Each has the page `vocab-<mode>`. */
export const VOCAB_PRACTICE_MODES = ['traditional', 'flashcard', 'choice', 'dictation', 'radio'] as const;
export type VocabPracticeMode = (typeof VOCAB_PRACTICE_MODES)[number];

export function isVocabPracticeMode(value: unknown): value is VocabPracticeMode {
  return isMemberOf(VOCAB_PRACTICE_MODES, value);
}
