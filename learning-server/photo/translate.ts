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

/** What people have translated. */
export function readTranslatedTexts(): Pair[] {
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
  return [...listPartnerTexts(), ...sentences, ...pictures].filter(({ russian }) => fold(russian));
}

/** The same, by the folded text. */
let known: { ru: Map<string, string>; zh: Map<string, string> } | undefined;

function readKnownTexts() {
  if (known) return known;
  const pairs = readTranslatedTexts();
  return (known = {
    ru: new Map(pairs.map(({ russian, chinese }) => [fold(russian), chinese])),
    zh: new Map(pairs.map(({ russian, chinese }) => [fold(chinese), russian])),
  });
}

/** Stands before whatever nobody has translated. */
const GLOSS_NOTICE = '（没有现成译文，以下是逐词对照）\n';

/**
 * Into the other language, as far as people have translated the text or its sentences. Of all others each word is shown
 * with what the dictionary says of it, under a notice: joined, those words would pass for a translation.
 */
export async function translate(words: DictionaryWords, text: string, from: 'ru' | 'zh'): Promise<string> {
  const translations = readKnownTexts()[from];
  const whole = translations.get(fold(text)) ?? findEntry(words, text, from);
  if (whole) return whole;

  let translated = '';
  let isGlossing = false;
  for (const [sentence] of text.matchAll(/[^.!?…。！？\n]*[.!?…。！？\n]*/g)) {
    // Numbers and signs are the same in both.
    const found = /\p{L}/u.test(sentence) ? translations.get(fold(sentence)) : sentence.trim();
    if (found === '') continue;
    const isUnknown = found === undefined;
    if (isUnknown !== isGlossing) translated = `${translated.trimEnd()}\n${isUnknown ? GLOSS_NOTICE : ''}`;
    isGlossing = isUnknown;
    translated += found ?? (await (from === 'ru' ? glossRussian : glossChinese)(words, sentence.trim()));
    translated += /\n+$/.exec(sentence)?.[0] ?? (from === 'ru' && !isUnknown ? '' : ' ');
  }
  return translated.trim();
}

/** What the dictionary says of a single word. */
function findEntry(words: DictionaryWords, text: string, from: 'ru' | 'zh'): string | undefined {
  const word = text.replace(/^[\p{P}\s]+|[\p{P}\s]+$/gu, '');
  if (from === 'zh') return indexHeadwords(words).get(word)?.lemma;
  return words
    .findByLemma(word)
    .map(({ meaning }) => meaning)
    .join('；');
}

/** «Кот（猫） спит（睡）.» What the dictionary lacks stands alone. */
async function glossRussian(words: DictionaryWords, sentence: string): Promise<string> {
  let gloss = '';
  for (const piece of stripRussianStressMarks(sentence).split(/([а-яё]+(?:-[а-яё]+)*)/i)) {
    const meaning = /[а-яё]/i.test(piece) && (await findMeaning(words, piece));
    gloss += meaning ? `${piece}（${meaning}）` : piece;
  }
  return gloss;
}

async function findMeaning(words: DictionaryWords, form: string): Promise<string | undefined> {
  const [word] = [...words.findByLemma(form), ...(await findWordsByForm(words, form))];
  // «读；看（书报）»: the first meaning, without what explains it.
  return word?.meaning.replace(/（[^）]*）|〈[^〉]*〉/g, '').split(/[；，、…]/)[0];
}

/** Russian has no words for them: particles, and what stands between a number and a thing. */
const WITHOUT_RUSSIAN =
  /[的地得了着过吗呢吧啊呀]|(?<=[这那哪几每一二两三四五六七八九十\d])[个部本张件条只位辆座杯块]/uy;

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

/** «猫（кот） 睡觉（спать）。» */
async function glossChinese(words: DictionaryWords, sentence: string): Promise<string> {
  const index = indexHeadwords(words);
  let gloss = '';
  for (let place = 0; place < sentence.length;) {
    WITHOUT_RUSSIAN.lastIndex = place;
    const isSilent = WITHOUT_RUSSIAN.test(sentence);
    const headwords = [6, 5, 4, 3, 2, 1].map((length) => sentence.slice(place, place + length));
    const headword = isSilent ? undefined : headwords.find((each) => index.has(each));
    const part = headword ?? sentence.charAt(place);
    gloss += headword ? `${headword}（${index.get(headword)!.lemma}） ` : part;
    place += part.length;
  }
  return gloss.replace(/ (?=\p{P})/gu, '').trim();
}
