import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';

import { useAppRouter, useIsScreenInFront } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { createRetryableIdempotencyKeySession } from '@/ui/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import type { ExamPaperPracticeLesson, ExamPaperPracticeModule } from './examPaperRecords';
import {
  createExamPaperClientId,
  createExamPaperPracticeSession,
  fetchExamPaperPracticeLessons,
} from './examPapersApi';

type PracticeStart = ExamPaperPracticeModule & {
  lessonSize: number;
  /** Left out: the first one. */
  lesson?: ExamPaperPracticeLesson;
  /** Names the start: a repeated attempt carries the key of the failed one. */
  fingerprint: string;
};

/** Opens a lesson's practice: the session that is under way, or a new one. */
export function usePracticeStart(
  keyKind: 'detail' | 'lesson',
  paperId: string,
  onStart?: (lesson: ExamPaperPracticeLesson) => void,
) {
  const router = useAppRouter();
  const isInFront = useIsScreenInFront();
  const { accessToken } = useAsker();
  const [keys] = useState(() =>
    createRetryableIdempotencyKeySession(`exam-paper-${keyKind}`, () => createExamPaperClientId(keyKind)),
  );

  function open(sessionId: string, { category, practiceCategoryKey }: ExamPaperPracticeModule) {
    const params = { sessionId, paperId, category, ...(practiceCategoryKey && { practiceCategoryKey }) };
    router.push({ pathname: '/question-practice', params });
  }

  const starting = useMutation({
    meta: { failureMessage: '开始做题失败，请重试。' },
    async mutationFn({ lesson, lessonSize, fingerprint, ...practised }: PracticeStart) {
      if (!accessToken) return;
      const entered = lesson ?? (await fetchFirstLesson(accessToken, practised, lessonSize));
      let sessionId = entered.activeSessionId;
      if (!sessionId) {
        const { session } = await createExamPaperPracticeSession(accessToken, {
          paperId,
          mode: 'normal',
          ...practised,
          lessonIndex: entered.lessonIndex,
          perLessonCount: lessonSize,
          idempotencyKey: keys.getOrCreate(fingerprint),
        });
        sessionId = session.id;
      }
      keys.complete(fingerprint);
      onStart?.(entered);
      // The learner may have gone on meanwhile.
      if (isInFront()) open(sessionId, practised);
    },
  });

  async function fetchFirstLesson(token: string, practised: ExamPaperPracticeModule, perLessonCount: number) {
    const query = { ...practised, perLessonCount, page: 1, pageSize: 1 };
    const { lessons } = await fetchExamPaperPracticeLessons(token, paperId, query);
    if (!lessons[0]) throw new Error('该题类还没有可练习的题目。');
    return lessons[0];
  }

  return useSingleFlightMutationAction(starting.mutateAsync);
}
