import type { ExamPaperQuestion, ExamPaperQuestionBlank, ExamPaperQuestionOption } from '../examPaperRecords';
import { writeBlankToken } from './inlineTemplate';

/** A text in whose gaps one option each is chosen. */
export type ClozeArticle = {
  template: string;
  /** In the order of the text. */
  blankKeys: string[];
  questionIdByBlankKey: Record<string, string>;
};

/** A text into whose gaps the right forms of words are written. */
export type WordFormationArticle = {
  template: string;
  blanks: ExamPaperQuestionBlank[];
  questionIdByBlankId: Record<string, string>;
};

/** `(3)____`, also in full-width characters. The line is of one kind. */
const CLOZE_GAP = /[(（]\s*(\d+)\s*[)）]\s*(?:_{2,}|＿{2,}|—{2,})/g;

/** None for questions that stand below their text. Each prompt names its gap: 第 3 空. */
export function buildClozeArticle(
  materialText: string | null | undefined,
  questions: ExamPaperQuestion[],
): ClozeArticle | null {
  const idByNumber = new Map<string, string>();
  for (const { id, prompt, questionType } of questions) {
    const number = /第\s*(\d+)\s*空/.exec(prompt)?.[1];
    if (questionType !== 'choice' || number === undefined || idByNumber.has(number)) return null;
    idByNumber.set(number, id);
  }
  const blankKeys: string[] = [];
  const template = (materialText ?? '').trim().replace(CLOZE_GAP, (gap: string, number: string) => {
    if (!idByNumber.has(number) || blankKeys.includes(number)) return gap;
    blankKeys.push(number);
    return writeBlankToken(number);
  });
  if (blankKeys.length === 0 || blankKeys.length < questions.length) return null;
  return { template, blankKeys, questionIdByBlankKey: Object.fromEntries(idByNumber) };
}

/** None for questions that stand below their text. A gap is `..... (1. читать)`, or a token already. */
export function buildWordFormationArticle(
  materialText: string | null | undefined,
  questions: ExamPaperQuestion[],
): WordFormationArticle | null {
  let template = (materialText ?? '').trim();
  const blanks: ExamPaperQuestionBlank[] = [];
  const questionIdByBlankId: Record<string, string> = {};

  for (const question of questions) {
    if (question.questionType !== 'fill_blank' || !question.blanks?.length) return null;
    for (const blank of question.blanks) {
      const token = writeBlankToken(blank.key);
      if (!template.includes(token)) template = template.replace(matchWordGap(blank.key), () => token);
      if (!template.includes(token)) return null;
      blanks.push({ ...blank, placeholder: blank.placeholder?.trim() || question.prompt.trim() });
      questionIdByBlankId[blank.id] = question.id;
    }
  }
  return blanks.length > 0 ? { template, blanks, questionIdByBlankId } : null;
}

function matchWordGap(key: string): RegExp {
  const literalKey = key.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
  return new RegExp(`\\.{3,}\\s*\\(\\s*${literalKey}\\.\\s*[^)]+\\)`);
}

export function formatClozeOptionLabel(option: ExamPaperQuestionOption | null | undefined): string {
  return option ? `${option.optionKey}. ${option.text}` : '';
}
