import fs from 'node:fs';
import path from 'node:path';
import { stripRussianStressMarks } from '../../src/contracts';
import { parseContentBlocks, splitHead } from '../contentText';
import { listPartnerTexts } from '../dialogue/talkScripts';
import { findWordsByForm } from '../dictionary/morphology';
import type { DictionaryWord, DictionaryWords } from '../dictionary/words';
import { fold } from './fold';
import { readSamplePictures } from './samplePictures';

type Pair = { russian: string; chinese: string };

const PUNCTUATION: Record<string, string> = {
  '.': '。',
  ',': '，',
  '?': '？',
  '!': '！',
  ':': '：',
  ';': '；',
};

/** What people have translated, by the folded text. */
let known: { ru: Map<string, string>; zh: Map<string, string> } | undefined;

function readKnownTexts() {
  if (known) return known;
  const file = fs.readFileSync(path.join(__dirname, 'content/sentences.txt'), 'utf8');
  const sentences = parseContentBlocks(file)
    .flatMap(({ head, lines }) => [head, ...lines])
    .map((line): Pair => {
      const [russian = '', chinese = ''] = splitHead(line);
      return { russian, chinese };
    });
  const pictures = readSamplePictures().flatMap(({ lines }) => [
    ...lines,
    {
      russian: lines.map(({ russian }) => russian).join('\n'),
      chinese: lines.map(({ chinese }) => chinese).join('\n'),
    },
  ]);
  const pairs = [...listPartnerTexts(), ...sentences, ...pictures].filter(({ russian }) => fold(russian));
  return (known = {
    ru: new Map(pairs.map(({ russian, chinese }) => [fold(russian), chinese])),
    zh: new Map(pairs.map(({ russian, chinese }) => [fold(chinese), russian])),
  });
}

/**
 * Into the other language. Texts that people have translated come out well; of all others each word is looked up in the
 * dictionary, and what that lacks is marked: 〔абракадабра〕.
 */
export async function translate(words: DictionaryWords, text: string, from: 'ru' | 'zh'): Promise<string> {
  const translations = readKnownTexts()[from];
  const whole = translations.get(fold(text));
  if (whole) return whole;

  const sentences = text.match(/[^.!?。！？\n]+[.!?…。！？\n]*/g) ?? [text];
  const translated: string[] = [];
  for (const sentence of sentences) {
    const found = translations.get(fold(sentence));
    const end = /\n+$/.exec(sentence)?.[0] ?? '';
    if (found) translated.push(found + end);
    else translated.push(await (from === 'ru' ? glossRussian : glossChinese)(words, sentence));
  }
  return translated.join(from === 'ru' ? '' : ' ').trim();
}

async function glossRussian(words: DictionaryWords, sentence: string): Promise<string> {
  let gloss = '';
  for (const piece of stripRussianStressMarks(sentence).split(/([а-яё]+(?:-[а-яё]+)*)/i)) {
    gloss += /[а-яё]/i.test(piece)
      ? await glossRussianWord(words, piece)
      : piece.replace(/[.,?!:;]/g, (mark) => PUNCTUATION[mark] ?? mark);
  }
  // Chinese has blanks only between foreign words.
  return gloss.replace(/(?<![\dA-Za-z]) +| +(?![\dA-Za-z])/g, '');
}

async function glossRussianWord(words: DictionaryWords, form: string): Promise<string> {
  const [word] = [...words.findByLemma(form), ...(await findWordsByForm(words, form))];
  // «读；看（书报）»: the first meaning, without what explains it.
  const [meaning] = (word?.meaning ?? '').replace(/（[^）]*）|〈[^〉]*〉/g, '').split(/[；，、…]/);
  return meaning || `〔${form}〕`;
}

/** Russian has no words for them. */
const PARTICLES = [...'的地得了着过吗呢吧啊呀'];

let headwordIndex: Map<string, DictionaryWord> | undefined;

/** Each Chinese headword with the most useful of its Russian words. */
function indexHeadwords(words: DictionaryWords): Map<string, DictionaryWord> {
  if (headwordIndex) return headwordIndex;
  const index = new Map<string, DictionaryWord>();
  for (const word of words.list().toSorted((a, b) => a.rank - b.rank)) {
    for (const headword of word.headwords) if (!index.has(headword)) index.set(headword, word);
  }
  return (headwordIndex = index);
}

async function glossChinese(words: DictionaryWords, sentence: string): Promise<string> {
  const index = indexHeadwords(words);
  const glosses: string[] = [];
  let unknown = '';
  const closeUnknown = () => {
    if (unknown) glosses.push(`〔${unknown}〕`);
    unknown = '';
  };
  let rest = sentence.trim();
  while (rest) {
    const length = [6, 5, 4, 3, 2, 1].find((size) => size <= rest.length && index.has(rest.slice(0, size)));
    // A Chinese character, a foreign word or number, or a mark.
    const [next = ''] = /^(?:\p{Script=Han}|[^\p{Script=Han}\p{P}\s]+|.)/su.exec(rest) ?? [];
    if (length) {
      closeUnknown();
      glosses.push(index.get(rest.slice(0, length))!.lemma);
    } else if (PARTICLES.includes(next)) {
      closeUnknown();
    } else if (/\p{Script=Han}/u.test(next)) {
      unknown += next;
    } else {
      closeUnknown();
      if (next.trim()) glosses.push(next);
    }
    rest = rest.slice(length ?? next.length);
  }
  closeUnknown();
  return writeRussian(glosses);
}

function writeRussian(words: string[]): string {
  const marks = Object.fromEntries(
    Object.entries(PUNCTUATION).map(([russian, chinese]) => [chinese, russian]),
  );
  const text = words
    .map((word) => marks[word] ?? word)
    .join(' ')
    .replace(/ (?=[.,?!:;])/g, '');
  return text.charAt(0).toUpperCase() + text.slice(1);
}
