import { useState } from 'react';

import { useAppToast } from '@/ui/layers/AppToast';
import { useOptimisticMark } from '@/ui/writes/useOptimisticMark';
import { examPaperQueryKeys } from '../examPaperQueries';
import type { ExamPaperPracticeGroupView, ExamPaperWrongBookState } from '../examPaperRecords';
import {
  createExamPaperClientId,
  removeExamPaperWrongGroup,
  saveExamPaperWrongGroup,
} from '../examPapersApi';

type WrongBookMarkOptions = {
  userId: string;
  view: ExamPaperPracticeGroupView;
  /** Of the group's answer in the cache. */
  queryKey: readonly unknown[];
  onRemoved: () => void;
};

/** Puts a whole group into the wrong-question book, or takes it out once the learner has confirmed it. */
export function useWrongBookMark({
  userId,
  view: { group, session },
  queryKey,
  onRemoved,
}: WrongBookMarkOptions) {
  const { showToast } = useAppToast();
  const [isRemovalOpen, setIsRemovalOpen] = useState(false);
  const { change, isChanging } = useOptimisticMark<ExamPaperWrongBookState, ExamPaperPracticeGroupView>({
    target: group.id,
    keySession: 'exam-paper-wrong-group',
    createKey: () => createExamPaperClientId('wrong-group'),
    queryKey,
    part: {
      read: (cached) => cached.group.wrongBook,
      put: (cached, wrongBook) => ({ ...cached, group: { ...cached.group, wrongBook } }),
    },
    withMark: (_state, isMarked) => ({
      included: isMarked,
      manuallyAdded: isMarked,
      includedQuestionCount: isMarked ? group.questions.length : 0,
    }),
    async write(isMarked, { accessToken, idempotencyKey }) {
      const { wrongBook } = await (isMarked
        ? saveExamPaperWrongGroup(accessToken, {
            sessionId: session.id,
            paperGroupId: group.id,
            idempotencyKey,
          })
        : removeExamPaperWrongGroup(accessToken, group.id, idempotencyKey));
      return wrongBook;
    },
    refreshes: [examPaperQueryKeys.wrongRoot(userId)],
    failureMessage: '错题本操作失败，请重试。',
    onSuccess({ included }) {
      showToast(included ? '已将该题目加入错题本' : '已将该题目移出错题本。', { tone: 'success' });
      if (included) return;
      setIsRemovalOpen(false);
      onRemoved();
    },
  });
  return {
    isChanging,
    toggle: () => (group.wrongBook.included ? setIsRemovalOpen(true) : change(true)),
    /** Of the dialog that asks. */
    removalProps: {
      visible: isRemovalOpen,
      isBusy: isChanging,
      onConfirm: () => change(false),
      onClose: () => setIsRemovalOpen(false),
    },
  };
}
