import { measureEditDistance } from '@/contracts';
import type { DictionaryDatabase } from '@/platform/storage/dictionaryDatabase.types';
import { normalizeRussianQuery } from '../russianQuery';
import type { LocalChineseHeadwordCandidate } from './localDictionaryRecords';

type ReadableDatabase = Pick<DictionaryDatabase, 'getAllAsync'>;

/** An entry of the offline index, and how it was found. */
export type LocalDictionaryWordRow = {
  wordStableKey: string;
  lemma: string;
  stress: string | null;
  partOfSpeech: string;
  partOfSpeechLabel: string | null;
  definitionPreview: string | null;
  matchedBy: 'lemma' | 'fuzzyLemma';
  /** For a corrected spelling: what the learner typed, and how close the word is to it. */
  correctedFrom?: string;
  similarity?: number;
};

export const WORD_SEARCH_LIMIT = 20;
const CHINESE_SEARCH_LIMIT = 300;

const FUZZY_MIN_LENGTH = 3;
const FUZZY_CANDIDATE_LIMIT = 160;
const CHINESE_QUERY_MAX_LENGTH = 8;
const CHINESE_ENTRY_KEY_PREFIX = 'chinese:zh:bkrs:v2:';

/** Sorts after every text that begins like the one before it. */
const LAST_CHARACTER = '\u{10FFFF}';

/** Russian letters only; all else, such as «2-й», is for the server. */
export function shouldSearchLocalDictionaryIndex(text: string): boolean {
  return /^[а-я]+(?:[ -][а-я]+)*$/.test(normalizeRussianQuery(text));
}

export function shouldSearchLocalChineseHeadwordIndex(text: string): boolean {
  const query = normalizeLocalChineseHeadwordQuery(text);
  return /^\p{Script=Han}+$/u.test(query) && Array.from(query).length <= CHINESE_QUERY_MAX_LENGTH;
}

function normalizeLocalChineseHeadwordQuery(text: string): string {
  return text.normalize('NFKC').trim();
}

const WORD_COLUMNS = `
  word_stable_key as wordStableKey, lemma, normalized_lemma as normalizedLemma, stress_signature as stress,
  part_of_speech as partOfSpeech, part_of_speech_label as partOfSpeechLabel,
  definition_preview as definitionPreview`;

type WordRow = Omit<LocalDictionaryWordRow, 'matchedBy'> & { normalizedLemma: string };

/**
 * The word itself first, the others in the order of their spelling. To sort all words with «п» would take too long,
 * but those that are spelled as the index has them stand in order already; only names and words with «ё» must be
 * sorted in.
 */
const SELECT_WORDS_BY_BEGINNING = `
  select ${WORD_COLUMNS} from (
    select * from (
      select * from word_index
      where normalized_lemma >= ?1 and normalized_lemma < ?2 and lemma = normalized_lemma
      order by normalized_lemma, word_stable_key limit ?3
    )
    union all
    select * from word_index
    where normalized_lemma >= ?1 and normalized_lemma < ?2 and lemma <> normalized_lemma
  )
  order by normalized_lemma <> ?1, lemma, word_stable_key limit ?3`;

/** The words that begin with the text; when there are none, those that are spelled much like it. */
export async function searchLocalDictionaryRows(
  database: ReadableDatabase,
  text: string,
): Promise<LocalDictionaryWordRow[]> {
  const query = normalizeRussianQuery(text);
  if (query.includes(' ')) return []; // There are no phrases in the index.

  const rows = await database.getAllAsync<WordRow>(SELECT_WORDS_BY_BEGINNING, [
    query,
    query + LAST_CHARACTER,
    WORD_SEARCH_LIMIT,
  ]);
  if (rows.length > 0 || query.length < FUZZY_MIN_LENGTH) {
    return rows.map((row) => labelRow(row, { matchedBy: 'lemma' }));
  }
  return selectRowsByLocalFuzzy(database, query, text.trim());
}

/** Mistakes are looked for after the third letter only, so that the index helps. */
async function selectRowsByLocalFuzzy(
  database: ReadableDatabase,
  query: string,
  typed: string,
): Promise<LocalDictionaryWordRow[]> {
  const beginning = query.slice(0, FUZZY_MIN_LENGTH);
  const maxDistance = Math.min(2, Math.ceil(query.length * 0.2));
  const candidates = await database.getAllAsync<WordRow>(
    `select ${WORD_COLUMNS} from word_index
     where normalized_lemma >= ? and normalized_lemma < ? and length(normalized_lemma) between ? and ?
     order by frequency_rank is null, frequency_rank, lemma, word_stable_key limit ?`,
    [
      beginning,
      beginning + LAST_CHARACTER,
      query.length - maxDistance,
      query.length + maxDistance,
      FUZZY_CANDIDATE_LIMIT,
    ],
  );

  // Words that are equally close stay as they are: the most frequent first.
  return candidates
    .map((row) => {
      const distance = measureEditDistance(row.normalizedLemma, query);
      const length = Math.max(row.normalizedLemma.length, query.length);
      const lengthDifference = Math.abs(row.normalizedLemma.length - query.length);
      return { row, distance, similarity: (length - distance) / length, lengthDifference };
    })
    .filter(({ distance }) => distance <= maxDistance)
    .sort(
      (a, b) =>
        a.distance - b.distance || b.similarity - a.similarity || a.lengthDifference - b.lengthDifference,
    )
    .slice(0, WORD_SEARCH_LIMIT)
    .map(({ row, similarity }) =>
      labelRow(row, { matchedBy: 'fuzzyLemma', correctedFrom: typed, similarity }),
    );
}

/** Words that the sources file under other parts of speech, and every textbook under pronouns. */
const PRONOUNS = new Set(
  `весь всякий другой его ее ваш иной их каждый каков какой какой-либо какой-нибудь какой-то кое-какой кое-кто
   кое-что который кто кто-либо кто-нибудь кто-то любой мой наш некоторый некто несколько нечто никакой никто
   ничей ничто сам самый себя свой сей такой таков тот твой то что что-либо что-нибудь что-то чей чей-либо
   чей-нибудь чей-то это этот я`.split(/\s+/),
);

function labelRow(
  { normalizedLemma, partOfSpeechLabel, ...row }: WordRow,
  finding: Pick<LocalDictionaryWordRow, 'matchedBy' | 'correctedFrom' | 'similarity'>,
): LocalDictionaryWordRow {
  const isPronoun = row.partOfSpeech === 'pronoun' || PRONOUNS.has(normalizedLemma);
  return { ...row, partOfSpeechLabel: isPronoun ? '代词' : partOfSpeechLabel, ...finding };
}

/** The Chinese headwords that begin with the text: the shorter, the earlier, so the exact one is first. */
export async function searchLocalChineseHeadwordPrefixes(
  database: ReadableDatabase,
  text: string,
): Promise<LocalChineseHeadwordCandidate[]> {
  const query = normalizeLocalChineseHeadwordQuery(text);
  const rows = await database.getAllAsync<{ headword: string; suffix: string }>(
    `select normalized_headword as headword, entry_key_suffix as suffix from chinese_headword_index
     where normalized_headword >= ? and normalized_headword < ?
     order by length(normalized_headword), normalized_headword limit ?`,
    [query, query + LAST_CHARACTER, CHINESE_SEARCH_LIMIT],
  );
  return rows
    .filter(({ suffix }) => /^[\w-]{27}$/.test(suffix))
    .map(({ headword, suffix }) => ({ headword, entryStableKey: CHINESE_ENTRY_KEY_PREFIX + suffix }));
}
