import { useMutation, useQueryClient } from '@tanstack/react-query';

import { useAppRouter, useIsScreenInFront } from '@/platform/router';
import { type SignedInLearner, useAsker } from '@/session/asker';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import type { ExamPaperPracticeLesson, ExamPaperPracticeModule } from './examPaperRecords';
import { createExamPaperPracticeSession, fetchExamPaperPracticeLessons } from './examPapersApi';
import { notePractisedLesson } from './keptAnswers';
import { useWishKeys } from './useWishKeys';

type PracticeStart = {
  practised: ExamPaperPracticeModule;
  lessonSize: number;
  /** Left out: the first one. */
  lesson?: ExamPaperPracticeLesson;
};

/** Opens a lesson's practice: the session that is under way, or a new one. */
export function usePracticeStart(
  keyKind: 'detail' | 'lesson',
  paperId: string,
  onStart?: (lesson: ExamPaperPracticeLesson) => void,
) {
  const queryClient = useQueryClient();
  const router = useAppRouter();
  const isInFront = useIsScreenInFront();
  const asker = useAsker();
  const wishes = useWishKeys(keyKind);

  function open(sessionId: string, { lessonIndex }: ExamPaperPracticeLesson, begun: PracticeStart) {
    const { practised, lessonSize } = begun;
    const lesson = { paperId, ...practised, lessonIndex, perLessonCount: lessonSize };
    notePractisedLesson(queryClient, asker.userId, { sessionId, lesson });
    const { category, practiceCategoryKey } = practised;
    const params = { sessionId, paperId, category, ...(practiceCategoryKey && { practiceCategoryKey }) };
    router.push({ pathname: '/question-practice', params });
  }

  const starting = useMutation({
    meta: { failureMessage: '开始做题失败，请重试。' },
    async mutationFn({
      learner,
      practised,
      lessonSize,
      lesson,
    }: PracticeStart & { learner: SignedInLearner }) {
      const { userId, accessToken } = learner;
      const entered = lesson ?? (await fetchFirstLesson(accessToken, practised, lessonSize));
      if (entered.activeSessionId) return { entered, sessionId: entered.activeSessionId };

      const { lessonIndex } = entered;
      const begun = {
        paperId,
        mode: 'normal',
        ...practised,
        lessonIndex,
        perLessonCount: lessonSize,
      } as const;
      const { session } = await wishes.send(userId, JSON.stringify(begun), (idempotencyKey) =>
        createExamPaperPracticeSession(accessToken, { ...begun, idempotencyKey }),
      );
      return { entered, sessionId: session.id };
    },
    onSuccess({ entered, sessionId }, begun) {
      // The learner may have gone on meanwhile.
      if (!isInFront()) return;
      onStart?.(entered);
      open(sessionId, entered, begun);
    },
  });
  const { isPending, mutate } = useSingleFlightMutationAction(starting.mutateAsync);

  async function fetchFirstLesson(token: string, practised: ExamPaperPracticeModule, perLessonCount: number) {
    const query = { ...practised, perLessonCount, page: 1, pageSize: 1 };
    const { lessons } = await fetchExamPaperPracticeLessons(token, paperId, query);
    if (!lessons[0]) throw new Error('该题类还没有可练习的题目。');
    return lessons[0];
  }

  return {
    isPending,
    start(begun: PracticeStart) {
      const { lesson } = begun;
      if (lesson?.activeSessionId) {
        onStart?.(lesson);
        return open(lesson.activeSessionId, lesson, begun);
      }
      if (asker.accessToken) void mutate({ ...begun, learner: asker });
    },
    /** What has been begun is over: the next start is another one. */
    forget: wishes.forget,
  };
}
