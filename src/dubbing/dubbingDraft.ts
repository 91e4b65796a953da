import type { AiDubbingDialogueLine, AiDubbingJobRequest, DubbingMode } from './aiDubbingRecords';

export const AI_DUBBING_RATE_OPTIONS = [0.75, 1, 1.25, 1.5] as const;
export const AI_DUBBING_PAUSE_OPTIONS_MS = [100, 200, 300, 400, 500, 600, 700, 800, 900, 1000] as const;

const TITLE_UNITS = 24;

/** What a learner has prepared. The text and the dialogue stand side by side; the mode says which is meant. */
export type DubbingDraft = {
  text: string;
  voice: string;
  lines: AiDubbingDialogueLine[];
  rate: number;
  pauseMs: number;
};

/** The one after it; after the last one comes the first. */
export function getNextOption(options: readonly number[], value: number): number {
  return options[(options.indexOf(value) + 1) % options.length]!;
}

/** Blanks cost nothing, and a character is one whatever the phone needs to store it. */
export function countCharacters(draft: Pick<DubbingDraft, 'text' | 'lines'>, mode: DubbingMode): number {
  const text = mode === 'single' ? draft.text : draft.lines.map((line) => line.text).join('');
  return [...text.replace(/\s/g, '')].length;
}

export function buildJobRequest(draft: DubbingDraft, mode: DubbingMode): AiDubbingJobRequest {
  const { text, voice, lines, rate, pauseMs } = draft;
  if (mode === 'single') {
    return { mode, title: cutTitle(text), text, settings: { voice, rate, pauseMs } };
  }
  const [first] = lines;
  return {
    mode,
    title: cutTitle(first?.text ?? ''),
    dialogueLines: lines,
    settings: { voice: first?.voice ?? voice, rate, pauseMs },
  };
}

function cutTitle(text: string): string {
  // The cut may fall into the middle of a character of two units, such as an emoji.
  return text.slice(0, TITLE_UNITS).replace(/[\uD800-\uDBFF]$/, '');
}
