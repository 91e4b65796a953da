import {
  isSubjectiveQuestionType,
  type QuestionContentCategory,
  type QuestionType,
} from '../../src/contracts';
import type {
  ExamPaperGroupMaterial,
  ExamPaperQuestion,
  ExamPaperReferenceAnswer,
} from '../../src/exam/examPaperRecords';
import { parseContentBlocks } from '../contentText';
import type { SpeechPiece } from '../speech/recordSpeech';
import type { Sent } from '../sent';

/** What each pool asks, and under which category the application practises it. */
export const POOLS = {
  grammar: { category: 'grammar', questionType: 'choice' },
  vocabulary: { category: 'grammar', questionType: 'choice' },
  fill_blank: { category: 'grammar', questionType: 'fill_blank' },
  cloze: { category: 'cloze', questionType: 'choice' },
  word_formation: { category: 'word_formation', questionType: 'fill_blank' },
  reading: { category: 'reading', questionType: 'choice' },
  listening: { category: 'listening', questionType: 'listening_choice' },
  translation: { category: 'translation', questionType: 'translation' },
  writing: { category: 'writing', questionType: 'writing' },
  speaking: { category: 'speaking', questionType: 'speaking' },
} as const satisfies Record<string, { category: QuestionContentCategory; questionType: QuestionType }>;
export type PoolName = keyof typeof POOLS;

/** What a learner may see only after answering. */
type Solution = {
  /** None: nobody knows, so an answer gets no verdict. */
  correctOptionId?: string;
  acceptedByBlankId: Record<string, string[]>;
  explanation: string | null;
  references: Sent<ExamPaperReferenceAnswer>[];
};

export type SolvedQuestion = { question: Sent<ExamPaperQuestion>; solution: Solution };

/** A material with its questions, or a question that needs none. */
export type PoolUnit = {
  material: Omit<Sent<ExamPaperGroupMaterial>, 'media'>;
  /** What is heard; listening without voices has no sound. */
  script: SpeechPiece[];
  questions: SolvedQuestion[];
};

type Entry = {
  prompt: string;
  template?: string;
  options: { text: string; isCorrect: boolean }[];
  /** By the blank's key. */
  accepted: Record<string, string[]>;
  model: string[];
  notes: string[];
};

const TURN_PAUSE_MS = 400;

/**
 * The units of a text in the format that `content/README.md` explains, under ids that begin with the given one: a
 * question that stands in two papers is two questions.
 */
export function parseUnits(pool: PoolName, text: string): ((id: string) => PoolUnit)[] {
  return parseContentBlocks(text).map(
    ({ head, lines }) =>
      (id) =>
        buildUnit(pool, [head, ...lines], id),
  );
}

function buildUnit(pool: PoolName, lines: string[], id: string): PoolUnit {
  const fields: Record<string, string> = {};
  const paragraphs: string[][] = [];
  const entries: Entry[] = [];

  for (const line of lines) {
    const entry = entries.at(-1);
    const [, name = '', value = ''] = /^(title|male|female|words): (.*)$/.exec(line) ?? [];
    const [, key = '', accepted = ''] = /^(\d+) (.*)$/.exec(line) ?? [];
    const sign = line.slice(0, 2);
    const rest = line.slice(2);
    if (name) fields[name] = value;
    else if (sign === '? ') entries.push(createEntry(rest));
    else if (key && pool === 'word_formation') {
      const base = new RegExp(`\\(${key}\\. ([^)]+)\\)`).exec(paragraphs.flat().join(' '))?.[1];
      entries.push({ ...createEntry(base ?? ''), accepted: { [key]: accepted.split(' / ') } });
    } else if (key && entry) entry.accepted[key] = accepted.split(' / ');
    else if (entry && (sign === '- ' || sign === '+ '))
      entry.options.push({ text: rest, isCorrect: sign === '+ ' });
    else if (entry && sign === '> ') entry.model.push(rest);
    else if (entry && sign === '= ') entry.notes.push(rest);
    else if (entry) entry.template = line;
    else paragraphs.push(line.split(' | '));
  }

  return {
    material: describeMaterial(pool, fields.title, paragraphs),
    script: pool === 'listening' ? writeScript(fields, paragraphs) : [],
    questions: entries.map((entry, place) => buildQuestion(pool, entry, `${id}-${place + 1}`, fields.words)),
  };
}

function createEntry(prompt: string): Entry {
  return { prompt, options: [], accepted: {}, model: [], notes: [] };
}

function describeMaterial(pool: PoolName, title: string | undefined, paragraphs: string[][]) {
  const text = paragraphs.map(([source]) => source).join('\n');
  const translation = paragraphs.flatMap(([source = '', target]) => {
    const speaker = pool === 'listening' ? `${source.split(':')[0]}：` : '';
    return target ? `${speaker}${target}` : [];
  });
  return { title: title ?? null, text: text || null, translation: translation.join('\n') || null };
}

/** «Антон: Где мой зонт?», said by the voice that the head gives Anton. */
function writeScript({ male, female }: Record<string, string>, turns: string[][]): SpeechPiece[] {
  if (!male && !female) return [];
  return turns.flatMap(([turn = '']): SpeechPiece[] => {
    const [, speaker, text = ''] = /^(.*?): (.*)$/.exec(turn) ?? [];
    return [{ voice: speaker === male ? 'man' : 'woman', text }, { silenceMs: TURN_PAUSE_MS }];
  });
}

function buildQuestion(pool: PoolName, entry: Entry, id: string, words?: string): SolvedQuestion {
  const { questionType } = POOLS[pool];
  const isJudgedByReference = isSubjectiveQuestionType(questionType);
  const options = entry.options.map(({ text, isCorrect }, place) => {
    const optionKey = 'ABCDEFGH'.charAt(place);
    return { id: `${id}-${optionKey}`, optionKey, text, isCorrect };
  });
  const blanks = Object.entries(entry.accepted).map(([key, accepted]) => ({
    id: `${id}-blank-${key}`,
    key,
    ordinal: Number(key),
    accepted,
  }));
  const [minWordCount, maxWordCount] = words?.split('–').map(Number) ?? [];
  return {
    question: {
      id,
      questionType,
      prompt: entry.prompt,
      promptTemplate: entry.template ?? null,
      options: options.map(({ isCorrect: _, ...option }) => option),
      blanks: blanks.map(({ accepted: _, ...blank }) => blank),
      minWordCount,
      maxWordCount,
    },
    solution: {
      correctOptionId: options.find(({ isCorrect }) => isCorrect)?.id,
      acceptedByBlankId: Object.fromEntries(blanks.map((blank) => [blank.id, blank.accepted])),
      explanation: isJudgedByReference ? null : explain(pool, entry),
      references: isJudgedByReference ? listReferences(entry) : [],
    },
  };
}

/** The explanations of a text stand below each other, so each names its gap. */
function explain(pool: PoolName, { accepted, notes }: Entry): string | null {
  const gap = pool === 'word_formation' ? `第 ${Object.keys(accepted)[0]} 空：` : '';
  return notes.length ? `${gap}${notes.join('\n')}` : null;
}

/** One model text with its translation, or several translations that are equally good. */
function listReferences({ model, notes }: Entry): Sent<ExamPaperReferenceAnswer>[] {
  return model.length
    ? [{ text: model.join('\n'), translation: notes.join('\n') || null }]
    : notes.map((text) => ({ text }));
}
