import { removeRussianAccents, toOneLine } from '@/contracts';
import {
  findCurrentStudyItemIndex,
  findInitialStudyItemIndex,
  findNextUnlearnedStudyItemIndex,
} from '../../studyItems';
import type { VocabStudyItem } from '../../vocabRecords';
import { type FlashcardStudyState, getFlashcardStudyState } from '../flashcard/flashcardPlace';

/** The answer is typed, or put together from shuffled letters. */
export const DICTATION_ANSWER_MODES = [
  { label: '听音拼写', value: 'spelling' },
  { label: '选项模式', value: 'options' },
] as const;
export type DictationAnswerMode = (typeof DICTATION_ANSWER_MODES)[number]['value'];

export type DictationLetterTile = {
  /** The same however the tiles are shuffled. */
  id: string;
  /** Where the letter stands in the answer, counted from 0. */
  sourceIndex: number;
  text: string;
};

/** Without stress marks and capitals. «ё» and «й» stay letters of their own. */
export function normalizeDictationAnswer(text: string): string {
  return toOneLine(removeRussianAccents(text)).toLowerCase();
}

/** What is heard and can be typed: phrases without their blanks, dashes and commas, «-то» without its hyphen. */
function splitLetters(text: string): string[] {
  const words = normalizeDictationAnswer(text).replace(/(^| )-/g, '');
  return [...words.replace(/[^\p{L}\p{M}\p{N}-]/gu, '')];
}

type SpeltItem = Pick<VocabStudyItem, 'detailQuery' | 'displayWord'>;

/** The letters of the right answer. */
export function buildDictationLetterTiles({ detailQuery, displayWord }: SpeltItem): DictationLetterTile[] {
  return splitLetters(detailQuery || displayWord).map((text, sourceIndex) => ({
    id: `${sourceIndex}-${text}`,
    sourceIndex,
    text,
  }));
}

/** In one row, more letters would be too small to read. */
const MAX_ROW_LETTERS = 12;

/** How many letters stand in each row of an answer. Only phrases have several rows, which end with their words. */
export function getDictationRowLengths({ detailQuery, displayWord }: SpeltItem): number[] {
  const rows = [0];
  for (const word of (detailQuery || displayWord).split(/\s/)) {
    const { length } = splitLetters(word);
    const row = rows.at(-1)!;
    if (row > 0 && row + length > MAX_ROW_LETTERS) rows.push(length);
    else rows[rows.length - 1] = row + length;
  }
  return rows;
}

export type DictationLetterSegment = {
  expected: string;
  actual: string | null;
  status: 'correct' | 'incorrect' | 'missing';
};

export type DictationAnswerComparison = {
  correct: boolean;
  /** One for each letter of the right answer. */
  segments: DictationLetterSegment[];
  /** What the learner has written beyond them. */
  extraInput: string[];
};

export function compareDictationAnswer(answer: string, expected: string): DictationAnswerComparison {
  const input = normalizeDictationAnswer(answer);
  const normalizedExpected = normalizeDictationAnswer(expected);
  const inputLetters = [...input];
  const expectedLetters = [...normalizedExpected];
  return {
    correct: input !== '' && input === normalizedExpected,
    segments: expectedLetters.map((letter, place) => {
      const actual = inputLetters[place] ?? null;
      const status = actual === null ? 'missing' : actual === letter ? 'correct' : 'incorrect';
      return { expected: letter, actual, status };
    }),
    extraInput: inputLetters.slice(expectedLetters.length),
  };
}

/** What is taken of a typed text: its letters up to the first wrong one, whose place is told. */
export function constrainDictationInput(
  rawText: string,
  expected: string,
): { value: string; rejectedIndex: number | null } {
  const letters = splitLetters(rawText);
  const expectedLetters = splitLetters(expected);
  const wrongIndex = letters.findIndex((letter, place) => letter !== expectedLetters[place]);
  if (wrongIndex < 0) return { value: letters.join(''), rejectedIndex: null };
  // Too many letters count as a wrong last one.
  const rejectedIndex = Math.min(wrongIndex, Math.max(0, expectedLetters.length - 1));
  return { value: letters.slice(0, rejectedIndex).join(''), rejectedIndex };
}

