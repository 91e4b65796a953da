import type { AuthUser, ProfilePatch } from '@/session/authRecords';
import { formatCalendarDay } from '@/ui/formatCalendarDay';

export const DISPLAY_NAME_LIMIT = 40;

/** What the learner is editing. An empty text is a field left out. */
export type UserProfileDraft = Record<keyof ProfilePatch, string> & {
  /** As in 2001-02-28. */
  birthDate: string;
  gender: '' | 'male' | 'female';
};

export const PROFILE_GENDER_OPTIONS: { label: string; value: UserProfileDraft['gender'] }[] = [
  { label: '不填写', value: '' },
  { label: '男', value: 'male' },
  { label: '女', value: 'female' },
];

export function createUserProfileDraft({ displayName, birthDate, gender }: AuthUser): UserProfileDraft {
  return {
    displayName: displayName ?? '',
    birthDate: birthDate ?? '',
    gender: PROFILE_GENDER_OPTIONS.find(({ value }) => value === gender)?.value ?? '',
  };
}

/** The update to send, or what the learner has to correct first. */
export function parseUserProfileDraft(
  draft: UserProfileDraft,
  now = new Date(),
): { value: ProfilePatch } | { error: string } {
  const displayName = draft.displayName.trim();
  if (!displayName) return { error: '请输入用户名。' };
  if (displayName.length > DISPLAY_NAME_LIMIT) {
    return { error: `用户名不能超过 ${DISPLAY_NAME_LIMIT} 个字符。` };
  }
  const birthDate = draft.birthDate.trim();
  // Days written this way follow one another as texts do.
  if (birthDate && !(isCalendarDay(birthDate) && birthDate <= formatBirthDate(now))) {
    return { error: '请选择有效且不晚于今天的出生日期。' };
  }
  return { value: { displayName, birthDate: birthDate || null, gender: draft.gender || null } };
}

export function formatBirthDate(day: Date): string {
  return formatCalendarDay(day, '-');
}

/** The day at noon, local time; today for an empty text. */
export function birthDateToDate(birthDate: string): Date {
  if (!birthDate) return new Date();
  const [year = NaN, month = NaN, day = NaN] = birthDate.split('-').map(Number);
  return new Date(year, month - 1, day, 12);
}

function isCalendarDay(text: string): boolean {
  if (!/^\d{4}-\d{2}-\d{2}$/.test(text)) return false;
  // A day that its month doesn't have is no date, or becomes one of the next month.
  const day = new Date(`${text}T00:00:00.000Z`);
  return !Number.isNaN(day.getTime()) && day.toISOString().startsWith(text);
}
