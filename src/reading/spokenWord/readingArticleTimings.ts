import { isRecord } from '@/contracts';
import { fetchServerAnswer } from '@/platform/network/serverAnswer';

export type ReadingArticleTimingWord = { text: string; offsetMs: number; durationMs: number };

/** A shape of the mouth. */
export type ReadingArticleTimingViseme = { visemeId: number; offsetMs: number };

/** When each word of a segment is spoken, counted from the start of its audio. */
export type ReadingArticleTimingSidecar = {
  version: 1;
  provider: 'azure_speech';
  voice: string;
  /** Of the text that was spoken. */
  sourceHash: string;
  segmentIndex: number;
  words: ReadingArticleTimingWord[];
  visemes: ReadingArticleTimingViseme[];
};

export type ReadingArticleTimingUnavailableReason =
  'missing-uri' | 'fetch-failed' | 'invalid-json' | 'invalid-schema' | 'stale';

export type ReadingArticleTimingResult =
  | { available: true; sidecar: ReadingArticleTimingSidecar }
  | { available: false; reason: ReadingArticleTimingUnavailableReason };

/** What comes later is of no use any more, and keeps other requests waiting. */
const TIMING_WAIT_MS = 15_000;

/** Never fails: without timings an article is read and heard all the same. */
export async function fetchReadingArticleTimingSidecar(
  timingUri: string | null | undefined,
  expectedSourceHash?: string,
  signal?: AbortSignal,
  headers?: Record<string, string>,
): Promise<ReadingArticleTimingResult> {
  if (!timingUri) return unavailable('missing-uri');
  let text: string;
  try {
    const response = await fetchServerAnswer(timingUri, { headers, signal, timeoutMs: TIMING_WAIT_MS });
    if (!response.ok) return unavailable('fetch-failed');
    text = await response.text();
  } catch {
    return unavailable('fetch-failed');
  }
  let sidecar: unknown;
  try {
    sidecar = JSON.parse(text);
  } catch {
    return unavailable('invalid-json');
  }
  if (!validateReadingArticleTimingSidecar(sidecar)) return unavailable('invalid-schema');
  if (expectedSourceHash && sidecar.sourceHash !== expectedSourceHash) return unavailable('stale');
  return { available: true, sidecar };
}

function unavailable(reason: ReadingArticleTimingUnavailableReason): ReadingArticleTimingResult {
  return { available: false, reason };
}

function validateReadingArticleTimingSidecar(value: unknown): value is ReadingArticleTimingSidecar {
  return (
    isRecord(value) &&
    value.version === 1 &&
    value.provider === 'azure_speech' &&
    isFilledText(value.voice) &&
    isFilledText(value.sourceHash) &&
    Number.isInteger(value.segmentIndex) &&
    Number(value.segmentIndex) >= 0 &&
    Array.isArray(value.words) &&
    value.words.every(isTimingWord) &&
    Array.isArray(value.visemes) &&
    value.visemes.every(isTimingViseme)
  );
}

function isTimingWord(value: unknown): value is ReadingArticleTimingWord {
  return (
    isRecord(value) && isFilledText(value.text) && isDuration(value.offsetMs) && isDuration(value.durationMs)
  );
}

function isTimingViseme(value: unknown): value is ReadingArticleTimingViseme {
  return isRecord(value) && Number.isInteger(value.visemeId) && isDuration(value.offsetMs);
}

function isFilledText(value: unknown): value is string {
  return typeof value === 'string' && value !== '';
}

function isDuration(value: unknown): value is number {
  return Number.isFinite(value) && Number(value) >= 0;
}
