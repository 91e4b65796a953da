import type { ExamPaperAnswer } from '../../src/exam/examPaperRecords';
import type { Learner } from '../learners';
import { gradeAnswer } from './grading';
import type { PaperGroup } from './papers';
import type { SolvedQuestion } from './pools';
import type { Practice } from './practice';

/** Answers groups of choices as a learner who takes every n-th question wrong; 0 is a learner without mistakes. */
export async function answerChoices(
  practice: Practice,
  learner: Learner,
  groups: PaperGroup[],
  mistakeEvery = 0,
): Promise<void> {
  const [first] = groups;
  if (!first) return;
  const session = practice.startLesson(learner, { category: first.category, label: null, groups });
  let number = 0;
  for (const group of groups) {
    const attempts = group.questions.map((solved) => {
      number += 1;
      return gradeAnswer(solved, chooseOption(solved, !mistakeEvery || number % mistakeEvery > 0));
    });
    practice.submit(session, group, await Promise.all(attempts));
  }
}

function chooseOption({ question, solution }: SolvedQuestion, isRight: boolean): ExamPaperAnswer {
  const option = question.options?.find(({ id }) => (id === solution.correctOptionId) === isRight);
  return { paperQuestionId: question.id, answerType: 'option', selectedOptionId: option?.id ?? '' };
}
