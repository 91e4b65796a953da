import { createDailySentences } from './dailySentences';

test('each day has sentences of its own, and they are found under its date later', () => {
  jest.useFakeTimers();
  const dailySentences = createDailySentences();
  const listAt = (time: string) => {
    jest.setSystemTime(new Date(time));
    return dailySentences.listToday();
  };
  const seen = new Map<string, string>();
  let yesterday: string[] = [];
  for (let day = 1; day <= 30; day += 1) {
    const date = `2027-04-${String(day).padStart(2, '0')}`;
    const today = listAt(`${date}T00:00:01+08:00`).map(({ id }) => id);
    expect(listAt(`${date}T23:59:59+08:00`).map(({ id }) => id)).toEqual(today);
    expect(new Set([...today, ...yesterday]).size).toBe(today.length + yesterday.length);
    const earlier = dailySentences.listEarlier().map(({ sentence, dateKey }) => [dateKey, sentence.id]);
    expect(earlier.slice(0, seen.size)).toEqual([...seen].reverse());
    seen.set(date, today[0]!);
    yesterday = today;
  }
});
