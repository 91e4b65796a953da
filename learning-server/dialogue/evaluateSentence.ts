import type {
  ScenarioDialogueGrammarEvaluation,
  ScenarioDialogueGrammarEvaluationRequest,
} from '../../src/dialogue/dialogueRecords';
import { splitHead } from '../contentText';
import { cutIntoWords, findAnswer, findStep } from './partner';
import { readBlocks, type TalkScript } from './talkScripts';

type KnownError = {
  wrong: string;
  right: string;
  details: ScenarioDialogueGrammarEvaluation['errorDetails'];
  suggestions: string[];
};

const ONLY_KNOWN_ERRORS = '练习服务器只核对了常见错误，没有逐字检查这句话。';

export type SentenceJudge = ReturnType<typeof createSentenceJudge>;

/** Knows the errors that learners often make in these talks, and sentences that are right though they look wrong. */
export function createSentenceJudge() {
  const errors = readBlocks('errors').map(({ lines }) => readError(lines));
  const [rightSentences] = readBlocks('correct');
  const right = [rightSentences!.head, ...rightSentences!.lines].map(splitHead);
  const remarks = new Map(readBlocks('context').map(({ head, lines }) => [head, lines]));

  return function evaluateSentence(
    script: TalkScript,
    { text, context }: ScenarioDialogueGrammarEvaluationRequest,
  ): ScenarioDialogueGrammarEvaluation {
    const isSame = (sentence = '') => cutIntoWords(sentence).join(' ') === cutIntoWords(text).join(' ');
    const error = errors.find(({ wrong }) => isSame(wrong));
    const praised = right.find(([sentence]) => isSame(sentence));
    const answers = [...script.steps, ...script.anytime].flatMap((each) => each.answers);
    const example = answers.map((answer) => answer.examples).find((examples) => examples.some(isSame));
    const otherWords = example?.find((sentence) => !isSame(sentence));

    const step = findStep(script, context.turns.findLast(({ role }) => role === 'assistant')?.text);
    const { fit } = findAnswer(script, step, error?.right ?? text);
    const analyses = remarks.get(fit)!;
    return {
      isCorrect: !error,
      correctedText: error?.right ?? null,
      errorDetails: error?.details ?? [],
      contextFit: fit,
      contextAnalysisZh: analyses[text.length % analyses.length]!.replace('{}', step.purpose),
      suggestedReplyRussian: fit === 'aligned' ? null : (step.answers[0]?.examples[0] ?? null),
      improvementSuggestionsZh: [
        ...(error?.suggestions ?? praised?.slice(1) ?? []),
        ...(otherWords ? [`也可以说：${otherWords}`] : []),
        ...(error || praised || example ? [] : [ONLY_KNOWN_ERRORS]),
      ],
      provider: 'deepseek',
      model: 'stand-in',
    };
  };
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
