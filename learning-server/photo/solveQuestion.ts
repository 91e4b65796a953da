import fs from 'node:fs';
import path from 'node:path';
import type { PhotoQuestionResult, PhotoQuestionType } from '../../src/photo/solver/photoQuestionRecords';
import { parseContentBlocks, splitHead } from '../contentText';
import { listGroups, type Paper } from '../exams/papers';
import type { SolvedQuestion } from '../exams/pools';
import { fold } from './fold';

/** A shorter question could be part of any text. */
const MIN_KNOWN_LENGTH = 12;

type KnownQuestion = { key: string; result: PhotoQuestionResult };

let writtenQuestions: KnownQuestion[] | undefined;

function readWrittenQuestions(): KnownQuestion[] {
  return (writtenQuestions ??= parseContentBlocks(
    fs.readFileSync(path.join(__dirname, 'content/questions.txt'), 'utf8'),
  ).map(({ head, lines }) => {
    const result = parseQuestion([head, ...lines]);
    return { key: fold(result.recognizedText), result };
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
        latest = { label: first, answer: second, acceptedAlternatives: [], explanation } as typeof latest;
        result.answerItems.push(latest as (typeof result.answerItems)[number]);
        break;
      case 'also':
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

/** Questions that people have solved, here or for an exam paper; an honest "I don't know" for all others. */
export function solveQuestion(text: string, papers: Paper[]): PhotoQuestionResult {
  const asked = fold(text);
  const contains = ({ key }: { key: string }) => key.length >= MIN_KNOWN_LENGTH && asked.includes(key);
  const written = readWrittenQuestions();
  const known = written.find(({ key }) => key === asked) ?? written.find(contains);
  if (known) return { ...known.result, recognizedText: text };

  const [fromPaper] = papers
    .flatMap(listGroups)
    .flatMap(({ questions }) => questions)
    .map((solved) => ({ solved, key: fold(getQuestionText(solved)) }))
    .filter(contains)
    .sort((a, b) => b.key.length - a.key.length);
  return fromPaper ? describeSolution(fromPaper.solved, text) : admitIgnorance(text);
}

function getQuestionText({ question }: SolvedQuestion): string {
  return (question.promptTemplate || question.prompt).replace(/\{\{blank:[^}]*\}\}/g, '');
}

function describeSolution(
  { question, solution }: SolvedQuestion,
  recognizedText: string,
): PhotoQuestionResult {
  const options = question.options ?? [];
  const chosen = options.find(({ id }) => id === solution.correctOptionId);
  const blanks = (question.blanks ?? []).map(({ id, ordinal }) => {
    const [answer = '', ...acceptedAlternatives] = solution.acceptedByBlankId[id] ?? [];
    return { label: `第 ${ordinal} 空`, answer, acceptedAlternatives };
  });
  const references = solution.references.map((reference) => ({ answer: reference.text }));
  const explanation = solution.explanation ?? undefined;
  return {
    questionType: chosen ? 'multiple_choice' : blanks.length ? 'fill_blank' : 'translation',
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
    confidence: 0.1,
    recognizedText,
  };
}
