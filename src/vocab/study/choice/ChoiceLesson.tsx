/*
 * Keeps what must outlast a change of direction within a lesson: the question set it began with
 * and the ids answered since. If the set has a question of the mode's type, `ChoiceRound` runs the
 * lesson and reports answers back through `onAnswered`; otherwise the learner reads that questions
 * are being generated or that this mode has none. The round is keyed by mode, so a switch starts a
 * fresh one from the ids kept here.
 */
import { useState } from 'react';

import { AppButton } from '@/ui/AppButton';
import { PageStatus } from '@/ui/status/PageStatus';
import type { VocabChoiceQuestionSet } from '../../vocabRecords';
import type { LessonAddress } from '../lessonAddress';
import { StudyTopBar, type StudyTopBarProps } from '../StudyTopBar';
import { ChoiceRound } from './ChoiceRound';
import { CHOICE_STUDY_MODE_META, type ChoiceStudyMode } from './choiceRules';

type ChoiceLessonProps = {
  address: LessonAddress;
  mode: ChoiceStudyMode;
  questionSet: VocabChoiceQuestionSet;
  visitKey: string;
  modeAction: NonNullable<StudyTopBarProps['ownAction']>;
};

/** A lesson's questions in both directions. Another lesson is another view: a `key`. */
export function ChoiceLesson({ questionSet, ...round }: ChoiceLessonProps) {
  const { mode, modeAction } = round;
  // The cache may fetch the set anew, with other words learned by then. The lesson goes on as it began.
  const [set, setSet] = useState(questionSet);
  // An empty set is replaced by what the query brings later. Setting state while rendering runs
  // this again at once, and the identity check ends that: by then both are the same object.
  if (set !== questionSet && set.questions.length === 0) setSet(questionSet);
  const [answeredIds, setAnsweredIds] = useState<string[]>([]);

  const { label, questionType } = CHOICE_STUDY_MODE_META[mode];
  if (set.questions.some((question) => question.questionType === questionType)) {
    return (
      <ChoiceRound
        key={mode}
        {...round}
        set={set}
        answeredIds={answeredIds}
        onAnswered={(questionId) => setAnsweredIds((ids) => [...ids, questionId])}
      />
    );
  }
  return (
    <>
      <StudyTopBar title="选项背词" ownAction={modeAction} />
      {set.state === 'generating' ? (
        <PageStatus title="题库生成中" body="选择题题库正在生成，请稍后再来。" />
      ) : (
        <PageStatus
          title="暂无题目"
          body={`${label} 模式暂无题目，可切换模式试试。`}
          action={<AppButton label="切换模式" onPress={modeAction.onPress} />}
        />
      )}
    </>
  );
}
