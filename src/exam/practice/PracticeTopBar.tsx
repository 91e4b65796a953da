import List from 'lucide-react-native/icons/list';
import NotebookPen from 'lucide-react-native/icons/notebook-pen';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';

import { QUESTION_CONTENT_CATEGORY_LABELS, type QuestionContentCategory } from '@/contracts';
import { colors } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { TopBar } from '@/ui/TopBar';
import type { ExamPaperPracticeGroupView } from '../examPaperRecords';
import { getQuestionKind } from './questionKinds';

type PracticeTopBarProps = {
  view: ExamPaperPracticeGroupView;
  category?: QuestionContentCategory;
  /** A write is on its way. */
  isBusy: boolean;
  canJump: boolean;
  onToggleWrongBook: () => void;
  onOpenMap: () => void;
  /** Left out: there is nothing to report. */
  onCorrect?: () => void;
};

export function PracticeTopBar({
  view,
  category,
  isBusy,
  canJump,
  onToggleWrongBook,
  onOpenMap,
  onCorrect,
}: PracticeTopBarProps) {
  const { included } = view.group.wrongBook;
  return (
    <TopBar
      title={describeTitle(view, category)}
      subtitle={`${view.groupIndex + 1} / ${view.totalGroupCount}`}
      actions={[
        {
          key: 'wrong-book',
          label: included ? '将整组题目移出错题本' : '将整组题目加入错题本',
          icon: <Icon glyph={NotebookPen} size={20} color={included ? colors.greenQuiet : colors.espresso} />,
          disabled: isBusy,
          onPress: onToggleWrongBook,
        },
        {
          key: 'list',
          label: '题目导航',
          icon: <Icon glyph={List} size={20} color={colors.espresso} />,
          disabled: !canJump,
          onPress: onOpenMap,
        },
        {
          key: 'content-correction',
          label: '纠错',
          icon: <Icon glyph={TriangleAlert} size={20} color={colors.espresso} />,
          disabled: isBusy,
          onPress: onCorrect,
        },
      ]}
    />
  );
}

function describeTitle(
  { session, group }: ExamPaperPracticeGroupView,
  category?: QuestionContentCategory,
): string {
  const [question] = group.questions;
  // As the lessons call it: papers give some of their parts names of their own.
  if (category) return session.practiceCategoryLabel?.trim() || QUESTION_CONTENT_CATEGORY_LABELS[category];
  return (
    group.material.title?.trim() || (question ? getQuestionKind(question.questionType).name : '题库练习')
  );
}
