import { stripRussianStressMarks } from '../../src/contracts';
import type {
  ScenarioDialogueGrammarEvaluation,
  ScenarioDialogueGrammarEvaluationRequest,
} from '../../src/dialogue/dialogueRecords';
import { splitHead } from '../contentText';
import { readSentences } from '../dictionary/sentences';
import { readTranslatedTexts } from '../photo/translate';
import type { Sent } from '../sent';
import { cutIntoWords, findAnswer, findStep } from './partner';
import { readBlocks, readTalkScript, SCENARIOS, type TalkScript, type TalkStep } from './talkScripts';

type KnownError = {
  wrong: string;
  right: string;
  details: ScenarioDialogueGrammarEvaluation['errorDetails'];
  suggestions: string[];
};

export type SentenceJudge = ReturnType<typeof createSentenceJudge>;

/** Knows the errors that learners often make in these talks, and the sentences that people wrote for this server. */
export function createSentenceJudge() {
  const errors = new Map(
    readBlocks('errors').map(({ lines }) => {
      const error = readError(lines);
      return [spell(error.wrong), error];
    }),
  );
  const [rightSentences] = readBlocks('correct');
  const praised = [rightSentences!.head, ...rightSentences!.lines].map(splitHead);
  const remarks = new Map(readBlocks('context').map(({ head, lines }) => [head, lines]));
  const right = new Set(
    [
      ...praised.map(([sentence = '']) => sentence),
      ...[...errors.values()].map((error) => error.right),
      ...SCENARIOS.map(({ id }) => readTalkScript(id))
        .flatMap(({ steps, anytime }) => listExamples([...steps, ...anytime]))
        .flat(),
      ...[...readTranslatedTexts(), ...readSentences()].map(({ russian }) => russian),
    ].flatMap((text) => [text, ...cutIntoSentences(text)].map(spell)),
  );

  return function evaluateSentence(
    script: TalkScript,
    { text, context }: ScenarioDialogueGrammarEvaluationRequest,
  ): Sent<ScenarioDialogueGrammarEvaluation> {
    const isSame = (sentence = '') => spell(sentence) === spell(text);
    const sentences = errors.has(spell(text)) || right.has(spell(text)) ? [text] : cutIntoSentences(text);
    const found = sentences.flatMap((sentence) => errors.get(spell(sentence)) ?? []);
    const isKnown =
      sentences.length > 0 &&
      sentences.every((sentence) => errors.has(spell(sentence)) || right.has(spell(sentence)));
    const correctedText = sentences.map((each) => errors.get(spell(each))?.right ?? each.trim()).join(' ');
    const step = findStep(script, context.turns.findLast(({ role }) => role === 'assistant')?.text);
    const otherWords = listExamples([step, ...script.anytime])
      .find((examples) => examples.some(isSame))
      ?.find((sentence) => !isSame(sentence));
    const heard = findAnswer(script, step, correctedText || text);
    // Of a sentence that nobody checked only its key words are known: with them it may say the opposite.
    const fit = !isKnown && heard.fit === 'aligned' ? 'partially_aligned' : heard.fit;
    const suggestions = [
      ...found.flatMap((error) => error.suggestions),
      ...(praised.find(([sentence]) => isSame(sentence))?.slice(1) ?? []),
      ...(otherWords ? [`这里还可以说：${otherWords}`] : []),
      ...(isKnown ? [] : [found.length > 0 ? '其余的句子没有核对过。' : '想知道对错，可以请老师看一看。']),
    ];
    const analyses = remarks.get(isKnown ? fit : `unchecked ${fit}`)!;
    return {
      isCorrect: isKnown && found.length === 0,
      correctedText: found.length > 0 ? correctedText : null,
      errorDetails: found.flatMap(({ details }) => details),
      contextFit: fit,
      contextAnalysisZh: analyses[text.length % analyses.length]!.replace('{}', step.purpose),
      suggestedReplyRussian: fit === 'aligned' ? null : (step.answers[0]?.examples[0] ?? null),
      improvementSuggestionsZh: suggestions.length
        ? suggestions
        : [fit === 'aligned' ? '这样说就很好。' : '先回答对方的问题，再说别的。'],
      provider: 'deepseek',
      model: 'stand-in',
    };
  };
}

/** The sentences that mean the same stand together. */
function listExamples(steps: TalkStep[]): string[][] {
  return steps.flatMap(({ answers }) => answers.map(({ examples }) => examples));
}

/** By this a sentence is found again, however it is punctuated. */
function spell(sentence: string): string {
  return cutIntoWords(stripRussianStressMarks(sentence)).join(' ');
}

function cutIntoSentences(text: string): string[] {
  return (text.match(/[^.!?…]+[.!?…]*/g) ?? []).filter(spell);
}

function readError(lines: string[]): KnownError {
  const readMarked = (mark: string) =>
    lines.filter((line) => line.startsWith(`${mark} `)).map((line) => line.slice(2).trim());
  const details = lines.flatMap((line) => {
    const [, originalText, correctedText, explanationZh] = /^(.+?) → (.+?) \| (.+)$/.exec(line) ?? [];
    return originalText && correctedText && explanationZh
      ? [{ originalText, correctedText, explanationZh }]
      : [];
  });
  return { wrong: readMarked('-')[0]!, right: readMarked('+')[0]!, details, suggestions: readMarked('!') };
}
