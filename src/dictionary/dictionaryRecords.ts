import * as v from 'valibot';
import {
  listOf,
  listOrEmpty,
  maybe,
  numberOrZero,
  orFalse,
  recordOrEmpty,
  textOrEmpty,
  textsByName,
  textsInPlace,
} from '@/session/answers';

/**
 * The dictionary as the server sends it. The offline index builds its answers in the same form.
 * Codes that the server may add to are plain texts; their known values stand beside them.
 */

/** Words and phrases are kept apart in the learner's vocabulary book, and made apart when they are missing. */
export type EntryKind = 'word' | 'phrase';

export type DictionaryWordForm = v.InferOutput<typeof DictionaryWordForm>;
export const DictionaryWordForm = v.object({ surface: v.string() });

export type DictionarySenseSection = v.InferOutput<typeof DictionarySenseSection>;
export const DictionarySenseSection = v.object({
  marker: v.string(),
  order: v.number(),
  partOfSpeech: maybe(v.string()),
  sourceLabel: maybe(v.string()),
});

export type DictionaryDefinition = v.InferOutput<typeof DictionaryDefinition>;
export const DictionaryDefinition = v.object({
  /** As imported; `formatChineseDefinition` makes it fit to show. */
  text: v.string(),
  wordSenseStableKey: maybe(v.string()),
  senseSection: maybe(DictionarySenseSection),
  /** "ai" for a definition that the AI service wrote. */
  source: maybe(v.string()),
  reviewStatus: maybe(v.string()),
  aiExplanationId: maybe(v.string()),
});

export type DictionaryExample = v.InferOutput<typeof DictionaryExample>;
export const DictionaryExample = v.object({
  /** Russian. */
  source: v.string(),
  /** Chinese. */
  target: maybe(v.string()),
  /** "imported", "manual", "ai"… */
  sourceType: maybe(v.string()),
  /** The sense that the example belongs to. */
  wordSenseStableKey: maybe(v.string()),
});

export type DictionaryReferenceDetail = v.InferOutput<typeof DictionaryReferenceDetail>;
export const DictionaryReferenceDetail = v.object({
  wordStableKey: maybe(v.string()),
  phraseStableKey: maybe(v.string()),
  text: v.string(),
});

export type DictionaryTranslation = v.InferOutput<typeof DictionaryTranslation>;
export const DictionaryTranslation = v.object({
  source: textOrEmpty,
  sourceFile: textOrEmpty,
  /** Such as "ru-zh". */
  direction: textOrEmpty,
  headword: textOrEmpty,
  definitions: listOrEmpty(DictionaryDefinition),
  examples: listOrEmpty(DictionaryExample),
  references: listOrEmpty(v.string()),
  referenceDetails: maybe(listOf(DictionaryReferenceDetail)),
});

export type DictionaryWordEntry = v.InferOutput<typeof DictionaryWordEntry>;
export const DictionaryWordEntry = v.object({
  wordStableKey: maybe(v.string()),
  lemma: v.string(),
  /** The lemma with its stress: combining accents, or "^" before the vowel. */
  stress: maybe(v.string()),
  /** As the source names it. */
  partOfSpeech: textOrEmpty,
  /** "noun", "verb", "infinitive", "adjective", "adverb", "conjunction", "pronoun", "numeral", "preposition", "particle"… */
  partOfSpeechCode: textOrEmpty,
  paradigmId: maybe(v.string()),
  sourceFile: textOrEmpty,
  attributes: textsByName,
  forms: listOrEmpty(DictionaryWordForm),
  translations: maybe(listOf(DictionaryTranslation)),
});

export type DictionaryWordMatch = v.InferOutput<typeof DictionaryWordMatch>;
export const DictionaryWordMatch = v.object({
  entry: DictionaryWordEntry,
  /** "lemma", "form", "definition", "chineseHeadword", "fuzzyLemma" or "fuzzyForm". */
  matchedBy: textOrEmpty,
  matchedForms: listOrEmpty(DictionaryWordForm),
  /** For a corrected spelling, the right one. */
  matchedText: maybe(v.string()),
  matchedHeadword: maybe(v.string()),
  /** What the learner typed, when a similar word was found instead. */
  correctedFrom: maybe(v.string()),
  /** The larger, the closer. */
  similarity: maybe(v.number()),
  /** Counts from 0 in the Chinese headword's definitions. */
  definitionOrder: maybe(v.number()),
  /** Within that definition. */
  sortOrder: maybe(v.number()),
});

export type DictionaryPhraseMatch = v.InferOutput<typeof DictionaryPhraseMatch>;
export const DictionaryPhraseMatch = v.object({
  phraseStableKey: v.string(),
  text: v.string(),
  normalizedText: textOrEmpty,
  definitionPreview: maybe(v.string()),
  /** "text", "contains", "chineseHeadword"… */
  matchedBy: textOrEmpty,
  matchedHeadword: maybe(v.string()),
  correctedFrom: maybe(v.string()),
  similarity: maybe(v.number()),
  definitionOrder: maybe(v.number()),
  sortOrder: maybe(v.number()),
});

