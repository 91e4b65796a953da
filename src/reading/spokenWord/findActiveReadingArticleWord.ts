import { normalizeRussianLookupText, tokenizeRussianText } from '@/contracts';
import type { ReadingArticleTrack } from '../articlePlaybackTracks';
import type { ReadingArticleTimingResult, ReadingArticleTimingWord } from './readingArticleTimings';

/** The word that is being spoken, as the article spells it. */
export type ActiveReadingArticleWord = ReadingArticleTimingWord & {
  segmentIndex: number;
  /** Counts the segment's Russian words from 0. */
  wordIndex: number;
};

export type ActiveReadingArticleWordInput = {
  track: Pick<ReadingArticleTrack, 'sourceHash' | 'sourceText'> | null | undefined;
  timing: ReadingArticleTimingResult | undefined;
  currentTimeSeconds: number;
  /** The track is playing, or held. */
  isTrackActive: boolean;
};

/** How far the speech may have counted its words otherwise than the text has them. */
const MATCH_RANGE = 3;

export function findActiveReadingArticleWord({
  track,
  timing,
  currentTimeSeconds,
  isTrackActive,
}: ActiveReadingArticleWordInput): ActiveReadingArticleWord | null {
  if (!isTrackActive || !track || !timing?.available) return null;
  const { sidecar } = timing;
  if (sidecar.sourceHash !== track.sourceHash) return null;

  const startedMs = Math.max(0, Math.round(currentTimeSeconds * 1000));
  const spokenPlace = findSpokenPlace(sidecar.words, startedMs);
  const spoken = sidecar.words[spokenPlace];
  if (!spoken) return null;

  const spokenWords = sidecar.words.slice(0, spokenPlace + 1).filter(({ text }) => normalizeWord(text));
  const sourceWords = listRussianWords(track.sourceText);
  const wordIndex = matchWord(
    sourceWords.map(normalizeWord),
    normalizeWord(spoken.text),
    spokenWords.length - 1,
  );
  const text = sourceWords[wordIndex];
  return text === undefined ? null : { ...spoken, text, segmentIndex: sidecar.segmentIndex, wordIndex };
}

/** The last Russian word that has begun, across the punctuation after it; −1 for a number or a foreign word. */
function findSpokenPlace(words: ReadingArticleTimingWord[], startedMs: number): number {
  const nextPlace = words.findIndex(({ offsetMs }) => offsetMs > startedMs);
  let place = nextPlace < 0 ? words.length - 1 : Math.max(0, nextPlace - 1);
  while (place >= 0 && !/[\p{L}\p{N}]/u.test(words[place]!.text)) place -= 1;
  return place >= 0 && normalizeWord(words[place]!.text) ? place : -1;
}

/** The word's place in the text: where it is expected, else near by, else its first. */
function matchWord(sourceWords: string[], word: string, expectedPlace: number): number {
  if (sourceWords[expectedPlace] === word) return expectedPlace;
  const from = Math.max(0, expectedPlace - MATCH_RANGE);
  const nearPlace = sourceWords.slice(from, expectedPlace + MATCH_RANGE + 1).indexOf(word);
  return nearPlace >= 0 ? from + nearPlace : sourceWords.indexOf(word);
}

function listRussianWords(text: string): string[] {
  return tokenizeRussianText(text).flatMap((token) => (token.kind === 'word' ? [token.text] : []));
}

function normalizeWord(text: string): string {
  return normalizeRussianLookupText(listRussianWords(text)[0] ?? '');
}
