import { isSubjectiveQuestionType, stripRussianStressMarks } from '../../src/contracts';
import type { ExamPaperAnswer, ExamPaperAttempt, ExamPaperQuestion } from '../../src/exam/examPaperRecords';
import { isRussianForm } from '../dictionary/morphology';
import { listWords } from '../dictionary/sentences';
import type { Sent } from '../sent';
import type { SolvedQuestion } from './pools';

const PASS_SCORE = 60;
/** As many letters tell that two forms may be of one word: «город», «городу». */
const STEM_LENGTH = 5;
/** Names, mostly, which are in no dictionary. */
const CAPITALISED_WORDS = /\p{Lu}[\p{L}\p{M}-]*/gu;
/** A good translation needn't have every word of the reference. */
const FULL_LIKENESS = 0.7;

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
    const { score, feedback } = await judgeText(answer.text, question, references);
    return { ...attempt, correctness: score >= PASS_SCORE ? 'correct' : 'incorrect', score, feedback };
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
    return { blankId, accepted: expectedAnswers.map(fold).includes(fold(value)), expectedAnswers };
  });
  const isCorrect = blankDetails.every(({ accepted }) => accepted);
  return { ...attempt, correctness: answer ? (isCorrect ? 'correct' : 'incorrect') : null, blankDetails };
}

/** Few people type ё, and phones add capitals. */
function fold(text: string): string {
  return stripRussianStressMarks(text).trim().toLowerCase().replace(/\s+/g, ' ').replaceAll('ё', 'е');
}

/**
 * Scores a text by what a program can see: its length, how much it has in common with the reference answers, and words
 * that no Russian dictionary has. It is no judge of grammar.
 */
async function judgeText(
  text: string,
  { questionType, minWordCount }: Sent<ExamPaperQuestion>,
  references: { text: string }[],
): Promise<{ score: number; feedback: string }> {
  const said = listUnits(text);
  const misspelled: string[] = [];
  for (const word of new Set(listWords(stripRussianStressMarks(text.replace(CAPITALISED_WORDS, ''))))) {
    if (!(await isRussianForm(word))) misspelled.push(word);
  }
  const spelling = 1 - misspelled.length / Math.max(said.size, 1);
  const comments = misspelled.length ? [`请检查拼写：${misspelled.slice(0, 5).join('、')}。`] : [];

  if (questionType === 'translation') {
    const likeness = Math.max(0, ...references.map((reference) => measureLikeness(said, reference.text)));
    comments.unshift(
      likeness >= FULL_LIKENESS
        ? '意思完整，和参考译文很接近。'
        : '有些内容和参考译文不同，请对照参考答案看一看。',
    );
    return { score: toScore((likeness / FULL_LIKENESS) * spelling), feedback: comments.join('') };
  }
  const expected = minWordCount ?? Math.min(...references.map((reference) => countWords(reference.text))) / 2;
  const count = countWords(text);
  comments.unshift(
    count >= expected ? `共 ${count} 词，内容充分。` : `共 ${count} 词，还可以写得更充分一些。`,
  );
  // A text that only repeats itself has few different words.
  const fullness = Math.min(count / expected, (said.size / expected) * 2, 1);
  return { score: toScore(fullness * spelling), feedback: comments.join('') };
}

const countWords = (text: string) => listWords(text).length;

const toScore = (share: number) => Math.round(100 * Math.min(1, Math.max(0, share)));

/** What two texts can have in common: the beginnings of Russian words, or Chinese characters. */
function listUnits(text: string): Set<string> {
  const stems = listWords(stripRussianStressMarks(text)).map((word) => word.slice(0, STEM_LENGTH));
  return new Set([...stems, ...(text.match(/\p{Script=Han}/gu) ?? [])]);
}

function measureLikeness(said: Set<string>, reference: string): number {
  const expected = [...listUnits(reference)];
  return expected.filter((unit) => said.has(unit)).length / Math.max(expected.length, 1);
}
