import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import type { SignedInLearner } from '@/session/asker';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import { submitGrammarGuideAnswer } from './grammarGuideApi';
import { grammarGuideQueryKeys } from './grammarGuideQueries';
import type { GrammarGuideAnswerResult, GrammarGuideQuizQuestion } from './grammarGuideRecords';

type Answer = Pick<GrammarGuideAnswerResult, 'questionId' | 'selectedOptionId'>;
/** With whom and what it was given for: both may change before the grade comes. */
type GivenAnswer = { answer: Answer; learner: SignedInLearner; pointId: string };

/** Has answers graded by the server, one at a time, and knows the grade of every question answered so far. */
export function useGrammarAnswers(learner: SignedInLearner, pointId: string) {
  const queryClient = useQueryClient();
  const [results, setResults] = useState<Record<string, GrammarGuideAnswerResult>>({});
  const { mutateAsync } = useMutation({
    mutationFn: ({ answer, ...given }: GivenAnswer) =>
      submitGrammarGuideAnswer(given.learner.accessToken, given.pointId, {
        ...answer,
        idempotencyKey: `grammar-guide-answer-${answer.questionId}-${Date.now()}`,
      }),
    onSuccess(result, { answer, ...given }) {
      setResults((earlier) => ({ ...earlier, [answer.questionId]: result }));
      void queryClient.invalidateQueries({ queryKey: grammarGuideQueryKeys.all });
      // The lists behind the quiz refresh on their own: only the quiz itself is worth a wait.
      const queryKey = grammarGuideQueryKeys.quiz(given.learner, given.pointId);
      return queryClient.refetchQueries({ queryKey }, { cancelRefetch: false });
    },
  });
  const { isPending, mutate } = useSingleFlightMutationAction(mutateAsync);

  return {
    isSubmitting: isPending,
    submit: (answer: Answer) => void mutate({ answer, learner, pointId }),
    /** Nothing while the question is open. */
    getResult: ({ questionId, previousAttempt }: GrammarGuideQuizQuestion) =>
      results[questionId] ?? previousAttempt,
  };
}
