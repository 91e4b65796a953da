import { colors } from '@/ui/designTokens';
import { NIGHT_READING_TEXT_COLOR } from './readingDisplayPreferences';

type ReadingTint = {
  /** Of the text that is being spoken. */
  accent: string;
  /** Behind the spoken word. */
  spokenWord: string;
  quotation: string;
};

const DAY: ReadingTint = {
  accent: colors.greenQuiet,
  spokenWord: 'rgba(0,117,74,0.22)',
  quotation: colors.greenMist,
};

/** On dark paper, the usual green could hardly be read. */
const NIGHT: ReadingTint = {
  accent: '#8fd4b4',
  spokenWord: 'rgba(143,212,180,0.22)',
  quotation: 'rgba(255,255,255,0.08)',
};

export function getReadingTint(textColor: string): ReadingTint {
  return textColor === NIGHT_READING_TEXT_COLOR ? NIGHT : DAY;
}
