import type { OnDemandTtsDescriptor } from '../contracts';

/**
 * Wordbooks, lessons and questions as the server sends them. Ids are texts, times are ISO 8601. What may be absent is
 * left out by some sources.
 */

/** What lessons are cut from: a wordbook, the learner's favourites in all of them, or a topic of the beginner village. */
export type VocabStudySourceType = 'wordCollection' | 'wordbookFavorites' | 'beginnerVillage';

export type VocabBookTag = { id: string; name: string };

export type VocabBook = {
  /** Every call about the wordbook names it so, as `collectionId`. */
  id: string;
  slug: string;
  title: string;
  description?: string;
  /** "textbook", "exam", "topic", "difficulty" or "official". */
  type: string;
  level?: string;
  coverImageUrl?: string;
  totalWords: number;
  learnedWords: number;
  tags: VocabBookTag[];
  /** Absent: a wordbook. */
  sourceType?: VocabStudySourceType;
  pinned?: boolean;
  /** Absent: it can be removed. */
  removable?: boolean;
  /** Of the learner's own wordbooks: when it was chosen, and when something in it was last learned. */
  selectedAt?: string;
  progressUpdatedAt?: string;
};

/** The wordbooks that a learner has chosen to study. */
export type ActiveWordbooksResponse = {
  items: VocabBook[];
  selectedCount?: number;
  selectionLimit?: number;
  canAddMore?: boolean;
  /** The limit was lowered after the learner had chosen. */
  overLimit?: boolean;
};

export type WordbookFavoriteItem = {
  id: string;
  collectionId: string;
  collectionItemId: string;
  /** May be blank. */
  collectionTitle: string;
  displayWord: string;
  detailQuery?: string;
  definitionPreview?: string;
  /** Where the item stands in its wordbook. */
  section?: string;
  unit?: string;
  /** Counted from 0. */
  sortOrder: number;
  /** "wordbook_deleted": its wordbook is gone. Anything else can be used. */
  availability?: string;
  /** "beginnerVillage", or any other for a wordbook's item. */
  sourceType?: string;
  beginnerVillage?: { releaseId: string; topicId: string; vocabularyItemId: string };
};

export type WordbookFavoriteStatus = {
  collectionId?: string;
  collectionItemId?: string;
  favorited: boolean;
  status?: 'saved' | 'removed';
};

export type BeginnerVocabularyFavoriteStatus = { vocabularyItemId?: string; favorited: boolean };

/** What of an item can be heard. */
export type VocabAudioField = 'display' | 'definition' | 'example_source' | 'example_target';

export type VocabStudyAudioAsset = { assetId: string; playbackUrl: string; playbackUrlExpiresAt: string };

/** A word or phrase of a lesson. */
export type VocabStudyItem = {
  /** May be empty: then it is the lesson's. */
  collectionId: string;
  collectionItemId: string;
  itemType: 'word' | 'phrase';
  wordStableKey?: string;
  phraseStableKey?: string;
  displayWord: string;
  /** What the dictionary is asked for. */
  detailQuery: string;
  stress?: string;
  pronunciationText?: string;
  partOfSpeech?: string;
  partOfSpeechLabel?: string;
  definitionPreview?: string;
  exampleSourceText?: string;
  exampleTargetText?: string;
  sortOrder: number;
  learned: boolean;
  favorited: boolean;
  hasUserPronunciations?: boolean;
  audioUrl?: string;
  playbackUrl?: string;
  audioObjectKey?: string;
  ossBucket?: string;
  ossEndpoint?: string;
  /** Recorded speech. */
  audioAssets?: Partial<Record<VocabAudioField, VocabStudyAudioAsset>>;
  /** What to have spoken where nothing is recorded. */
  audioFallbackDescriptors?: Partial<Record<VocabAudioField, OnDemandTtsDescriptor>>;
  /** False: what has neither of the two stays silent. */
  wordbookTtsFallbackEnabled?: boolean;
};

/** How far a learner is in a whole source. */
export type VocabLearningProgress = {
  collectionId: string;
  totalWords: number;
  learnedWords: number;
  completed: boolean;
  /** The lesson to go on with, counted from 0, and the place in it. */
  resumeGroupIndex?: number;
  resumeItemIndex?: number;
  resumeCollectionItemId?: string;
  resumeWordStableKey?: string;
  updatedAt?: string;
};

type StudiedBook = { id: string; title: string; slug: string; totalWords: number };

