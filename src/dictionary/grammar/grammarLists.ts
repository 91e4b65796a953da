import type { GrammarCategory, GrammarGuidePointEntry, GrammarGuidePointList } from './grammarGuideRecords';

export type GrammarFilter = GrammarCategory | 'favorite';
export type GrammarDisplayMode = 'list' | 'compact';

export type GrammarListRow = { key: string } & (
  { kind: 'point'; point: GrammarGuidePointEntry } | GrammarCompactRowContent
);

/** Two neighbours, or the last point alone. All rows together look like one card. */
export type GrammarCompactRowContent = {
  kind: 'pair';
  points: GrammarGuidePointEntry[];
  isFirst: boolean;
  isLast: boolean;
};

export function buildGrammarListRows(
  points: GrammarGuidePointEntry[],
  displayMode: GrammarDisplayMode,
): GrammarListRow[] {
  if (displayMode === 'list') return points.map((point) => ({ key: point.id, kind: 'point', point }));
  return points.flatMap((point, place) =>
    place % 2
      ? []
      : {
          key: point.id,
          kind: 'pair',
          points: points.slice(place, place + 2),
          isFirst: place === 0,
          isLast: place + 2 >= points.length,
        },
  );
}

/** How large one half of the guide is. */
export function countChapters(list: GrammarGuidePointList | undefined, category: GrammarCategory) {
  const chapters = list?.chapters.filter(({ categoryType }) => categoryType === category) ?? [];
  return {
    chapterCount: chapters.length,
    pointCount: chapters.reduce((sum, { pointCount }) => sum + pointCount, 0),
  };
}
