import fs from 'node:fs';
import path from 'node:path';
import { extractReadingArticlePlainText, stripRussianStressMarks } from '../../src/contracts';
import { readFolderBlocks, splitHead } from '../../learning-server/contentText';
import { listPartnerTexts } from '../../learning-server/dialogue/talkScripts';
import { readContentBlocks } from '../../learning-server/dictionary/content';
import {
  findWordsByForm,
  isPersonalName,
  listWrittenForms,
} from '../../learning-server/dictionary/morphology';
import { listWords, readSentences } from '../../learning-server/dictionary/sentences';
import type { DictionaryWords } from '../../learning-server/dictionary/words';
import { readGuide } from '../../learning-server/grammar/guide';
import { readEpisodes } from '../../learning-server/podcasts/episodes';
import { parseArticleText } from '../../learning-server/reading/articleText';

const SERVER = path.join(__dirname, '../../learning-server');

/** A cat, a village, a song, Chinese in Russian letters, parts of words, humming and a sneeze. */
const NO_WORDS = 'рыжик сосновка калинка нихао мэйши ру полкласса ла-ла-ла апчхи'.split(' ');

/** Only one phrase stresses them so: «по душа́м», though «ду́шам». */
const STRESSED_IN_PHRASE = ['душа́м'];

/** Words of our own texts that the dictionary lacks: who taps one of them learns nothing. */
export async function findUnknownWords(words: DictionaryWords): Promise<string[]> {
  // They are made when somebody opens them.
  const generated = readContentBlocks('generated').map(({ head }) =>
    stripRussianStressMarks(head.split(' ')[0]!),
  );
  const faults: string[] = [];
  const texts = readTexts();
  const names = listNames(Object.values(texts).flat());
  for (const [place, ownTexts] of Object.entries(texts)) {
    for (const word of listPlainWords(ownTexts, names)) {
      if (words.findByLemma(word).length || (await findWordsByForm(words, word)).length) continue;
      if ([...generated, ...NO_WORDS].includes(word) || (await isPersonalName(word))) continue;
      faults.push(`${place}: ${word}: no such word in the table`);
    }
  }
  return [...faults, ...(await findHiddenWords(words, Object.values(texts).flat()))];
}

/** Stressed like no word of the dictionary, though one is written so: «мо́лча» beside «молча́ть». */
async function findHiddenWords(words: DictionaryWords, texts: string[]): Promise<string[]> {
  const faults: string[] = [];
  const stressed = new Set(
    texts.flatMap(listWords).filter((form) => /\u0301/.test(form) && !STRESSED_IN_PHRASE.includes(form)),
  );
  for (const form of stressed) {
    const plain = stripRussianStressMarks(form);
    const hasOneVowel = plain.replace(/[^аеёиоуыэюя]/g, '').length === 1;
    const alike = [...words.findByLemma(plain), ...(await findWordsByForm(words, plain))];
    const written = await Promise.all(alike.map(listWrittenForms));
    const isHidden = written.some((forms) => forms.has(plain)) && !written.some((forms) => forms.has(form));
    if (isHidden && !hasOneVowel && !(await isPersonalName(plain))) {
      faults.push(`${form}: no word of the table is stressed so`);
    }
  }
  return faults;
}

/** By what learners call them, all texts whose words can be tapped. */
function readTexts(): Record<string, string[]> {
  return {
    articles: readArticles('articles'),
    news: readArticles('news'),
    podcasts: readEpisodes(path.join(SERVER, 'podcasts/content')).flatMap(({ title, lines }) => [
      title,
      ...lines.map(({ russian }) => russian),
    ]),
    'daily sentences': readFolderBlocks(path.join(SERVER, 'dailySentences/content')).map(
      ({ head }) => splitHead(head)[0]!,
    ),
    'grammar lessons': readGuide().flatMap(({ examples }) => examples.map(({ russianText }) => russianText)),
    conversations: listPartnerTexts().map(({ russian }) => russian),
    examples: readSentences().map(({ russian }) => russian),
    phrases: readContentBlocks('phrases').map(({ head }) => head),
  };
}

function readArticles(name: string): string[] {
  const folder = path.join(SERVER, 'reading/content', name);
  const files = fs.readdirSync(folder).filter((file) => file.endsWith('.txt'));
  return files.flatMap((file) => {
    const { title, contentJson } = parseArticleText(fs.readFileSync(path.join(folder, file), 'utf8'));
    return [title, extractReadingArticlePlainText(contentJson)];
  });
}

/** Words with a capital within a sentence. */
function listNames(texts: string[]): Set<string> {
  const found = texts.flatMap(
    (text) => stripRussianStressMarks(text).match(/(?<=[а-яёА-ЯЁ][,;:]? [«„(]?)[А-ЯЁ][а-яёА-ЯЁ-]*/g) ?? [],
  );
  return new Set(found);
}

/** Each word once, but for names and single letters. */
function listPlainWords(texts: string[], names: Set<string>): Set<string> {
  const found = stripRussianStressMarks(texts.join('\n')).match(/[а-яё]+(?:-[а-яё]+)*/gi) ?? [];
  const plain = found.filter((word) => !names.has(word) && (word.length > 1 || /[аивкосуя]/i.test(word)));
  return new Set(plain.map((word) => word.toLowerCase()));
}
