import type { BeginnerPhonicsItem } from '../beginnerVillageRecords';

/** The columns of the reading table. */
export const PHONICS_COLUMNS = [
  { group: 'consonantVowel', title: '辅音+元音', list: 'consonantVowelUnits' },
  { group: 'vowelConsonant', title: '元音+辅音', list: 'vowelConsonantUnits' },
  { group: 'contrast', title: '对比', list: 'contrastUnits' },
  { group: 'example', title: '词例', list: 'exampleWords' },
] as const;

export type PhonicsUnitGroup = (typeof PHONICS_COLUMNS)[number]['group'];

/** A syllable, pair or word of a row. */
export type PhonicsPlaybackUnit = {
  /** Group and place: "contrast:2". */
  field: string;
  group: PhonicsUnitGroup;
  text: string;
  /** Absent: it has no recording. */
  sourceUri?: string;
  /** Names its recording among those of all rows. */
  trackId: string;
};

/** What is played, in this order. A new record each time: pressing the same thing again begins it again. */
export type PhonicsPlaybackPlan = { mode: 'single' | 'sequence'; units: PhonicsPlaybackUnit[] };

/** A row's units in the order in which its lines are read, across the columns. Gaps stay gaps. */
export function buildPhonicsPlaybackUnits(item: BeginnerPhonicsItem): PhonicsPlaybackUnit[] {
  const lineCount = Math.max(...PHONICS_COLUMNS.map(({ list }) => item[list].length));
  return Array.from({ length: lineCount }, (_, index) =>
    PHONICS_COLUMNS.flatMap(({ group, list }): PhonicsPlaybackUnit[] => {
      const text = item[list][index];
      if (!text) return [];
      const field = `${group}:${index}`;
      const sourceUri = item.audio[field] || undefined;
      return [{ field, group, text, sourceUri, trackId: `phonics:${item.id}:${field}` }];
    }),
  ).flat();
}

export type PhonicsPlaybackRequest =
  | { type: 'single'; trackId: string }
  /** Begins with the highlighted unit, if that is one of the row. */
  | { type: 'sequence'; highlightedTrackId?: string };

/** What a press plays of a row; nothing where there is no recording. */
export function createPhonicsPlaybackPlan(
  rowUnits: PhonicsPlaybackUnit[],
  request: PhonicsPlaybackRequest,
): PhonicsPlaybackPlan | undefined {
  const playable = rowUnits.filter(({ sourceUri }) => sourceUri);
  const isSingle = request.type === 'single';
  const wantedTrackId = isSingle ? request.trackId : request.highlightedTrackId;
  const start = playable.findIndex(({ trackId }) => trackId === wantedTrackId);
  if (playable.length === 0 || (isSingle && start < 0)) return undefined;
  return isSingle
    ? { mode: 'single', units: playable.slice(start, start + 1) }
    : { mode: 'sequence', units: playable.slice(Math.max(0, start)) };
}

/** The first row that can be heard. */
export function createPhonicsAutoplayPlan(rows: PhonicsPlaybackUnit[][]): PhonicsPlaybackPlan | undefined {
  for (const units of rows) {
    const plan = createPhonicsPlaybackPlan(units, { type: 'sequence' });
    if (plan) return plan;
  }
}
