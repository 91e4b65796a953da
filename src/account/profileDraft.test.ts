import {
  birthDateToDate,
  createUserProfileDraft,
  formatBirthDate,
  parseUserProfileDraft,
} from './profileDraft';

const now = new Date(2026, 2, 7, 0, 30);
const draft = { displayName: '林晓舟', birthDate: '', gender: '' } as const;

test.each([
  { displayName: '   ', error: '请输入用户名。' },
  { displayName: '舟'.repeat(41), error: '用户名不能超过 40 个字符。' },
  { displayName: ` ${'舟'.repeat(40)} `, error: undefined },
])('the name "$displayName" gives $error', ({ displayName, error }) => {
  const parsed = parseUserProfileDraft({ ...draft, displayName }, now);
  expect(parsed).toEqual(
    error ? { error } : { value: expect.objectContaining({ displayName: displayName.trim() }) },
  );
});

test.each([
  { birthDate: '2024-02-29', accepted: true },
  { birthDate: '2023-02-29', accepted: false },
  { birthDate: '2024-1-05', accepted: false },
  { birthDate: '2024-13-01', accepted: false },
  { birthDate: '2026-03-07', accepted: true, because: 'it is today by the phone’s own calendar' },
  { birthDate: '2026-03-08', accepted: false, because: 'it is tomorrow' },
])('a birth date of $birthDate is accepted: $accepted', ({ birthDate, accepted }) => {
  expect('value' in parseUserProfileDraft({ ...draft, birthDate }, now)).toBe(accepted);
});

test('what is left out is sent as null, also a gender that the application does not know', () => {
  const user = { displayName: ' 小满 ', birthDate: null, gender: 'other' } as never;
  expect(parseUserProfileDraft(createUserProfileDraft(user), now)).toEqual({
    value: { displayName: '小满', birthDate: null, gender: null },
  });
});

test('a day goes into the picker and comes back as the same day', () => {
  expect(formatBirthDate(birthDateToDate('2001-02-03'))).toBe('2001-02-03');
});
