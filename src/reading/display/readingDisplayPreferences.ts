import { isRecord } from '@/contracts';
import { colors, fontFamilies } from '@/ui/designTokens';
import { clampReadingTextSize, DEFAULT_READING_TEXT_SIZE } from './readingTextSize';

/** A detail page begins without translations, at each visit. */
export const DEFAULT_READING_SHOW_TRANSLATIONS = false;

export type ReadingFontOption = {
  key: string;
  label: string;
  /** Absent for the font of the system. */
  family?: string;
  group: string;
};

export const READING_FONT_OPTIONS: ReadingFontOption[] = [
  { key: 'system', label: '系统默认', group: '默认' },
  { key: 'georgia', label: 'Georgia', family: 'Georgia', group: '印刷体' },
  { key: 'times', label: 'Times New Roman', family: 'Times New Roman', group: '印刷体' },
  {
    key: 'russian-handwriting',
    label: '俄语手写体',
    family: fontFamilies.russianHandwriting,
    group: '手写体',
  },
  { key: 'arial', label: 'Arial', family: 'Arial', group: '无衬线' },
];

export type ReadingReaderThemeOption = {
  key: string;
  label: string;
  backgroundColor: string;
  textColor: string;
};

/** What is written on dark paper. */
export const NIGHT_READING_TEXT_COLOR = '#f4ead7';

/** Each one's text colour is also among those offered alone. */
export const READING_READER_THEME_OPTIONS: ReadingReaderThemeOption[] = [
  { key: 'paper', label: '白纸', backgroundColor: '#ffffff', textColor: colors.espresso },
  { key: 'podcast', label: '播客原色', backgroundColor: colors.cream, textColor: colors.espresso },
  { key: 'sepia', label: '暖米', backgroundColor: '#f7ecd8', textColor: colors.espresso },
  { key: 'mint', label: '护眼绿', backgroundColor: '#edf7f2', textColor: '#203b33' },
  { key: 'gray', label: '柔灰', backgroundColor: '#f4f2ee', textColor: '#34312c' },
  { key: 'night', label: '夜读', backgroundColor: '#21342f', textColor: NIGHT_READING_TEXT_COLOR },
];

export const DEFAULT_READING_READER_THEME =
  READING_READER_THEME_OPTIONS.find(({ key }) => key === 'podcast') ?? READING_READER_THEME_OPTIONS[0]!;

export type ReadingTextColorOption = { key: string; label: string; value: string };

export const READING_TEXT_COLOR_OPTIONS: ReadingTextColorOption[] = [
  { key: 'espresso', label: '深墨', value: colors.espresso },
  { key: 'brown', label: '棕墨', value: '#3f3024' },
  { key: 'green', label: '墨绿', value: '#203b33' },
  { key: 'charcoal', label: '炭灰', value: '#34312c' },
  { key: 'cream', label: '米白', value: NIGHT_READING_TEXT_COLOR },
];

/**
 * How the learner likes to read, on this device. `useSpokenSegmentInView` and `SubtitlePanel` name those that move the
 * text.
 */
export type ReadingDisplayPreferences = {
  backgroundColor: string;
  /** Absent for the font of the system. */
  fontFamily?: string;
  textColor: string;
  textSize: number;
};

export const DEFAULT_READING_DISPLAY_PREFERENCES: ReadingDisplayPreferences = {
  backgroundColor: DEFAULT_READING_READER_THEME.backgroundColor,
  fontFamily: undefined,
  textColor: DEFAULT_READING_READER_THEME.textColor,
  textSize: DEFAULT_READING_TEXT_SIZE,
};

/** Keeps of a record what is still offered, and takes the defaults for the rest. */
export function normalizeReadingDisplayPreferences(value: unknown): ReadingDisplayPreferences {
  const { backgroundColor, fontFamily, textColor, textSize } = isRecord(value) ? value : {};
  const defaults = DEFAULT_READING_DISPLAY_PREFERENCES;
  const theme = READING_READER_THEME_OPTIONS.find((option) => option.backgroundColor === backgroundColor);
  return {
    backgroundColor: theme?.backgroundColor ?? defaults.backgroundColor,
    fontFamily: READING_FONT_OPTIONS.find(({ family }) => family === fontFamily)?.family,
    textColor:
      READING_TEXT_COLOR_OPTIONS.find((option) => option.value === textColor)?.value ?? defaults.textColor,
    textSize: Number.isFinite(textSize) ? clampReadingTextSize(Number(textSize)) : defaults.textSize,
  };
}
