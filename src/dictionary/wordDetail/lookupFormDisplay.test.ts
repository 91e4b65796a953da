/*
 * Checks which table rows a looked-up form is traced to and how that is worded, building the
 * display and formatting it in one go.
 */
import type { GrammarStructuredDetail } from '../dictionaryRecords';
import { buildLookupFormDisplay, formatLookupFormDisplay } from './lookupFormDisplay';

test.each([
  { form: 'слова', shown: 'gent/accs变格：слова' },
  { form: 'словом', shown: '词形变格：словом' },
  { form: 'Сло́во', shown: '' },
  { form: undefined, shown: '' },
])('looking up $form says «$shown»', ({ form, shown }) => {
  // A hyphen doesn't split a cell, so "слова́-слова" is one form and "nomn" isn't named for
  // "слова"; the slash in the last row does split, so "accs" is.
  const rows = [
    { label: 'nomn', cells: ['сло́во', 'слова́-слова'] },
    { label: 'gent', cells: ['сло́ва', 'слов'] },
    { label: 'accs', cells: ['', 'слов / слова́'] },
  ];
  const groups = [{ key: 'cases', title: '', table: { columns: ['sing', 'plur'], rows } }];
  // Only the path from sections to table rows is read, so the cast spares the other fields.
  const detail = { sections: [{ key: 'forms', title: '', groups }] } as unknown as GrammarStructuredDetail;
  expect(formatLookupFormDisplay(buildLookupFormDisplay(detail, form, 'слово'))).toBe(shown);
});
