import * as v from 'valibot';
import { parseAnswer, readAnswer, textOrEmpty } from '@/session/answers';
import {
  type PhotoQuestionAnswerItem,
  type PhotoQuestionOptionAnalysis,
  type PhotoQuestionResult,
  PhotoQuestionTask,
} from './photoQuestionRecords';

const QUESTION_TYPE_LABELS = new Map<string | undefined, string>(
  Object.entries({
    translation: '翻译题',
    fill_blank: '填空题',
    multiple_choice: '选择题',
    reading_comprehension: '阅读理解',
    correction: '改错题',
    short_answer: '问答题',
    composition: '写作题',
    matching: '配对题',
    ordering: '排序题',
    mixed: '综合题',
  }),
);

export function getQuestionTypeLabel(questionType: string | undefined): string {
  return QUESTION_TYPE_LABELS.get(questionType) ?? '未确定题型';
}

export type SolvedTask = PhotoQuestionTask & { result: PhotoQuestionResult };

/** Nobody asks the server for it any more. */
const StoredTask = v.object({ ...PhotoQuestionTask.entries, jobId: textOrEmpty });

/** A task from an address. */
export function parseSolvedTask(text: string): SolvedTask | undefined {
  return keepSolved(parseAnswer(text, StoredTask));
}

/** A task from the history, where an earlier version may have stored it as it came. */
export function readSolvedTask(task: unknown): SolvedTask | undefined {
  return keepSolved(readAnswer(task, StoredTask));
}

function keepSolved(task: PhotoQuestionTask | undefined): SolvedTask | undefined {
  return task?.status === 'completed' && task.result ? { ...task, result: task.result } : undefined;
}

export type ResultSectionContent = { title: string; badge?: string; body: string[] };

type SolvedQuestionView = {
  status: string;
  title: string;
  subtitle: string;
  sourceText: string;
  summary: string;
  sections: ResultSectionContent[];
};

const UNAVAILABLE: SolvedQuestionView = {
  status: '结果不可用',
  title: '题目解析结果',
  subtitle: '请返回后重新提交题目。',
  sourceText: '未找到本次解析内容。',
  summary: '解析结果不存在或已经失效。',
  sections: [],
};

/** The texts of the result page. */
export function describeSolvedTask(task: SolvedTask | undefined): SolvedQuestionView {
  if (!task) return UNAVAILABLE;
  const { result } = task;
  const label = getQuestionTypeLabel(result.questionType);
  const sections: ResultSectionContent[] = [
    {
      title: '答案',
      badge: label,
      body: keepPresent([result.answerSummary, ...result.answerItems.map(describeAnswerItem)]),
    },
    { title: '选项分析', badge: '逐项解析', body: result.optionAnalyses.map(describeOption) },
    { title: '解题步骤', body: result.reasoningSummary },
    { title: '语言点', body: result.languageNotes },
    { title: '不确定信息', badge: '请复核', body: keepPresent([result.uncertaintyReason]) },
  ];
  return {
    status: '已解析',
    title: task.inputType === 'text' ? '题目解析结果' : '拍照解题结果',
    subtitle:
      result.confidence === undefined
        ? `题型：${label}`
        : `题型：${label} · 置信度 ${Math.round(result.confidence * 100)}%`,
    sourceText: result.recognizedText || task.recognizedText || '未返回识别文本',
    summary: result.answerSummary,
    sections: sections.filter(({ title, body }) => title === '答案' || body.length > 0),
  };
}

function describeAnswerItem(item: PhotoQuestionAnswerItem): string {
  const { label, answer, acceptedAlternatives, explanation, evidence } = item;
  return keepPresent([
    keepPresent([label, answer]).join('：'),
    acceptedAlternatives?.length ? `可接受答案：${acceptedAlternatives.join('、')}` : '',
    explanation && `解析：${explanation}`,
    evidence && `依据：${evidence}`,
  ]).join('\n');
}

function describeOption(option: PhotoQuestionOptionAnalysis): string {
  const { optionKey, optionText, selected, explanation, evidence } = option;
  return keepPresent([
    keepPresent([optionKey, optionText || '选项']).join('. '),
    `${selected ? '选择' : '不选'}：${explanation || ''}`,
    evidence && `依据：${evidence}`,
  ]).join('\n');
}

function keepPresent(texts: (string | null | undefined)[]): string[] {
  return texts.filter((text): text is string => Boolean(text));
}
