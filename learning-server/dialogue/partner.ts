import type { ScenarioDialogueResumeContext } from '../../src/dialogue/dialogueRecords';
import type { TalkAnswer, TalkScript, TalkStep } from './talkScripts';

export type Partner = ReturnType<typeof createPartner>;

/** Somebody to talk to: keeps to the scenario, takes up what was said, and doesn't say the same thing twice. */
export function createPartner(script: TalkScript, past: ScenarioDialogueResumeContext['messages'] = []) {
  const said = new Set(past.map(({ text }) => text));
  let step = findStep(script, past.findLast(({ role }) => role === 'assistant')?.text);

  /** The first that wasn't said yet; after all were said they begin anew. */
  const takeNew = (texts: string[]): string => {
    const text = texts.find((each) => !said.has(each));
    if (text === undefined) texts.forEach((each) => said.delete(each));
    const chosen = text ?? texts[0] ?? '';
    said.add(chosen);
    return chosen;
  };

  return {
    /** What a learner would say now. */
    suggestAnswer(): string {
      const answer = step.answers.find(({ replies }) => !replies.some((reply) => said.has(reply)));
      return takeNew((answer ?? step.answers[0]!).examples);
    },
    reply(heard: string): string {
      const { answer } = findAnswer(script, step, heard);
      const reply = takeNew(answer.replies);
      if (answer.next) {
        step = requireStep(script, answer.next);
        return reply;
      }
      return `${reply} ${takeNew(step.questions)}`;
    },
  };
}

/** Where the talk stands after the partner's last words: by a reply, or by the question at their end. */
export function findStep(script: TalkScript, lastWords?: string): TalkStep {
  const answers = [...script.steps, ...script.anytime].flatMap((step) => step.answers);
  const answer = answers.find(({ next, replies }) => next && replies.includes(lastWords ?? ''));
  const asking = script.steps.find(({ questions }) => questions.some((each) => lastWords?.endsWith(each)));
  return requireStep(script, answer?.next ?? asking?.id ?? script.firstStepId);
}

type Fit = 'aligned' | 'partially_aligned' | 'misaligned';

/** How well the words answer the step's question, and what the partner makes of them. */
export function findAnswer(
  script: TalkScript,
  step: TalkStep,
  heard: string,
): { fit: Fit; answer: TalkAnswer } {
  const requireAnytime = (id: string) => script.anytime.find((each) => each.id === id)!.answers[0]!;
  if (/\p{Script=Han}/u.test(heard)) return { fit: 'misaligned', answer: requireAnytime('chinese') };

  const words = cutIntoWords(heard);
  const recognises = ({ keys }: TalkAnswer) => keys.some((key) => hasKey(words, key));
  const direct = step.answers.find(recognises);
  if (direct) return { fit: 'aligned', answer: direct };
  const aside = script.anytime.flatMap(({ answers }) => answers).find(recognises);
  if (aside) return { fit: 'partially_aligned', answer: aside };
  const any = words.length > 0 && step.answers.find(({ keys }) => keys.length === 0);
  if (any) return { fit: 'aligned', answer: any };
  return { fit: 'misaligned', answer: requireAnytime('unclear') };
}

export function cutIntoWords(text: string): string[] {
  return (
    text
      .toLowerCase()
      .replaceAll('ё', 'е')
      .match(/[\p{L}\p{N}-]+/gu) ?? []
  );
}

/** «не надо» wants both words, one after the other; «нет.» the whole word, «маленьк» only its beginning. */
function hasKey(words: string[], key: string): boolean {
  const parts = key.replaceAll('ё', 'е').split(' ');
  return words.some((_, start) =>
    parts.every((part, place) => {
      const word = words[start + place] ?? '';
      return part.endsWith('.') ? word === part.slice(0, -1) : word.startsWith(part);
    }),
  );
}

function requireStep(script: TalkScript, id: string): TalkStep {
  const step = script.steps.find((each) => each.id === id);
  if (!step) throw new Error(`The conversation ${script.scenarioId} has no step ${id}`);
  return step;
}
