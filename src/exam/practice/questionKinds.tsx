import type { ComponentType } from 'react';

import { isMemberOf, QUESTION_TYPES, type QuestionType } from '@/contracts';
import type { ExamPaperAttempt, ExamPaperQuestion } from '../examPaperRecords';
import { FillBlankAnswer } from './FillBlankAnswer';
import { OptionAnswer } from './OptionAnswer';
import type { QuestionAnswerDraft } from './practiceAnswers';
import { SpeakingAnswerEditor, TranslationAnswerEditor } from './TextAnswerField';
import { WritingAnswerEditor } from './WritingAnswerEditor';

/** What reports of errors say of the group that they are about. */
export type CorrectionContext = { sessionId: string; paperGroupId: string; contentMode: string };

export type QuestionAnswerProps = {
  question: ExamPaperQuestion;
  value: QuestionAnswerDraft | undefined;
  disabled: boolean;
  indentFirstLine: boolean;
  /** Once it is submitted. */
  result?: ExamPaperAttempt;
  correctionContext: CorrectionContext;
  /** Takes the whole answer. */
  onChange: (answer: QuestionAnswerDraft) => void;
};

type QuestionKind = {
  /** Names a page whose material has no title. */
  name: string;
  Answer: ComponentType<QuestionAnswerProps>;
  /** One option is right: the explanation begins with it, and a question alone is submitted by choosing. */
  hasOptions?: true;
  /** Above the model answers, where they aren't called that. */
  referencesTitle?: string;
};

/** All that differs in how one kind of question or another is answered. */
const QUESTION_KINDS: Record<QuestionType, QuestionKind> = {
  choice: { name: '选择题', Answer: OptionAnswer, hasOptions: true },
  listening_choice: { name: '听力题', Answer: OptionAnswer, hasOptions: true },
  fill_blank: { name: '填空题', Answer: FillBlankAnswer },
  translation: { name: '翻译题', Answer: TranslationAnswerEditor },
  writing: { name: '写作题', Answer: WritingAnswerEditor, referencesTitle: '例文' },
  speaking: { name: '口语题', Answer: SpeakingAnswerEditor },
};

/** Kinds that a newer server knows are answered in a text field. */
export function getQuestionKind(questionType: string): QuestionKind {
  return QUESTION_KINDS[isMemberOf(QUESTION_TYPES, questionType) ? questionType : 'translation'];
}
