import fs from 'node:fs';
import path from 'node:path';
import { phraseStableKeyV2, stripRussianStressMarks } from '../../src/contracts';
import type { VocabBookTag, WordbookFavoriteItem } from '../../src/vocab/vocabRecords';
import { parseContentBlocks, splitHead } from '../contentText';
import { findSenses, readUsualExamples, readWordKey } from '../dictionary/articles';
import { parseSenses, readContentBlocks, type ExamplePair } from '../dictionary/content';
import { createDictionaryPhrases } from '../dictionary/phrases';
import { createDictionaryWords } from '../dictionary/words';

/** `content/README.md` explains the files. */
const CONTENT_FOLDER = path.join(__dirname, 'content');

export type LibraryItem = {
  id: string;
  book: LibraryBook;
  /** Counted from 0. */
  place: number;
  section: string;
  /** With stress marks, for speech. */
  stress: string;
  text: string;
  partOfSpeech: string;
  meaning: string;
  /** Other words that a learner may take for the same, though their meanings read differently. */
  nearSynonyms: string[];
  example?: ExamplePair;
  /** In the dictionary; none for the few entries that it lacks. */
  stableKey: string | null;
  /** Where it comes from, if not from a wordbook. */
  beginnerVillage?: WordbookFavoriteItem['beginnerVillage'];
};

export type LibraryBook = {
  id: string;
  slug: string;
  title: string;
  type: string;
  level: string;
  description: string;
  tags: VocabBookTag[];
  items: LibraryItem[];
};

export type Library = { books: LibraryBook[]; tags: VocabBookTag[]; itemsById: Map<string, LibraryItem> };

let library: Library | undefined;

/** All wordbooks, in the order of the catalogue. Read when the first one is asked for. */
export function readLibrary(): Library {
  return (library ??= loadLibrary());
}

function loadLibrary(): Library {
  const tags = readRows('tags.txt').map(([id = '', name = '']) => ({ id, name }));
  const describeEntry = createEntryReader();
  const folder = path.join(CONTENT_FOLDER, 'books');

  const books = fs
    .readdirSync(folder)
    .sort()
    .map((fileName, place): LibraryBook => {
      const [head, ...sections] = parseContentBlocks(fs.readFileSync(path.join(folder, fileName), 'utf8'));
      const fields = Object.fromEntries(
        [head!.head, ...head!.lines].map((line) => line.split(/:\s*(.*)/).slice(0, 2)),
      );
      const slug = fileName.replace(/^\d+-|\.txt$/g, '');
      const tagNames: string[] = fields.tags.split(', ');
      const book: LibraryBook = {
        // Routes that name no wordbook mean this one.
        id: place === 0 ? 'starter' : slug,
        slug,
        title: fields.title,
        type: fields.type,
        level: fields.level,
        description: fields.description,
        tags: tags.filter(({ name }) => tagNames.includes(name)),
        items: [],
      };
      for (const { head: section, lines } of sections) {
        for (const line of lines) {
          const itemPlace = book.items.length;
          book.items.push({
            id: `${slug}-${itemPlace + 1}`,
            book,
            place: itemPlace,
            section,
            ...describeEntry(line),
          });
        }
      }
      return book;
    });
  const itemsById = new Map(books.flatMap(({ items }) => items).map((item) => [item.id, item]));
  return { books, tags, itemsById };
}

/** Fills a line in with what the dictionary says of its word or phrase. */
function createEntryReader() {
  const words = createDictionaryWords();
  const phrases = createDictionaryPhrases();
  const nearSynonyms = readRows('near-synonyms.txt').map(([line = '']) => line.split(', '));
  const generatedSenses = new Map(
    readContentBlocks('generated').map(({ head, lines }) => [splitHead(head)[0], parseSenses(lines)]),
  );

  return (line: string) => {
    const [stress = '', partOfSpeech = '', ownMeaning, russian, chinese = ''] = splitHead(line);
    const text = stripRussianStressMarks(stress);
    const word = partOfSpeech === 'phrase' ? undefined : words.findByKey(readWordKey(line));
    const phrase = partOfSpeech === 'phrase' ? phrases.findByKey(phraseStableKeyV2(text)) : undefined;
    const senses = word ? findSenses(word) : (phrase?.senses ?? generatedSenses.get(stress) ?? []);
    return {
      stress,
      text,
      partOfSpeech,
      // Phrases come with the case that they take: «(с кем 五格) 找到共同语言».
      meaning: (ownMeaning || word?.meaning || senses[0]?.meaning || '').replace(/^\((.*?)\) /, '（$1）'),
      nearSynonyms: nearSynonyms.filter((group) => group.includes(text)).flat(),
      example: russian
        ? { russian, chinese }
        : (readUsualExamples().get(word?.key ?? '') ?? senses.flatMap(({ examples }) => examples)[0]),
      stableKey: word?.key ?? phrase?.key ?? null,
    };
  };
}

function readRows(fileName: string): string[][] {
  const text = fs.readFileSync(path.join(CONTENT_FOLDER, fileName), 'utf8').normalize('NFC');
  return text
    .split('\n')
    .filter((line) => line && !line.startsWith('#'))
    .map(splitHead);
}
