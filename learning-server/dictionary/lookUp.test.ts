import { createDictionary } from './dictionary';
import { findLexeme } from './morphology';
import { searchDictionary } from './search';
import { lookUpDetail } from './wordDetail';

const dictionary = createDictionary();

// Tests of the application trust what the server makes of a form.
test.each([
  { typed: 'домом', found: ['дом'], because: 'it is inflected' },
  { typed: 'людей', found: ['лю́ди', 'челове́к'], because: 'both stand in the dictionary' },
  { typed: 'второго', found: ['второ́й'], because: 'an ordinal is no form of два' },
  { typed: 'столовой', found: ['столо́вая'], because: 'some nouns are declined like adjectives' },
  { typed: 'москвы', found: ['Москва́'], because: 'nobody types capitals' },
  { typed: 'мой', found: ['мой'], because: 'a word is itself before it is the imperative of мыть' },
  { typed: 'замок', found: ['за́мок', 'замо́к'], because: 'two words are written so' },
  { typed: 'за́мок', found: ['за́мок'], because: 'the stress says which' },
  { typed: 'берёт', found: ['брать'], because: 'who writes ё means no beret' },
  { typed: 'рисунки', found: ['рису́нок', 'рис'], because: 'the tables make a little rice of it too' },
  { typed: 'пошли', found: ['пойти́'], because: 'texts hardly ever mean посла́ть' },
  { typed: 'еду', found: ['е́хать'], because: 'texts travel more than they eat' },
  { typed: 'Лена', found: [], because: 'a name is no form of лён' },
])('the detail of $typed is that of $found: $because', async ({ typed, found }) => {
  const { details } = await lookUpDetail(dictionary, { query: typed });
  expect(details?.map((detail) => detail.stress)).toEqual(found);
});

test.each([
  { lemma: 'замо́к', forms: 'замка́ замки́ замка́ми' },
  { lemma: 'за́мок', forms: 'за́мка за́мки за́мками' },
  { lemma: 'рука́', forms: 'ру́ку руки́ ру́ки рука́м' },
  { lemma: 'окно́', forms: 'окна́ о́кна о́кон' },
  { lemma: 'писа́ть', forms: 'пишу́ пи́шешь писа́ла пиши́те' },
  { lemma: 'поня́ть', forms: 'пойму́ по́нял поняла́ по́няли' },
  { lemma: 'чита́ть', forms: 'чита́ете чита́йте чита́ющий' },
  { lemma: 'но́вый', forms: 'но́вого нова́ новы́ нове́е' },
  { lemma: 'ма́сло', forms: 'масла́ ма́сел' },
  { lemma: 'лён', forms: 'льна льну' },
  { lemma: 'прие́хать', forms: 'приезжа́й приезжа́йте' },
])('$lemma is stressed $forms', async ({ lemma, forms }) => {
  const [word] = dictionary.words.findByLemma(lemma);
  const lexeme = word && (await findLexeme(word));
  expect(lexeme?.forms.map((form) => form.text)).toEqual(expect.arrayContaining(forms.split(' ')));
});

test.each([
  { lemma: 'вино́', phrases: ['бутылка вина'], because: '«вина́» is wine rather than guilt' },
  { lemma: 'вина́', phrases: [], because: '«вина́» is wine rather than guilt' },
  { lemma: 'сто́ить', phrases: ['сколько это стоит', 'не стоит благодарности'], because: 'of its stress' },
  { lemma: 'ве́ко', phrases: [], because: '«век» is hardly ever an eyelid' },
])('$lemma has the phrases $phrases: $because', async ({ lemma, phrases }) => {
  const { details } = await lookUpDetail(dictionary, { query: lemma });
  expect(details?.[0]?.relatedPhrases?.map(({ text }) => text)).toEqual(phrases);
});

test.each([
  { lemma: 'ле́то', stranger: /лет/, because: 'years are no summers' },
  { lemma: 'вина́', stranger: /буты́лк/, because: 'wine is no guilt' },
  { lemma: 'про́шлое', stranger: /в про́шлом году́/i, because: 'last year is not the past' },
])('no sentence of another word stands under $lemma: $because', async ({ lemma, stranger }) => {
  const { details } = await lookUpDetail(dictionary, { query: lemma });
  const examples = details?.[0]?.translations?.[0]?.examples.map(({ source }) => source) ?? [];
  expect(examples.filter((example) => stranger.test(example ?? ''))).toEqual([]);
});

test('the future of an imperfective verb is made with its infinitive', async () => {
  // The tables list the perfective «обеща́ть» first.
  const { details } = await lookUpDetail(dictionary, { query: 'обещать' });
  expect(details?.[0]?.sections[0]?.groups[0]?.note).toBe('将来时：бу́ду, бу́дешь… + обеща́ть');
});

test('a verb without persons has its present and its future', async () => {
  const { details } = await lookUpDetail(dictionary, { query: 'хотеться' });
  expect(details?.[0]?.sections[0]?.groups[0]).toMatchObject({
    table: { rows: [{ label: '第三人称', cells: ['хо́чется'] }] },
    note: '将来时：бу́дет + хоте́ться',
  });
});

test.each([
  { lemma: 'каменный', kind: undefined },
  { lemma: 'новый', kind: '性质形容词' },
  { lemma: 'розовый', kind: '性质形容词' },
])('$lemma is called $kind', async ({ lemma, kind }) => {
  const { details } = await lookUpDetail(dictionary, { query: lemma });
  expect(details?.[0]?.attributes?.类别).toBe(kind);
});

test('a slip of the finger finds the nearest words only', async () => {
  const { matches } = await searchDictionary(dictionary, 'Карова', 'word');
  expect(matches).toMatchObject([
    { matchedText: 'корова', correctedFrom: 'Карова', matchedBy: 'fuzzyLemma' },
  ]);
});
