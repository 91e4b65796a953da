/*
 * Turns the identity of an entry into a key in two steps: a canonical form of its texts, then a
 * hash. The current builders choose the canonical form and pass it to `buildKey`, which hashes
 * kind and identity together and puts the kind in front as a readable prefix. The legacy builders
 * join readable parts or use a short SHA-1 instead. The `is…` checks look at the shape of a key
 * and cannot tell whether it belongs to an existing entry.
 */
import { sha1 } from '@noble/hashes/legacy';
import { sha256 } from '@noble/hashes/sha2';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils';

import { isRecord } from './isRecord';
import { removeRussianAccents } from './russianAccents';
import { toOneLine } from './toOneLine';

/**
 * Keys that name a word, a phrase, a headword, a sense or an example by what it is. They are stored and
 * compared on other machines: any change of a canonical form or of a tuple makes all stored keys strangers.
 */

type IdentityText = string | number | null | undefined;

/**
 * Numbers and their texts are interchangeable: a `paradigmId` of 12 and one of "12" give the same
 * key.
 */
export type WordIdentity = {
  lemma?: IdentityText;
  partOfSpeech?: IdentityText;
  /** Its `pos` stands in when `partOfSpeech` is absent. */
  normalTag?: { pos?: IdentityText } | null;
  paradigmId?: IdentityText;
  wordIdx?: IdentityText;
};

/**
 * Keeps 27 × 6 = 162 bits of the digest. The patterns of the `is…` checks repeat this number and
 * must change with it.
 */
const HASH_LENGTH = 27;

/**
 * JSON keeps the borders between members, so ["ab","c"] and ["a","bc"] hash differently, as do 0
 * and "0".
 */
