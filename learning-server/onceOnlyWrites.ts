import type { Learner } from './learners';

export type OnceOnlyWrites = ReturnType<typeof createOnceOnlyWrites>;

/**
 * Writes that were carried out, by the learner and the key that the application gave them. Some keys are fixed texts,
 * the same on every phone: so one learner's write is never taken for another's.
 */
export function createOnceOnlyWrites() {
  const answers = new Map<string, unknown>();
  return {
    /** What succeeded under a key is answered again, not done again. Without a learner: for signing in. */
    answerOnce<Answer>(learner: Learner | undefined, key: string, act: () => Answer): Answer {
      const write = `${learner?.id ?? ''} ${key}`;
      if (!answers.has(write)) answers.set(write, act());
      return answers.get(write) as Answer;
    },
  };
}
