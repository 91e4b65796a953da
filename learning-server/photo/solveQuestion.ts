/*
 * Looks up a question by its text among those already solved and returns the answer as a
 * PhotoQuestionResult. The asked text and each candidate go through foldQuestion, and only equal
 * keys match. The written questions are tried first, parsed once into ready results; then come the
 * exam papers, whose questions getWholeText turns into text and describeSolution into a result.
 * Where neither has the text, admitIgnorance returns an unknown result with confidence 0. On each
 * of these ways recognizedText is the text as it was asked.
 */
import fs from 'node:fs';
import path from 'node:path';
import type { PhotoQuestionResult, PhotoQuestionType } from '../../src/photo/solver/photoQuestionRecords';
import { parseContentBlocks, splitHead } from '../contentText';
import { listGroups, type Paper, type PaperGroup } from '../exams/papers';
import type { SolvedQuestion } from '../exams/pools';
import { fold } from './fold';

type KnownQuestion = { key: string; result: PhotoQuestionResult };

/**
 * Filled by the first question and kept as long as the process runs, so a change to the file shows
 * only after a restart.
 */
let writtenQuestions: KnownQuestion[] | undefined;

function readWrittenQuestions(): KnownQuestion[] {
  return (writtenQuestions ??= parseContentBlocks(
    fs.readFileSync(path.join(__dirname, 'content/questions.txt'), 'utf8'),
  ).map(({ head, lines }) => {
    // The head is an ordinary "name: value" line too, so it goes back in front of the others
    // before parsing.
    const result = parseQuestion([head, ...lines]);
    return { key: foldQuestion(result.recognizedText), result };
  }));
}

/** `content/README.md` explains the lines. */
function parseQuestion(lines: string[]): PhotoQuestionResult {
  const result: PhotoQuestionResult = {
    questionType: 'unknown',
    answerSummary: '',
    answerItems: [],
    optionAnalyses: [],
    reasoningSummary: [],
    languageNotes: [],
    confidence: 0,
    recognizedText: '',
  };
  const texts: string[] = [];
  /** What a piece of evidence belongs to. */
  let latest: { evidence?: string } = {};

  for (const line of lines) {
    // A line of another form leaves the name empty, matches no case and is skipped. The value
    // keeps any further ": " it contains.
    const [, name = '', value = ''] = /^(\w+): (.*)$/.exec(line) ?? [];
    const [first = '', second = '', explanation] = splitHead(value);
    switch (name) {
      case 'type':
        result.questionType = value as PhotoQuestionType;
        break;
      case 'confidence':
        result.confidence = Number(value);
        break;
      case 'text':
        texts.push(value);
        break;
      case 'answer':
        result.answerSummary = value;
        break;
      case 'item':
        // The same object is pushed into the result and held in latest, so a "from" line further
        // down still reaches it. A copy here would lose the evidence.
        latest = { label: first, answer: second, acceptedAlternatives: [], explanation } as typeof latest;
        result.answerItems.push(latest as (typeof result.answerItems)[number]);
        break;
      case 'also':
        // Belongs to the last "item", even when "yes" or "no" lines stand between; before the
        // first item it has no effect.
        result.answerItems.at(-1)?.acceptedAlternatives?.push(value);
        break;
      case 'yes':
      case 'no':
        latest = {
          optionKey: first,
          optionText: second,
          selected: name === 'yes',
          explanation,
        } as typeof latest;
        result.optionAnalyses.push(latest as (typeof result.optionAnalyses)[number]);
        break;
      case 'from':
        // Goes to the nearest "item", "yes" or "no" above. Before the first of them it lands in a
        // throwaway object and is lost.
        latest.evidence = value;
        break;
      case 'step':
        result.reasoningSummary.push(value);
        break;
      case 'note':
        result.languageNotes.push(value);
        break;
      case 'doubt':
        result.uncertaintyReason = value;
        break;
    }
  }
  return { ...result, recognizedText: texts.join('\n') };
}

/**
 * Questions that people have solved, here or for an exam paper. With another option or one more word the answer may be
 * another one: so a question must come whole, and of all others the answer is an honest "I don't know".
 */
