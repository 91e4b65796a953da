import fs from 'node:fs';
import path from 'node:path';
import { DEFAULT_SCENARIO_DIALOGUE_MODES, FREE_SCENARIO_DIALOGUE_MODE } from '../../src/contracts';
import { parseContentBlocks, splitHead, type ContentBlock } from '../contentText';

const CONTENT = path.join(__dirname, 'content');
export const SCENARIOS = [...DEFAULT_SCENARIO_DIALOGUE_MODES, FREE_SCENARIO_DIALOGUE_MODE];

export type TalkAnswer = {
  /** What a learner may say. */
  examples: string[];
  /** Beginnings of words that recognise it; none where anything will do. */
  keys: string[];
  replies: string[];
  /** The step after it; without one the talk stays where it is. */
  next?: string;
};

export type TalkStep = {
  id: string;
  /** In Chinese: what the partner wants to know. */
  purpose: string;
  /** The same question in other words, to come back to it. */
  questions: string[];
  answers: TalkAnswer[];
};

export type TalkScript = {
  scenarioId: string;
  opening: string;
  firstStepId: string;
  steps: TalkStep[];
  /** What may be said at any moment. */
  anytime: TalkStep[];
};

/** Says at the start, and not only in a call, which scenario the partner can't speak about. */
export function checkTalkScripts(): void {
  for (const { id, initialAssistantText } of SCENARIOS) {
    const file = `learning-server/dialogue/content/${id}.txt`;
    if (!fs.existsSync(path.join(CONTENT, `${id}.txt`))) {
      throw new Error(
        `The scenario "${id}" has no conversation: write ${file}, as the README beside it says`,
      );
    }
    if (readTalkScript(id).opening !== initialAssistantText) {
      throw new Error(`${file} must open with the scenario's initialAssistantText: ${initialAssistantText}`);
    }
  }
}

export function readTalkScript(scenarioId: string): TalkScript {
  const [head, ...steps] = readBlocks(scenarioId);
  if (!head) throw new Error(`No conversation is written in ${scenarioId}.txt`);
  const settings = Object.fromEntries(head.lines.map((line) => line.split(': ')));
  return {
    scenarioId,
    opening: readRussian(head.lines.at(-1)!),
    firstStepId: settings.first,
    steps: steps.map(readStep),
    anytime: readBlocks(`anytime-${settings.anytime}`).map(readStep),
  };
}

const SENTENCE = /[^.!?。！？]+[.!?…。！？]*/g;

/** All that a partner may say, with its translation; also sentence by sentence, as they come in new company. */
export function listPartnerTexts(): { russian: string; chinese: string }[] {
  const names = [...SCENARIOS.map(({ id }) => id), 'anytime-staff', 'anytime-friend'];
  const lines = names.flatMap((name) => readBlocks(name).flatMap((block) => block.lines));
  return lines.flatMap((line) => {
    const [russian, chinese] = splitHead(line.replace(/^[@>] /, ''));
    if (!russian || !chinese) return [];
    const sentences = russian.match(SENTENCE) ?? [];
    const translations = chinese.match(SENTENCE) ?? [];
    const pairs = sentences.map((sentence, place) => ({
      russian: sentence,
      chinese: translations[place] ?? '',
    }));
    return [{ russian, chinese }, ...(sentences.length === translations.length ? pairs : [])];
  });
}

export function readBlocks(name: string): ContentBlock[] {
  return parseContentBlocks(fs.readFileSync(path.join(CONTENT, `${name}.txt`), 'utf8'));
}

function readStep({ head, lines }: ContentBlock): TalkStep {
  const [, id = '', purpose = ''] = /^\[(.+?)\] (.+)$/.exec(head) ?? [];
  const step: TalkStep = { id, purpose, questions: [], answers: [] };
  let last = '';
  for (const line of lines) {
    const mark = line.charAt(0);
    const text = line.slice(2).trim();
    if (mark === '@') {
      step.questions.push(readRussian(text));
      continue;
    }
    // Each answer begins with what the learner says; two of the anytime blocks hold nothing but replies.
    if (step.answers.length === 0 || (mark === '?' && last !== '?')) {
      step.answers.push({ examples: [], keys: [], replies: [] });
    }
    last = mark;
    const answer = step.answers.at(-1)!;
    if (mark === '?') answer.examples.push(text);
    if (mark === '~') answer.keys.push(...text.split(', '));
    if (mark === '>') answer.replies.push(readRussian(text));
    if (mark === '=') answer.next = text;
  }
  return step;
}

function readRussian(line: string): string {
  return splitHead(line)[0] ?? '';
}