export type ChineseLookupExample = v.InferOutput<typeof ChineseLookupExample>;
export const ChineseLookupExample = v.object({
  /** Counts from 0 in the headword's definitions. */
  definitionOrder: v.number(),
  sortOrder: numberOrZero,
  /** Russian. */
  sourceText: v.string(),
  /** Chinese. */
  targetText: textOrEmpty,
});

/** A Chinese headword: its numbered definitions, and the examples that belong to them. */
export type ChineseHeadwordLookup = v.InferOutput<typeof ChineseHeadwordLookup>;
export const ChineseHeadwordLookup = v.object({
  headword: textOrEmpty,
  definitions: listOrEmpty(v.string()),
  examples: listOrEmpty(ChineseLookupExample),
});

export type DictionarySourceInfo = v.InferOutput<typeof DictionarySourceInfo>;
export const DictionarySourceInfo = v.object({
  repository: textOrEmpty,
  license: textOrEmpty,
  sourcePath: textOrEmpty,
  localPath: textOrEmpty,
});

/** The answer to a search. */
export type DictionarySearchResponse = v.InferOutput<typeof DictionarySearchResponse>;
export const DictionarySearchResponse = v.object({
  /** The query as it was understood. */
  query: v.string(),
  /** False while the server has no dictionary loaded. */
  configured: maybe(v.boolean()),
  source: maybe(DictionarySourceInfo),
  totals: recordOrEmpty(v.object({ matches: numberOrZero, phraseMatches: numberOrZero })),
  /** Exhaustive: a longer query that begins with this one needs no new search. */
  coverage: recordOrEmpty(v.object({ exhaustive: orFalse })),
  matches: listOf(DictionaryWordMatch),
  phraseMatches: listOrEmpty(DictionaryPhraseMatch),
  /** In answers to mode "chinese". */
  chineseLookup: maybe(ChineseHeadwordLookup),
});

export type GrammarFormInlineRow = v.InferOutput<typeof GrammarFormInlineRow>;
export const GrammarFormInlineRow = v.object({ label: textOrEmpty, values: listOf(v.string()) });

/** A cell may be missing, empty, or hold several forms. */
export type GrammarFormTableRow = v.InferOutput<typeof GrammarFormTableRow>;
export const GrammarFormTableRow = v.object({ label: textOrEmpty, cells: textsInPlace });

export type GrammarFormTable = v.InferOutput<typeof GrammarFormTable>;
export const GrammarFormTable = v.object({ columns: textsInPlace, rows: listOf(GrammarFormTableRow) });

export type GrammarFormGroup = v.InferOutput<typeof GrammarFormGroup>;
export const GrammarFormGroup = v.object({
  key: textOrEmpty,
  title: textOrEmpty,
  inline: maybe(listOf(GrammarFormInlineRow)),
  table: maybe(GrammarFormTable),
  note: maybe(v.string()),
});

export type GrammarFormSection = v.InferOutput<typeof GrammarFormSection>;
export const GrammarFormSection = v.object({
  key: textOrEmpty,
  title: textOrEmpty,
  groups: listOf(GrammarFormGroup),
});

export type DictionaryRelation = v.InferOutput<typeof DictionaryRelation>;
export const DictionaryRelation = v.object({
  /** Wins over `type`. */
  relationType: maybe(v.string()),
  type: maybe(v.string()),
  /** "aspect", "reflexive", "synonym", "antonym", "derivation" or "other". */
  relationGroup: maybe(v.string()),
  targetLemma: v.string(),
  targetWordStableKey: maybe(v.string()),
  targetPartOfSpeech: textOrEmpty,
  /** "imperfective" or "perfective". */
  targetAspect: maybe(v.string()),
  targetDefinitionPreview: maybe(v.string()),
  direction: maybe(v.string()),
});

/** One without a key can only be read: it has no page and no speech. */
export type RelatedPhrase = v.InferOutput<typeof RelatedPhrase>;
export const RelatedPhrase = v.object({
  phraseStableKey: maybe(v.string()),
  text: v.string(),
  definitionPreview: maybe(v.string()),
});

/** One lexeme: its inflection, translations and relations. */
export type GrammarStructuredDetail = v.InferOutput<typeof GrammarStructuredDetail> & {
  /** Not from the server: a merged detail names all its parts of speech here. */
  displayPartOfSpeechLabel?: string;
};
export const GrammarStructuredDetail = v.object({
  wordStableKey: maybe(v.string()),
  lemma: v.string(),
  normalizedLemma: maybe(v.string()),
  headword: maybe(v.string()),
  infinitive: maybe(v.string()),
  stress: maybe(v.string()),
  pronunciationText: maybe(v.string()),
  /** The codes of `DictionaryWordEntry.partOfSpeechCode`. */
  partOfSpeech: textOrEmpty,
  paradigmId: maybe(v.string()),
  grammarLabels: maybe(listOf(v.string())),
  attributes: maybe(textsByName),
  sections: listOrEmpty(GrammarFormSection),
  translations: maybe(listOf(DictionaryTranslation)),
  reverseTranslations: maybe(listOf(DictionaryTranslation)),
  relations: maybe(listOf(DictionaryRelation)),
  relatedPhrases: maybe(listOf(RelatedPhrase)),
  warnings: listOrEmpty(v.string()),
  source: recordOrEmpty(v.object({ files: listOrEmpty(v.string()) })),
});

