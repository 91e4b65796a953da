import {
  cutAtWords,
  normalizeRussianLookupText,
  replaceEnclosed,
  type RussianTextToken,
  toOneLine,
} from '@/contracts';
import type { PodcastSubtitleCue, PodcastVocabularyItem } from '../readingRecords';

/** A piece of a line: a word that can be looked up, or what stands between words. */
export type PodcastSubtitleToken = RussianTextToken;

export type PodcastDisplayCue = PodcastSubtitleCue & {
  cleanRussianText: string;
  cleanChineseText: string;
  russianTokens: PodcastSubtitleToken[];
};

const CUE_TIMES = /\b\d{1,2}:\d{2}:\d{2}[,.]\d{1,3}\s*-->\s*\d{1,2}:\d{2}:\d{2}[,.]\d{1,3}/g;
const WORD = /(\p{Script=Cyrillic}[\p{Script=Cyrillic}'’-]*)/u;

/** The text alone: subtitle files add numbers, times and tags. */
export function cleanPodcastSubtitleText(text: string | null | undefined): string {
  const lines = (text ?? '')
    .replace(/\r\n?/g, '\n')
    .replace(CUE_TIMES, ' ')
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => !/^\d*$/.test(line))
    .join(' ');
  return toOneLine(replaceEnclosed(lines, /<[^>]+>/g, '>', ' '));
}

export function preparePodcastDisplayCues(cues: PodcastSubtitleCue[]): PodcastDisplayCue[] {
  return cues.map((cue) => {
    const cleanRussianText = cleanPodcastSubtitleText(cue.russianText);
    const cleanChineseText = cleanPodcastSubtitleText(cue.chineseText);
    const russianTokens = tokenizeCleanRussianSubtitle(cleanRussianText);
    return { ...cue, cleanRussianText, cleanChineseText, russianTokens };
  });
}

function tokenizeCleanRussianSubtitle(text: string): PodcastSubtitleToken[] {
  return text ? cutAtWords(text, WORD) : [];
}

/**
 * The cue that is spoken at this moment, of cues in the order of their start. Of two that overlap, the one that
 * started later decides, even when it has ended.
 */
export function findActivePodcastCue(cues: PodcastSubtitleCue[], timeMs: number): PodcastSubtitleCue | null {
  if (!Number.isFinite(timeMs)) return null;
  let [lower, upper] = [0, cues.length - 1];
  let started: PodcastSubtitleCue | undefined;
  while (lower <= upper) {
    const middle = Math.floor((lower + upper) / 2);
    const cue = cues[middle]!;
    if (cue.startMs <= timeMs) {
      started = cue;
      lower = middle + 1;
    } else {
      upper = middle - 1;
    }
  }
  return started && timeMs < started.endMs ? started : null;
}

/** The cue that was last spoken in an episode. */
export type RetainedPodcastCue = { cue: PodcastSubtitleCue | null; sourceKey: string };

/** Between two cues, and after the last one, the earlier one stays. Gives the same record while nothing changes. */
export function retainActivePodcastCue(
  state: RetainedPodcastCue,
  sourceKey: string,
  cue: PodcastSubtitleCue | null,
): RetainedPodcastCue {
  const isOver = sourceKey === state.sourceKey && (cue === null || cue === state.cue);
  return isOver ? state : { cue, sourceKey };
}

/** Faster speech leaves no time for a smooth scroll. */
export function shouldAnimatePodcastSubtitleFollow(playbackRate: number): boolean {
  return Number.isFinite(playbackRate) && playbackRate <= 1;
}

/** No cue is as short as this: times that say so are in seconds. */
const SHORTEST_USUAL_CUE_MS = 50;

/** Some episodes come with cues in seconds. Gives milliseconds, and the same list where it has them already. */
export function normalizePodcastSubtitleCueTiming(
  cues: PodcastSubtitleCue[],
  durationMs: number,
): PodcastSubtitleCue[] {
  const lastEnd = Math.max(...cues.map(({ endMs }) => endMs));
  const lengths = cues
    .map(({ startMs, endMs }) => endMs - startMs)
    .filter((length) => length > 0 && Number.isFinite(length))
    .sort((a, b) => a - b);
  const usualLength = lengths[Math.floor(lengths.length / 2)] ?? Infinity;
  const isInSeconds =
    usualLength < SHORTEST_USUAL_CUE_MS &&
    lastEnd > 0 &&
    Number.isFinite(durationMs) &&
    lastEnd * 100 <= durationMs;
  if (!isInSeconds) return cues;
  return cues.map((cue) => ({ ...cue, startMs: cue.startMs * 1000, endMs: cue.endMs * 1000 }));
}

export type PodcastSubtitleRenderWindow = {
  /** Places in the list; nothing is drawn when the end lies before the start. */
  startIndex: number;
  endIndex: number;
  /** Of the empty space in place of the cues above and below. */
  topSpacerHeight: number;
  bottomSpacerHeight: number;
};

/** Which cues are drawn: those in sight and around the active one, or these alone when the two lie far apart. */
export function getPodcastSubtitleRenderWindow({
  activeCuePosition,
  cueCount,
  estimatedCueHeight,
  maxWindowSize = 48,
  overscan,
  panelHeight,
  scrollY,
}: {
  activeCuePosition: number | null;
  cueCount: number;
  estimatedCueHeight: number;
  maxWindowSize?: number;
  /** So many cues more on either side. */
  overscan: number;
  panelHeight: number;
  scrollY: number;
}): PodcastSubtitleRenderWindow {
  if (cueCount <= 0) return { startIndex: 0, endIndex: -1, topSpacerHeight: 0, bottomSpacerHeight: 0 };
  const last = cueCount - 1;
  const offset = Math.max(0, scrollY);
  const spread = (first: number, end: number) => ({
    startIndex: Math.max(0, first - overscan),
    endIndex: Math.min(last, end + overscan),
  });

  let drawn = spread(
    Math.floor(offset / estimatedCueHeight),
    Math.ceil((offset + panelHeight) / estimatedCueHeight),
  );
  if (activeCuePosition !== null) {
    const active = spread(activeCuePosition, activeCuePosition);
    const startIndex = Math.min(drawn.startIndex, active.startIndex);
    const endIndex = Math.max(drawn.endIndex, active.endIndex);
    drawn = endIndex - startIndex < maxWindowSize ? { startIndex, endIndex } : active;
  }
  return {
    ...drawn,
    topSpacerHeight: drawn.startIndex * estimatedCueHeight,
    bottomSpacerHeight: Math.max(0, last - drawn.endIndex) * estimatedCueHeight,
  };
}

/** The study words that the cue has, in the order in which they are heard. */
export function getCurrentCueVocabulary(
  cue: PodcastSubtitleCue | null,
  items: PodcastVocabularyItem[],
): PodcastVocabularyItem[] {
  const spoken = tokenizeCleanRussianSubtitle(cleanPodcastSubtitleText(cue?.russianText))
    .filter(({ kind }) => kind === 'word')
    .map(({ text }) => normalizeRussianLookupText(text));
  return items
    .map((item) => ({ item, place: spoken.indexOf(normalizeRussianLookupText(item.word)) }))
    .filter(({ place }) => place >= 0)
    .sort((a, b) => a.place - b.place)
    .map(({ item }) => item);
}

/** A cue as short as this is cut too early: its speech goes on until the next one. */
const CUT_CUE_MS = 300;

/** Where to stop when the cue is repeated alone: the next one must not be heard. */
export function resolvePodcastCueSegmentEndMs(cue: PodcastSubtitleCue, cues: PodcastSubtitleCue[]): number {
  const next = cues[cues.findIndex(({ index }) => index === cue.index) + 1];
  if (!next || next.startMs <= cue.startMs) return cue.endMs;
  const isCut = cue.endMs <= cue.startMs + CUT_CUE_MS;
  return isCut ? next.startMs : Math.min(cue.endMs, next.startMs);
}

/** A cue that is being repeated. */
export type PodcastCueSegment = { startMs: number; endMs: number; requestedAtMs: number };

/** Until then, the player may still report the place that it has left. */
const SEEK_SETTLES_MS = 250;
/** The player reports every 50 ms, and takes a moment to stop. */
const STOP_AHEAD_MS = 80;

/** Whether the repeated cue is over. A learner who has gone elsewhere in the episode isn't stopped. */
export function isPodcastCueSegmentOver(
  { startMs, endMs, requestedAtMs }: PodcastCueSegment,
  timeMs: number,
  nowMs: number,
): boolean {
  if (nowMs - requestedAtMs < SEEK_SETTLES_MS) return false;
  return timeMs >= endMs - STOP_AHEAD_MS && timeMs >= startMs - 120 && timeMs <= endMs + 300;
}