/** One lesson. */
export type VocabStudyGroup = {
  book: StudiedBook;
  groupIndex: number;
  groupSize: number;
  totalGroups: number;
  progress: VocabLearningProgress;
  words: VocabStudyItem[];
  /** Of favourites: leads to the next lesson, if there is one. */
  nextSourceCursor?: string;
};

export type VocabStudyGroupSummary = {
  /** Counted from 0 in the whole source; routes count from 1. */
  groupIndex: number;
  /** Where its first item stands in the source, counted from 0. */
  groupStart: number;
  groupSize: number;
  totalCount: number;
  learnedCount: number;
  completed: boolean;
  lessonLabel: string;
  /** Of favourites: leads to this lesson. */
  sourceCursor?: string;
};

/** One page of a source's lessons. */
export type VocabStudyGroupsPage = {
  /** Counted from 1. */
  page: number;
  totalPages: number;
  learnedWords: number;
  resumeGroupIndex?: number;
  book: { title: string; totalWords: number };
  groups: VocabStudyGroupSummary[];
};

export type VocabLearnedRequest = {
  collectionId: string;
  collectionItemId: string;
  wordStableKey: string | null;
  idempotencyKey: string;
};

export type VocabChoiceOptionKey = 'A' | 'B' | 'C' | 'D';

export type VocabChoiceOption = {
  key: VocabChoiceOptionKey;
  text: string;
  sortOrder: number;
  /** "correct" marks the right one, except in the beginner village, which doesn't tell. */
  distractorSource: string;
  targetWordStableKey?: string;
};

/** The item that a question is about. */
export type VocabChoiceWord = {
  collectionItemId: string;
  itemType: 'word' | 'phrase';
  wordStableKey?: string;
  displayWord: string;
  detailQuery: string;
  stressText?: string;
  partOfSpeech?: string;
  partOfSpeechLabel?: string;
  grammarLabels?: string[];
  audioUrl?: string;
  learned: boolean;
};

export type VocabChoiceQuestion = {
  questionId: string;
  collectionId: string;
  collectionItemId: string;
  wordStableKey?: string;
  /** "meaning": from the Russian word to its meaning. "word": from the meaning to the word. */
  questionType: 'meaning' | 'word';
  promptText: string;
  detailQuery: string;
  options: VocabChoiceOption[];
  /** Counted from 1. */
  currentPosition: number;
  total: number;
  word: VocabChoiceWord;
};

/** The questions of one lesson. */
export type VocabChoiceQuestionSet = {
  book: StudiedBook;
  progress: VocabLearningProgress;
  state: 'ready' | 'empty' | 'generating';
  nextSourceCursor?: string;
  questions: VocabChoiceQuestion[];
};

export type VocabChoiceAnswerRequest = {
  questionId: string;
  selectedOptionKey: VocabChoiceOptionKey;
  idempotencyKey: string;
};

/** The server says more, but the screens need no more to mark an answer. */
export type VocabChoiceAnswerResult = { correctOptionKey: VocabChoiceOptionKey };

/** The beginner village tells of its vocabulary in records of its own. */

export type BeginnerVocabularyProgress = {
  totalItems: number;
  learnedItems: number;
  resumeGroupIndex?: number;
  resumeItemIndex?: number;
};

export type BeginnerVocabularyItem = {
  id: string;
  russianText: string;
  stress?: string;
  chineseText: string;
  exampleText?: string;
  exampleTranslation?: string;
  learned: boolean;
  favorited: boolean;
  audioUrl?: string;
  definitionAudioUrl?: string;
  exampleAudioUrl?: string;
  exampleTranslationAudioUrl?: string;
};

export type BeginnerVocabularyStudyGroup = {
  releaseId: string;
  topic: { id: string; name: string; sourceStableKey: string; itemCount: number };
  /** Counted from 1. */
  groupIndex: number;
  groupSize: number;
  totalGroups: number;
  progress: BeginnerVocabularyProgress;
  items: BeginnerVocabularyItem[];
};

export type BeginnerVocabularyChoices = {
  progress: BeginnerVocabularyProgress;
  questions: {
    id: string;
    vocabularyItemId: string;
    questionType: 'meaning' | 'word';
    promptText: string;
    russianText: string;
    stress?: string;
    audioUrl?: string;
    options: { key: VocabChoiceOptionKey; text: string }[];
  }[];
};