export type DictionaryLookupMatch = v.InferOutput<typeof DictionaryLookupMatch>;
export const DictionaryLookupMatch = v.object({ type: v.literal('form'), surface: v.string() });

/** The answer to a word's detail. */
export type DictionaryDetailResponse = v.InferOutput<typeof DictionaryDetailResponse>;
export const DictionaryDetailResponse = v.object({
  /** None for a word that was asked for by its key alone. */
  query: v.nullable(v.string(), ''),
  /** The best one. */
  detail: maybe(GrammarStructuredDetail),
  /** All of them; when there are any, they stand in place of `detail`. */
  details: maybe(listOf(GrammarStructuredDetail)),
  /** When the query was an inflected form. */
  lookupMatch: maybe(DictionaryLookupMatch),
});

/** Russian, and perhaps its translation. */
export type DictionaryPhraseExample = v.InferOutput<typeof DictionaryPhraseExample>;
export const DictionaryPhraseExample = v.object({ source: v.string(), target: maybe(v.string()) });

export type DictionaryPhraseDetail = v.InferOutput<typeof DictionaryPhraseDetail>;
export const DictionaryPhraseDetail = v.object({
  phraseStableKey: v.string(),
  text: v.string(),
  pronunciationText: textOrEmpty,
  definitionPreview: maybe(v.string()),
  examples: listOrEmpty(DictionaryPhraseExample),
});

export type DictionaryAiExplanationRequest = { wordStableKey: string };

export type DictionaryAiExplanationSection = v.InferOutput<typeof DictionaryAiExplanationSection>;
export const DictionaryAiExplanationSection = v.object({ title: textOrEmpty, items: listOf(v.string()) });

/** Russian, and its translation. */
export type DictionaryAiSenseExample = v.InferOutput<typeof DictionaryAiSenseExample>;
export const DictionaryAiSenseExample = v.object({ sourceText: v.string(), targetText: v.string() });

export type DictionaryAiExplanation = v.InferOutput<typeof DictionaryAiExplanation>;
export const DictionaryAiExplanation = v.object({
  status: v.picklist(['processing', 'completed', 'failed']),
  content: maybe(
    v.object({
      sections: maybe(listOf(DictionaryAiExplanationSection)),
      senseExamples: maybe(listOf(DictionaryAiSenseExample)),
    }),
  ),
});

/** The wordbook item whose word or phrase is missing from the dictionary. */
export type DictionaryGenerationSource = {
  type: 'wordbook';
  collectionId: string;
  collectionItemId: string;
};

export type DictionaryGenerationRequest = { query: string; source?: DictionaryGenerationSource };

export type DictionaryGenerationRetryRequest = { stages: ('tts' | 'ai' | 'word' | 'phrase')[] };

/** The making of an entry that the dictionary lacks. */
export type DictionaryGenerationJob = v.InferOutput<typeof DictionaryGenerationJob>;
export const DictionaryGenerationJob = v.object({
  id: v.string(),
  /** "queued", "generating_word", "generating_assets", "generating_phrase", "partial_failed", "failed", or finished. */
  status: v.string(),
  /** Once the entry exists. */
  wordStableKey: maybe(v.string()),
  phraseStableKey: maybe(v.string()),
  /** "pending", "processing", "failed", or done. */
  ttsStatus: maybe(v.string()),
  aiStatus: maybe(v.string()),
  errorMessage: maybe(v.string()),
});

/** Whether a word or a phrase is in the learner's vocabulary book. */
export type DictionaryVocabStatus = v.InferOutput<typeof DictionaryVocabStatus>;
export const DictionaryVocabStatus = v.object({
  wordStableKey: maybe(v.string()),
  phraseStableKey: maybe(v.string()),
  saved: v.boolean(),
  status: maybe(v.picklist(['saved', 'removed'])),
});

export type UserVocabEntry = v.InferOutput<typeof UserVocabEntry>;
export const UserVocabEntry = v.object({
  wordStableKey: v.string(),
  lemma: v.string(),
  partOfSpeech: textOrEmpty,
  definitionPreview: maybe(v.string()),
  /** How often the learner got the word wrong while studying. */
  wrongCount: maybe(v.number()),
});

export type UserPhraseVocabEntry = v.InferOutput<typeof UserPhraseVocabEntry>;
export const UserPhraseVocabEntry = v.object({
  phraseStableKey: v.string(),
  text: v.string(),
  definitionPreview: maybe(v.string()),
});

export type UserVocabSort = 'default' | 'wrong_count_desc';

export type UserVocabSaveRequest = {
  wordStableKey: string;
  idempotencyKey: string;
  reviewContext?: VocabReviewContext;
};

/** The exercise in which a wrong answer put the word into the book. */
export type VocabReviewContext = {
  collectionId: string;
  collectionItemId: string;
  mode: 'choice' | 'dictation';
};

export type UserPhraseVocabSaveRequest = { phraseStableKey: string; idempotencyKey: string };
