import { countEssayWords, isSubjectiveQuestionType, stripRussianStressMarks } from '../../src/contracts';
import type { ExamPaperAnswer, ExamPaperAttempt, ExamPaperQuestion } from '../../src/exam/examPaperRecords';
import { isRussianForm } from '../dictionary/morphology';
import { listWords } from '../dictionary/sentences';
import type { Sent } from '../sent';
import type { SolvedQuestion } from './pools';

/** Names, mostly, which are in no dictionary. */
const CAPITALISED_WORDS = /\p{Lu}[\p{L}\p{M}-]*/gu;
/** With less than this part of the wanted length, a text can't be a whole answer. */
const WHOLE_LENGTH = 0.5;

export async function gradeAnswer(
  { question, solution }: SolvedQuestion,
  answer: ExamPaperAnswer | undefined,
): Promise<Sent<ExamPaperAttempt>> {
  const { correctOptionId, acceptedByBlankId, explanation, references } = solution;
  const attempt: Sent<ExamPaperAttempt> = {
    paperQuestionId: question.id,
    answer,
    gradingStatus: answer ? 'completed' : 'unanswered',
    correctness: null,
    explanation,
    referenceAnswers: references,
  };
  if (isSubjectiveQuestionType(question.questionType)) {
    if (answer?.answerType !== 'text') return attempt;
    return { ...attempt, ...(await judgeText(answer.text, question, references)) };
  }
  if (question.options?.length) {
    if (!correctOptionId) return attempt;
    const selectedOptionId = answer?.answerType === 'option' ? answer.selectedOptionId : '';
    return {
      ...attempt,
      correctness: answer && (selectedOptionId === correctOptionId ? 'correct' : 'incorrect'),
      optionDetail: { selectedOptionId, correctOptionId },
    } as Sent<ExamPaperAttempt>;
  }
  const values = answer?.answerType === 'blanks' ? answer.blanks : [];
  const blankDetails = Object.entries(acceptedByBlankId).map(([blankId, expectedAnswers]) => {
    const value = values.find((blank) => blank.blankId === blankId)?.value ?? '';
    return { blankId, accepted: expectedAnswers.map(foldGap).includes(foldGap(value)), expectedAnswers };
  });
  const isCorrect = blankDetails.every(({ accepted }) => accepted);
  return { ...attempt, correctness: answer ? (isCorrect ? 'correct' : 'incorrect') : null, blankDetails };
}

/** Few people type ё, and phones add capitals. */
function fold(text: string): string {
  return stripRussianStressMarks(text).trim().toLowerCase().replace(/\s+/g, ' ').replaceAll('ё', 'е');
}

/** Two blanks become a full stop on phones, and copied words bring signs that nobody sees. */
const foldGap = (text: string) => fold(text.replace(/\p{Cf}/gu, '')).replace(/^[\s\p{P}]+|[\s\p{P}]+$/gu, '');

/**
 * What can be told without reading: a reference answer is right, and too short a text is no answer, though one may
 * speak briefly. Any other is given no verdict, for it may be full of mistakes.
 */
async function judgeText(
  text: string,
  { minWordCount, questionType }: Sent<ExamPaperQuestion>,
  references: { text: string }[],
): Promise<Pick<Sent<ExamPaperAttempt>, 'correctness' | 'score' | 'feedback'>> {
  if (references.some((reference) => foldWords(reference.text) === foldWords(text))) {
    return { correctness: 'correct', score: 100, feedback: '和参考答案一致。' };
  }
  const completeness = Math.max(
    ...references.map(
      (reference) =>
        measureLength(text, reference.text) / (minWordCount ?? measureLength(reference.text, reference.text)),
    ),
  );
  if (questionType !== 'speaking' && completeness < WHOLE_LENGTH) {
    const score = Math.round(100 * completeness);
    return {
      correctness: 'incorrect',
      score,
      feedback: '只完成了一部分。这个分数只看篇幅，没有检查语法和意思。',
    };
  }
  const unknown: string[] = [];
  for (const word of new Set(listWords(stripRussianStressMarks(text.replace(CAPITALISED_WORDS, ''))))) {
    if (!(await isRussianForm(word))) unknown.push(word);
  }
  const spelling = unknown.length ? `词典里没有这些词，请检查拼写：${unknown.slice(0, 5).join('、')}。` : '';
  return {
    correctness: null,
    feedback: `语法和意思还没有人检查过。请对照下面的参考内容，或者请老师看一看。${spelling}`,
  };
}

/** Punctuation makes no other answer. */
const foldWords = (text: string) =>
  fold(text)
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();

/** In words, as the application counts them, or in the characters of a Chinese reference answer. */
function measureLength(text: string, reference: string): number {
  const isChinese = /\p{Script=Han}/u.test(reference);
  return isChinese ? (text.match(/\p{Script=Han}/gu) ?? []).length : countEssayWords(text);
}
