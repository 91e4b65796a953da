import type { VocabPracticeMode } from '@/contracts';

/** Names one visit to a study screen, for the server. */
export const createVisitKey = (mode: VocabPracticeMode) =>
  `${mode}-${Date.now()}-${Math.random().toString(36).slice(2)}`;
