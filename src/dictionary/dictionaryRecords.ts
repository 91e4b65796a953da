/**
 * The dictionary as the server sends it. The offline index builds its answers in the same form.
 * Codes that the server may add to are plain texts; their known values stand beside them.
 */

/** Words and phrases are kept apart in the learner's vocabulary book, and made apart when they are missing. */
export type EntryKind = 'word' | 'phrase';

/** The answer to a search. */
export type DictionarySearchResponse = {
  /** The query as it was understood. */
  query: string;
  /** False while the server has no dictionary loaded. */
  configured?: boolean;
  source?: DictionarySourceInfo;
  totals: { matches: number; phraseMatches: number };
  /** Exhaustive: a longer query that begins with this one needs no new search. */
  coverage: { exhaustive: boolean };
  matches: DictionaryWordMatch[];
  phraseMatches: DictionaryPhraseMatch[];
  /** In answers to mode "chinese". */
  chineseLookup?: ChineseHeadwordLookup;
};

export type DictionarySourceInfo = {
  repository: string;
  license: string;
  sourcePath: string;
  localPath: string;
};

export type DictionaryWordMatch = {
  entry: DictionaryWordEntry;
  /** "lemma", "form", "definition", "chineseHeadword", "fuzzyLemma" or "fuzzyForm". */
  matchedBy: string;
  matchedForms: DictionaryWordForm[];
  /** For a corrected spelling, the right one. */
  matchedText?: string;
  matchedHeadword?: string;
  /** What the learner typed, when a similar word was found instead. */
  correctedFrom?: string;
  /** The larger, the closer. */
  similarity?: number;
  /** Counts from 0 in the Chinese headword's definitions. */
  definitionOrder?: number;
  /** Within that definition. */
  sortOrder?: number;
};

export type DictionaryWordEntry = {
  wordStableKey?: string;
  lemma: string;
  /** The lemma with its stress: combining accents, or "^" before the vowel. */
  stress?: string;
  /** As the source names it. */
  partOfSpeech: string;
  /** "noun", "verb", "infinitive", "adjective", "adverb", "conjunction", "pronoun", "numeral", "preposition", "particle"… */
  partOfSpeechCode: string;
  paradigmId?: string;
  sourceFile: string;
  attributes: Record<string, string>;
  forms: DictionaryWordForm[];
  translations?: DictionaryTranslation[];
};

export type DictionaryWordForm = { surface: string };

export type DictionaryTranslation = {
  source: string;
  sourceFile: string;
  /** Such as "ru-zh". */
  direction: string;
  headword: string;
  definitions: DictionaryDefinition[];
  examples: DictionaryExample[];
  references: string[];
  referenceDetails?: DictionaryReferenceDetail[];
};

export type DictionaryDefinition = {
  /** As imported; `formatChineseDefinition` makes it fit to show. */
  text: string;
  wordSenseStableKey?: string;
  senseSection?: DictionarySenseSection;
  /** "ai" for a definition that the AI service wrote. */
  source?: string;
  reviewStatus?: string;
  aiExplanationId?: string;
};

export type DictionarySenseSection = {
  marker: string;
  order: number;
  partOfSpeech?: string;
  sourceLabel?: string;
};

export type DictionaryExample = {
  /** Russian. */
  source: string;
  /** Chinese. */
  target?: string;
  /** "imported", "manual", "ai"… */
  sourceType?: string;
  /** The sense that the example belongs to. */
  wordSenseStableKey?: string;
};

export type DictionaryReferenceDetail = { wordStableKey?: string; phraseStableKey?: string; text: string };

export type DictionaryPhraseMatch = {
  phraseStableKey: string;
  text: string;
  normalizedText: string;
  definitionPreview?: string;
  /** "text", "contains", "chineseHeadword"… */
  matchedBy: string;
  matchedHeadword?: string;
  correctedFrom?: string;
  similarity?: number;
  definitionOrder?: number;
  sortOrder?: number;
};

/** A Chinese headword: its numbered definitions, and the examples that belong to them. */
export type ChineseHeadwordLookup = {
  headword: string;
  definitions: string[];
  examples: ChineseLookupExample[];
};

export type ChineseLookupExample = {
  /** Counts from 0 in the headword's definitions. */
  definitionOrder: number;
  sortOrder: number;
  /** Russian. */
  sourceText: string;
  /** Chinese. */
  targetText: string;
};

