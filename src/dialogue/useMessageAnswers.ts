import { useState } from 'react';

export type MessageAnswer<Answer> =
  { status: 'loading' } | { status: 'success'; answer: Answer } | { status: 'error'; message: string };

/** What was asked about single messages: each is asked once at a time, and its answer stays while the screen lives. */
export function useMessageAnswers<Answer>(explainFailure: (failure: unknown) => string) {
  const [answers, setAnswers] = useState<Record<string, MessageAnswer<Answer>>>({});
  const keep = (messageId: string, answer: MessageAnswer<Answer>) =>
    setAnswers((others) => ({ ...others, [messageId]: answer }));

  return {
    answers,
    /** Unless it is known, or on its way. Tells whether it is there now. */
    ask: async (messageId: string, request: () => Promise<Answer>): Promise<boolean> => {
      const known = answers[messageId]?.status;
      if (known === 'loading' || known === 'success') return known === 'success';
      keep(messageId, { status: 'loading' });
      try {
        keep(messageId, { status: 'success', answer: await request() });
        return true;
      } catch (failure) {
        keep(messageId, { status: 'error', message: explainFailure(failure) });
        return false;
      }
    },
  };
}