export function solveQuestion(text: string, papers: Paper[]): PhotoQuestionResult {
  const asked = foldQuestion(text);
  const written = readWrittenQuestions().find(({ key }) => key === asked);
  // The copy is shallow: the arrays are still those of the kept result, so a caller that changes
  // them changes later answers too.
  if (written) return { ...written.result, recognizedText: text };

  for (const group of papers.flatMap(listGroups)) {
    // The first equal question wins, in the order of the papers and their groups.
    const solved = group.questions.find((one) => foldQuestion(getWholeText(group, one)) === asked);
    if (solved) return describeSolution(solved, text);
  }
  return admitIgnorance(text);
}

/** However its options are labelled: «А)», "B.", "(1)". */
function foldQuestion(text: string): string {
  // A label is one capital letter or one digit with a closing sign, after a space or the start and
  // before a space: "A) книгу B) книга" keeps only the two words, while "12." stays. The space
  // behind is only looked at, not consumed, so that it can also open the next label.
  return fold(text.replace(/(^|\s)[(（]?(\p{Lu}|\d)[)）.．、](?=\s)/gu, ' '));
}

/**
 * Builds the text as a picture would show it: material, prompt, template, then options. The order
 * is part of the key, so the same options in other places make another question.
 */
function getWholeText({ material }: PaperGroup, { question }: SolvedQuestion): string {
  const { prompt, promptTemplate, options } = question;
  // The markers of the blanks exist only in the template; left in, their ids would become part of
  // the key.
  const asked = [prompt, promptTemplate?.replace(/\{\{blank:[^}]*\}\}/g, '')];
  return [material.text, ...asked, ...(options ?? []).map((option) => option.text)]
    .filter(Boolean)
    .join('\n');
}

const PHOTO_QUESTION_TYPES: Record<string, PhotoQuestionType> = {
  choice: 'multiple_choice',
  listening_choice: 'multiple_choice',
  fill_blank: 'fill_blank',
  translation: 'translation',
  writing: 'composition',
  speaking: 'short_answer',
};

function describeSolution(
  { question, solution }: SolvedQuestion,
  recognizedText: string,
): PhotoQuestionResult {
  const options = question.options ?? [];
  // Without a matching option chosen is undefined, and the answer is then put together from the
  // blanks and the reference texts.
  const chosen = options.find(({ id }) => id === solution.correctOptionId);
  const blanks = (question.blanks ?? []).map(({ id, ordinal }) => {
    // The first accepted form is the answer shown, the others are alternatives. A blank without an
    // entry gets an empty answer rather than failing.
    const [answer = '', ...acceptedAlternatives] = solution.acceptedByBlankId[id] ?? [];
    return { label: `第 ${ordinal} 空`, answer, acceptedAlternatives };
  });
  const references = solution.references.map((reference) => ({ answer: reference.text }));
  const explanation = solution.explanation ?? undefined;
  // The explanation appears once: beside the chosen option, or else as a reasoning step. Two
  // blanks answered "в" and "на" give the summary "в；на".
  return {
    questionType: PHOTO_QUESTION_TYPES[question.questionType] ?? 'unknown',
    answerSummary: chosen
      ? `选 ${chosen.optionKey}：${chosen.text}`
      : [...blanks, ...references].map(({ answer }) => answer).join('；'),
    answerItems: chosen ? [{ answer: chosen.text, explanation }] : [...blanks, ...references],
    optionAnalyses: options.map(({ optionKey, text }) => {
      const selected = optionKey === chosen?.optionKey;
      return { optionKey, optionText: text, selected, explanation: selected ? '正确答案。' : '与题意不符。' };
    }),
    reasoningSummary: explanation && !chosen ? [explanation] : [],
    languageNotes: [],
    confidence: 0.95,
    recognizedText,
  };
}

function admitIgnorance(recognizedText: string): PhotoQuestionResult {
  return {
    questionType: 'unknown',
    answerSummary: '暂时无法确定这道题的答案。',
    answerItems: [],
    optionAnalyses: [],
    reasoningSummary: [],
    languageNotes: [],
    uncertaintyReason: '没有找到与这段文字相符的题目。请检查题目是否完整，或者请老师看一看。',
    confidence: 0,
    recognizedText,
  };
}