/** The answer to a word's detail. */
export type DictionaryDetailResponse = {
  query: string;
  /** The best one. */
  detail?: GrammarStructuredDetail;
  /** All of them; when there are any, they stand in place of `detail`. */
  details?: GrammarStructuredDetail[];
  /** When the query was an inflected form. */
  lookupMatch?: DictionaryLookupMatch;
};

export type DictionaryLookupMatch = { type: 'form'; surface: string };

/** One lexeme: its inflection, translations and relations. */
export type GrammarStructuredDetail = {
  wordStableKey?: string;
  lemma: string;
  normalizedLemma?: string;
  headword?: string;
  infinitive?: string;
  stress?: string;
  pronunciationText?: string;
  /** The codes of `DictionaryWordEntry.partOfSpeechCode`. */
  partOfSpeech: string;
  paradigmId?: string;
  /** Not from the server: a merged detail names all its parts of speech here. */
  displayPartOfSpeechLabel?: string;
  grammarLabels?: string[];
  attributes?: Record<string, string>;
  sections: GrammarFormSection[];
  translations?: DictionaryTranslation[];
  reverseTranslations?: DictionaryTranslation[];
  relations?: DictionaryRelation[];
  relatedPhrases?: RelatedPhrase[];
  warnings: string[];
  source: { files: string[] };
};

export type GrammarFormSection = { key: string; title: string; groups: GrammarFormGroup[] };

export type GrammarFormGroup = {
  key: string;
  title: string;
  inline?: GrammarFormInlineRow[];
  table?: GrammarFormTable;
  note?: string;
};

export type GrammarFormInlineRow = { label: string; values: string[] };

export type GrammarFormTable = { columns: string[]; rows: GrammarFormTableRow[] };

/** A cell may be missing, empty, or hold several forms. */
export type GrammarFormTableRow = { label: string; cells: string[] };

export type DictionaryRelation = {
  /** Wins over `type`. */
  relationType?: string;
  type?: string;
  /** "aspect", "reflexive", "synonym", "antonym", "derivation" or "other". */
  relationGroup?: string;
  targetLemma: string;
  targetWordStableKey?: string;
  targetPartOfSpeech: string;
  /** "imperfective" or "perfective". */
  targetAspect?: string;
  targetDefinitionPreview?: string;
  direction?: string;
};

/** One without a key can only be read: it has no page and no speech. */
export type RelatedPhrase = { phraseStableKey?: string; text: string; definitionPreview?: string };

export type DictionaryPhraseDetail = {
  phraseStableKey: string;
  text: string;
  pronunciationText: string;
  definitionPreview?: string;
  examples: DictionaryPhraseExample[];
};

/** Russian, and perhaps its translation. */
export type DictionaryPhraseExample = { source: string; target?: string };

export type DictionaryAiExplanationRequest = { wordStableKey: string };

export type DictionaryAiExplanation = {
  status: 'processing' | 'completed' | 'failed';
  content?: {
    sections?: DictionaryAiExplanationSection[];
    senseExamples?: DictionaryAiSenseExample[];
  };
};

export type DictionaryAiExplanationSection = { title: string; items: string[] };

/** Russian, and its translation. */
export type DictionaryAiSenseExample = { sourceText: string; targetText: string };

/** The wordbook item whose word or phrase is missing from the dictionary. */
export type DictionaryGenerationSource = {
  type: 'wordbook';
  collectionId: string;
  collectionItemId: string;
};

export type DictionaryGenerationRequest = { query: string; source?: DictionaryGenerationSource };

export type DictionaryGenerationRetryRequest = { stages: ('tts' | 'ai' | 'word' | 'phrase')[] };

/** The making of an entry that the dictionary lacks. */
export type DictionaryGenerationJob = {
  id: string;
  /** "queued", "generating_word", "generating_assets", "generating_phrase", "partial_failed", "failed", or finished. */
  status: string;
  /** Once the entry exists. */
  wordStableKey?: string;
  phraseStableKey?: string;
  /** "pending", "processing", "failed", or done. */
  ttsStatus?: string;
  aiStatus?: string;
  errorMessage?: string;
};

/** Whether a word or a phrase is in the learner's vocabulary book. */
export type DictionaryVocabStatus = {
  wordStableKey?: string;
  phraseStableKey?: string;
  saved: boolean;
  status?: 'saved' | 'removed';
};

export type UserVocabEntry = {
  wordStableKey: string;
  lemma: string;
  partOfSpeech: string;
  definitionPreview?: string;
  /** How often the learner got the word wrong while studying. */
  wrongCount?: number;
};

export type UserPhraseVocabEntry = {
  phraseStableKey: string;
  text: string;
  definitionPreview?: string;
};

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
