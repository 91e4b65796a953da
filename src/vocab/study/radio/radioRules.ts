import type { VocabStudyItem } from '../../vocabRecords';

export const RADIO_PLAYBACK_RATES = [0.75, 1, 1.25, 1.5, 2] as const;
/** How often each word is played. */
export const RADIO_REPEAT_COUNTS = [1, 2, 3, 5] as const;
export const RADIO_PLAYBACK_MODES = ['sequence', 'loopCurrent'] as const;

export type RadioSettings = {
  playbackMode: (typeof RADIO_PLAYBACK_MODES)[number];
  playbackRate: (typeof RADIO_PLAYBACK_RATES)[number];
  repeatCount: (typeof RADIO_REPEAT_COUNTS)[number];
};

/** Whatever was stored, or nothing, as settings that hold. */
export function normalizeRadioSettings(input?: unknown): RadioSettings {
  const { playbackMode, playbackRate, repeatCount } = (input ?? {}) as Record<keyof RadioSettings, unknown>;
  return {
    playbackMode: RADIO_PLAYBACK_MODES.find((mode) => mode === playbackMode) ?? 'sequence',
    playbackRate: RADIO_PLAYBACK_RATES.find((rate) => rate === playbackRate) ?? 1,
    repeatCount: RADIO_REPEAT_COUNTS.find((count) => count === repeatCount) ?? 1,
  };
}

/** At the end, the last word stays on screen. */
export type RadioStudyState =
  | { kind: 'empty' }
  | {
      kind: 'active' | 'completed';
      currentIndex: number;
      currentPosition: number;
      total: number;
      word: VocabStudyItem;
    };

/** At the first word to learn; who has learned all begins anew. */
export function resolveRadioInitialIndex(playlist: VocabStudyItem[]): number {
  return Math.max(
    0,
    playlist.findIndex(({ learned }) => !learned),
  );
}

/** An index as large as the playlist stands for its end. */
export function getRadioStudyState(playlist: VocabStudyItem[], index: number): RadioStudyState {
  const total = playlist.length;
  const currentIndex = Math.min(Math.max(0, index), total - 1);
  const word = playlist[currentIndex];
  if (!word) return { kind: 'empty' };
  const isOver = index >= total || playlist.every(({ learned }) => learned);
  return {
    kind: isOver ? 'completed' : 'active',
    currentIndex,
    currentPosition: currentIndex + 1,
    total,
    word,
  };
}

export function getNextRadioIndex(playlist: VocabStudyItem[], index: number): number {
  return Math.min(index + 1, playlist.length);
}

export type RadioPlaybackCompletionAction = {
  kind: 'repeat' | 'loopCurrent' | 'advance';
  /** The pass that follows, counted from 1. */
  nextRepeatIndex: number;
};

/** What follows the end of a word that was played for the `repeatIndex`th time. */
export function getRadioPlaybackCompletionAction(
  repeatIndex: number,
  { repeatCount, playbackMode }: Pick<RadioSettings, 'repeatCount' | 'playbackMode'>,
): RadioPlaybackCompletionAction {
  if (playbackMode === 'loopCurrent') return { kind: 'loopCurrent', nextRepeatIndex: 1 };
  if (repeatIndex < repeatCount) return { kind: 'repeat', nextRepeatIndex: repeatIndex + 1 };
  return { kind: 'advance', nextRepeatIndex: 1 };
}

/** The same at each visit, so that the server counts the word once. */
export function createRadioLearnedIdempotencyKey({
  wordStableKey,
  collectionItemId,
}: Pick<VocabStudyItem, 'wordStableKey' | 'collectionItemId'>): string {
  return `radio-learned:${wordStableKey?.trim() || collectionItemId}`;
}

/** "[名] 房子": what textbooks put before a meaning. */
const LEADING_TAG = /^\s*(?:\[[^\s\]]{1,6}\]|［[^\s］]{1,6}］|【[^\s】]{1,6}】|〔[^\s〕]{1,6}〕)\s*/;

export function cleanRadioDefinitionText(text: string | null | undefined): string | null {
  return (
    (text ?? '')
      .replace(LEADING_TAG, '')
      .replace(/\s{2,}/g, ' ')
      .trim() || null
  );
}