/** In the order in which they were picked. */
export function getDictationLetterSelectionText(tiles: DictationLetterTile[], selectedIds: string[]): string {
  return selectedIds.map((id) => tiles.find((tile) => tile.id === id)?.text ?? '').join('');
}

export function shuffleDictationLetterTiles(
  tiles: DictationLetterTile[],
  random: () => number = Math.random,
): DictationLetterTile[] {
  const shuffled = [...tiles];
  for (let last = shuffled.length - 1; last > 0; last -= 1) {
    const drawn = Math.floor(random() * (last + 1));
    [shuffled[last], shuffled[drawn]] = [shuffled[drawn]!, shuffled[last]!];
  }
  return shuffled;
}

export type DictationAnswerSlotLayout = {
  /** Between the slots. */
  gap: number;
  width: number;
  height: number;
  paddingHorizontal: number;
  borderRadius: number;
  fontSize: number;
  lineHeight: number;
};

export const DEFAULT_DICTATION_ANSWER_SLOT_LAYOUT: DictationAnswerSlotLayout = {
  gap: 8,
  width: 40,
  height: 48,
  paddingHorizontal: 8,
  borderRadius: 12,
  fontSize: 22,
  lineHeight: 28,
};

/** Slots that fit into one row. The default stands for a row that has not been measured yet. */
export function getDictationAnswerSlotLayout(
  slotCount: number,
  availableWidth: number,
): DictationAnswerSlotLayout {
  if (!Number.isFinite(availableWidth) || availableWidth <= 0) return DEFAULT_DICTATION_ANSWER_SLOT_LAYOUT;

  const largest = DEFAULT_DICTATION_ANSWER_SLOT_LAYOUT;
  const count = Math.max(1, Math.floor(slotCount));
  const maxGap = count <= 6 ? largest.gap : count <= 10 ? 6 : count <= 14 ? 4 : 2;
  const gap = floorToTenth(Math.min(maxGap, availableWidth / (count * 4)));
  const width = floorToTenth(Math.min(largest.width, (availableWidth - gap * (count - 1)) / count));
  const minFontSize = count <= 20 ? 9 : 5;
  const fontSize = roundToTenth(Math.min(largest.fontSize, Math.max(minFontSize, width * 0.55)));
  return {
    gap,
    width,
    height: roundToTenth(Math.min(largest.height, Math.max(8, width * 1.2))),
    paddingHorizontal:
      width >= largest.width ? largest.paddingHorizontal : roundToTenth(Math.max(0, (width - fontSize) / 4)),
    borderRadius: roundToTenth(Math.min(largest.borderRadius, Math.max(1, width * 0.3))),
    fontSize,
    lineHeight: Math.ceil(fontSize * 1.25),
  };
}

// A product such as 1.005 * 10 may come out a little too small.
const floorToTenth = (value: number) => Math.floor((value + Number.EPSILON) * 10) / 10;
const roundToTenth = (value: number) => Math.round((value + Number.EPSILON) * 10) / 10;

/** Who has learned a whole lesson goes through it once more. */
export function prepareDictationSessionWords(words: VocabStudyItem[]): VocabStudyItem[] {
  return words.every(isLearned) ? words.map((word) => ({ ...word, learned: false })) : words;
}

export const findInitialDictationIndex = (words: VocabStudyItem[]) =>
  findInitialStudyItemIndex(words, isLearned);

/** The next word to learn; one past the end when none follows. */
export const findNextDictationIndex = (words: VocabStudyItem[], index: number) =>
  findNextUnlearnedStudyItemIndex(words, index, isLearned);

/** A word that the learner has picked stays, learned or not. */
export function getDictationStudyState(
  words: VocabStudyItem[],
  index: number,
  isPicked = false,
): FlashcardStudyState {
  const isFixed = isPicked || index >= words.length;
  return getFlashcardStudyState(words, isFixed ? index : findCurrentStudyItemIndex(words, index, isLearned));
}

function isLearned({ learned }: VocabStudyItem): boolean {
  return learned;
}