export function hashCanonicalIdentity(tuple: readonly (string | number)[]): string {
  const digest = sha256(utf8ToBytes(JSON.stringify(tuple)));
  // `btoa` wants one character per byte. The 32 bytes give 44 characters with one "=" at the end,
  // which the cut removes, so the padding needs no step of its own.
  return btoa(String.fromCharCode(...digest))
    .slice(0, HASH_LENGTH)
    .replace(/\+/g, '-')
    .replace(/\//g, '_');
}

export function wordStableKeyV2(entry: WordIdentity | null | undefined): string {
  return buildKey(
    ['word', 'ru', 'mawo', 'v2'],
    [
      wordIdentityLemmaV2(entry?.lemma),
      canonicalPartOfSpeech(entry),
      canonicalText(entry?.paradigmId) || 'none',
      canonicalText(entry?.wordIdx) || 'none',
    ],
  );
}

/**
 * Stress marks are kept, so "до́ма" and "дома" are two phrases here, while `aiPhraseStableKeyV1`
 * makes them one.
 */
export function phraseStableKeyV2(text: IdentityText): string {
  return buildKey(['phrase', 'ru', 'bkrs', 'v2'], [canonicalText(text).toLowerCase()]);
}

export function aiPhraseStableKeyV1(text: IdentityText): string {
  return buildKey(['phrase', 'ru', 'ai', 'v1'], [unaccentedText(text)]);
}

export function aiWordStableKeyV1(text: IdentityText): string {
  return buildKey(['word', 'ru', 'ai', 'v1'], [unaccentedText(text)]);
}

/**
 * Case is kept: "T恤" and "t恤" get different keys.
 */
export function chineseEntryStableKeyV2(text: IdentityText): string {
  return buildKey(['chinese', 'zh', 'bkrs', 'v2'], [canonicalText(text)]);
}

/**
 * The owner is part of the kind, so it stands readable in the key. An owner such as "word:1"
 * brings its own colon, so the parts cannot be found by counting colons.
 */
export function wordExampleStableKeyV1(
  owner: IdentityText,
  first: IdentityText,
  second: IdentityText,
  third: IdentityText,
): string {
  return buildKey(
    ['example', canonicalText(owner), 'v1'],
    [canonicalText(first), canonicalText(second), canonicalText(third)],
  );
}

/** `sense` is the sense's text, or a record with `text` or `definition`, and perhaps `source` and a partition. */
export function wordSenseStableKeyV1(owner: IdentityText, sense: unknown, index: number): string {
  // Without this check NaN and undefined would both be written as null in the JSON and share a
  // key.
  if (!Number.isInteger(index) || index < 0) {
    throw new Error(`stable key index must be a non-negative integer: ${index}`);
  }
  // `??` passes over null and undefined but not over an empty text: an empty `text` wins over
  // `definition`.
  const { source, partition, text } = isRecord(sense)
    ? {
        source: sense.source,
        partition: sense.sensePartition ?? sense.partition ?? sense.senseSection,
        text: sense.text ?? sense.definition,
      }
    : { source: undefined, partition: undefined, text: sense };
  // An absent source counts as "mawo", while an empty one stays empty and gives another key.
  return buildKey(
    ['sense', canonicalText(owner), 'v1'],
    [canonicalText(source ?? 'mawo'), canonicalPartition(partition), canonicalText(text), index],
  );
}

export function legacyChineseEntryStableKeyV1(text: IdentityText): string {
  return `zh:bkrs:${sha1Hex(canonicalText(text)).slice(0, 20)}`;
}

export function legacyPhraseStableKeyV1(text: IdentityText, language = 'ru'): string {
  const phrase = normalizedLemmaForSearch(text);
  // A run of other characters becomes one hyphen, so at most one is left at each end: "все,
  // хорошо!" gives "все-хорошо". The hash is taken from the phrase before this loss.
  const slug = phrase.replace(/[^0-9a-zа-я]+/g, '-').replace(/^-|-$/g, '') || 'phrase';
  return [language, 'bkrs-reference', slug, sha1Hex(phrase).slice(0, 10)].join(':');
}

export function legacyWordStableKeyV1(entry: WordIdentity | null | undefined, language = 'ru'): string {
  const parts = [
    normalizedLemmaForSearch(entry?.lemma),
    canonicalPartOfSpeech(entry),
    canonicalText(entry?.paradigmId),
    canonicalText(entry?.wordIdx),
  ];
  // Colons separate the parts, so those inside a part are replaced, as are bars: "NOUN|f" becomes
  // "NOUN_f".
  return [language, 'mawo', ...parts.map((part) => (part || 'none').replace(/[:|]/g, '_'))].join(':');
}

/**
 * Folds «ё» into «е», unlike `wordIdentityLemmaV2`. Lowercasing comes first, so the small letter
 * is enough for both cases.
 */
export function normalizedLemmaForSearch(text: IdentityText): string {
  return canonicalText(text).toLowerCase().replace(/ё/g, 'е');
}

export function wordIdentityLemmaV2(text: IdentityText): string {
  return canonicalText(text).toLowerCase();
}

export function isWordStableKeyV2(value: unknown): boolean {
  return typeof value === 'string' && /^word:ru:mawo:v2:[\w-]{27}$/.test(value);
}

export function isPhraseStableKeyV2(value: unknown): boolean {
  return typeof value === 'string' && /^phrase:ru:bkrs:v2:[\w-]{27}$/.test(value);
}

export function isAiPhraseStableKeyV1(value: unknown): boolean {
  return typeof value === 'string' && /^phrase:ru:ai:v1:[\w-]{27}$/.test(value);
}

export function isAiWordStableKeyV1(value: unknown): boolean {
  return typeof value === 'string' && /^word:ru:ai:v1:[\w-]{27}$/.test(value);
}

export function isPhraseStableKey(value: unknown): boolean {
  return isPhraseStableKeyV2(value) || isAiPhraseStableKeyV1(value);
}

/**
 * The kind goes in twice, as prefix and into the hash, so equal identities of different kinds also
 * differ in their hashes.
 */
function buildKey(kind: string[], identity: (string | number)[]): string {
  return [...kind, hashCanonicalIdentity([...kind, ...identity])].join(':');
}

/**
 * Null and undefined become an empty text, 0 becomes "0". NFC joins «е» and a separate diaeresis
 * into «ё», so both spellings count as one.
 */
function canonicalText(value: unknown): string {
  return toOneLine(String(value ?? '').normalize('NFC'));
}

/**
 * The tag is asked just when `partOfSpeech` is null or undefined; an empty one ends as "unknown".
 */
function canonicalPartOfSpeech(entry: WordIdentity | null | undefined): string {
  return canonicalText(entry?.partOfSpeech ?? entry?.normalTag?.pos) || 'unknown';
}

/**
 * A record becomes JSON text in this fixed order, with gaps as empty texts: marker "I" and order 1
 * give ["I","1","",""].
 */
function canonicalPartition(partition: unknown): string {
  if (!isRecord(partition)) return canonicalText(partition);
  const { marker, order, sourceLabel, partOfSpeech } = partition;
  return JSON.stringify([marker, order, sourceLabel, partOfSpeech].map(canonicalText));
}

function unaccentedText(text: IdentityText): string {
  return removeRussianAccents(canonicalText(text).toLowerCase());
}

function sha1Hex(text: string): string {
  return bytesToHex(sha1(utf8ToBytes(text)));
}
