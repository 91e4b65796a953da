import { createDetailRequests, type DetailView, normalizeDetailTargets } from './detailRequests';
import type { DictionaryDetailTarget } from './dictionaryDetailSheet';

function start() {
  const log: string[] = [];
  let view: DetailView = {};
  const requests = createDetailRequests((next) => (view = next));
  const open = (name: string, ...targets: string[]) =>
    requests.openDictionaryDetail({
      q: name,
      targets: targets.map((q) => ({ q })),
      onOpenDetail: ({ q }) => void log.push(`${name} shows ${q}`),
      onCloseDetail: () => log.push(`${name} is over`),
    });
  return { log, requests, open, getView: () => view };
}

test('a request is over before the next one begins, and told so once', () => {
  const { log, requests, open } = start();
  open('дом');
  open('книга');
  requests.closeDictionaryDetail();
  requests.closeDictionaryDetail();
  expect(log).toEqual(['дом shows дом', 'дом is over', 'книга shows книга', 'книга is over']);
});

test('of several words one is chosen, or none; a new request takes the place of an open choice', () => {
  const { log, requests, open, getView } = start();
  open('первый', 'дом', 'книга');
  requests.closeDictionaryDetail();
  expect(getView().choice?.targets).toHaveLength(2);
  open('второй', 'дом', 'книга');
  requests.closeChoice();
  open('третий', 'дом', 'книга');
  requests.chooseTarget({ q: 'книга' });
  requests.closeChoice();
  expect(getView()).toMatchObject({ entry: { target: { q: 'книга' } }, choice: undefined });
  expect(log).toEqual(['первый is over', 'второй is over', 'третий shows книга']);
});

test('an open entry stays below a choice, and is there again when none is made', () => {
  const { log, requests, open, getView } = start();
  open('дом');
  open('слова', 'мир', 'книга');
  requests.closeChoice();
  expect(getView()).toMatchObject({ entry: { target: { q: 'дом' } }, choice: undefined });
  requests.closeDictionaryDetail();
  expect(log).toEqual(['дом shows дом', 'дом is over', 'слова is over']);
});

test('a single target stands in place of the word asked for', () => {
  const { log, open } = start();
  open('дома', ' дом ', 'Дом', '');
  expect(log).toEqual(['дома shows дом']);
});

test.each<{ targets: DictionaryDetailTarget[]; labels: string[] }>([
  { targets: [{ q: 'Дом' }, { q: ' дом', entryType: 'word' }], labels: ['Дом'] },
  { targets: [{ q: 'дом' }, { q: 'дом', entryType: 'phrase' }], labels: ['дом', 'дом'] },
  {
    targets: [
      { q: 'замок', wordStableKey: '1', label: 'за́мок ' },
      { q: 'замок', wordStableKey: '2', label: ' ' },
    ],
    labels: ['за́мок', 'замок'],
  },
  { targets: [{ q: ' ' }, { q: '', wordStableKey: ' word:1 ' }], labels: ['word:1'] },
])('$targets are offered as $labels', ({ targets, labels }) => {
  expect(normalizeDetailTargets(targets).map(({ label }) => label)).toEqual(labels);
});
