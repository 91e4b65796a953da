/*
 * Checks how the source of a news item reads once pasted brackets, dates and arrows are gone: when
 * a label is added or kept, and when the author takes the place of the site.
 */
import { formatRussianNewsSourceSummary } from './articleHeaderTexts';

test.each([
  { sourceSite: 'Кленовский вестник', shown: 'Источник: Кленовский вестник' },
  {
    sourceSite: '(Источник：Старая Липа сегодня) 14/05/2025, 08:40',
    shown: 'Источник： Старая Липа сегодня',
  },
  { sourceSite: ' 来源:<<Вокруг\u00a0 озера>> 1/6/2025 ', shown: '来源: Вокруг озера' },
  { sourceSite: '> Он-лайн', shown: 'Источник: Жэньминь жибао он-лайн' },
  { sourceSite: '( )', sourceAuthor: '(Илья Синицын)', shown: 'Илья Синицын' },
  { sourceSite: null, shown: '' },
])('$sourceSite is shown as "$shown"', ({ shown, ...article }) => {
  expect(formatRussianNewsSourceSummary(article)).toBe(shown);
});
