import * as v from 'valibot';
import { OnDemandTtsDescriptor, VOCAB_CHOICE_OPTION_KEYS } from '@/contracts';
import {
  listOf,
  listOrEmpty,
  maybe,
  numberOrZero,
  orFalse,
  recordOrEmpty,
  textOrEmpty,
} from '@/session/answers';

/**
 * Wordbooks, lessons and questions as the server sends them. Ids are texts, times are ISO 8601. What may be absent is
 * left out by some sources.
 */

/** What lessons are cut from: a wordbook, the learner's favourites in all of them, or a topic of the beginner village. */
export type VocabStudySourceType = v.InferOutput<typeof VocabStudySourceType>;
export const VocabStudySourceType = v.picklist(['wordCollection', 'wordbookFavorites', 'beginnerVillage']);

export type VocabBookTag = v.InferOutput<typeof VocabBookTag>;
export const VocabBookTag = v.object({ id: v.string(), name: v.string() });

/** Some wordbooks come without their figures, or with texts in their place. */
const wordCount = v.fallback(
  v.pipe(
    v.union([v.number(), v.string()]),
    v.transform((count) => Number(count) || 0),
  ),
  0,
);

export type VocabBook = v.InferOutput<typeof VocabBook>;
export const VocabBook = v.object({
  /** Every call about the wordbook names it so, as `collectionId`. */
  id: v.string(),
  slug: textOrEmpty,
  title: v.string(),
  description: maybe(v.string()),
  /** "textbook", "exam", "topic", "difficulty" or "official". */
  type: textOrEmpty,
  level: maybe(v.string()),
  coverImageUrl: maybe(v.string()),
  totalWords: wordCount,
  learnedWords: wordCount,
  tags: listOrEmpty(VocabBookTag),
  /** Absent: a wordbook. */
  sourceType: maybe(VocabStudySourceType),
  pinned: maybe(v.boolean()),
  /** Absent: it can be removed. */
  removable: maybe(v.boolean()),
  /** Of the learner's own wordbooks: when it was chosen, and when something in it was last learned. */
  selectedAt: maybe(v.string()),
  progressUpdatedAt: maybe(v.string()),
});

/** The wordbooks that a learner has chosen to study. */
export type ActiveWordbooksResponse = v.InferOutput<typeof ActiveWordbooksResponse>;
export const ActiveWordbooksResponse = v.object({
  items: listOf(VocabBook),
  selectedCount: maybe(v.number()),
  selectionLimit: maybe(v.number()),
  canAddMore: maybe(v.boolean()),
  /** The limit was lowered after the learner had chosen. */
  overLimit: maybe(v.boolean()),
});

export type WordbookFavoriteItem = v.InferOutput<typeof WordbookFavoriteItem>;
export const WordbookFavoriteItem = v.object({
  id: v.string(),
  collectionId: textOrEmpty,
  collectionItemId: textOrEmpty,
  /** May be blank. */
  collectionTitle: textOrEmpty,
  displayWord: v.string(),
  detailQuery: maybe(v.string()),
  definitionPreview: maybe(v.string()),
  /** Where the item stands in its wordbook. */
  section: maybe(v.string()),
  unit: maybe(v.string()),
  /** Counted from 0. */
  sortOrder: numberOrZero,
  /** "wordbook_deleted": its wordbook is gone. Anything else can be used. */
  availability: maybe(v.string()),
  /** "beginnerVillage", or any other for a wordbook's item. */
  sourceType: maybe(v.string()),
  beginnerVillage: maybe(
    v.object({ releaseId: v.string(), topicId: v.string(), vocabularyItemId: v.string() }),
  ),
});

const savedOrRemoved = maybe(v.picklist(['saved', 'removed']));

export type WordbookFavoriteStatus = v.InferOutput<typeof WordbookFavoriteStatus>;
export const WordbookFavoriteStatus = v.object({
  collectionId: maybe(v.string()),
  collectionItemId: maybe(v.string()),
  favorited: v.boolean(),
  status: savedOrRemoved,
});

export type BeginnerVocabularyFavoriteStatus = v.InferOutput<typeof BeginnerVocabularyFavoriteStatus>;
export const BeginnerVocabularyFavoriteStatus = v.object({
  vocabularyItemId: maybe(v.string()),
  favorited: v.boolean(),
});

/** What of an item can be heard. */
export type VocabAudioField = 'display' | 'definition' | 'example_source' | 'example_target';

const forAudioFields = <Part>(part: v.GenericSchema<unknown, Part>) => {
  const fields = { display: maybe(part), definition: maybe(part) };
  return maybe(v.object({ ...fields, example_source: maybe(part), example_target: maybe(part) }));
};

export type VocabStudyAudioAsset = v.InferOutput<typeof VocabStudyAudioAsset>;
export const VocabStudyAudioAsset = v.object({
  assetId: textOrEmpty,
  playbackUrl: v.string(),
  playbackUrlExpiresAt: textOrEmpty,
});

const itemType = v.fallback(v.picklist(['word', 'phrase']), 'word');

/** A word or phrase of a lesson. */
export type VocabStudyItem = v.InferOutput<typeof VocabStudyItem>;
export const VocabStudyItem = v.object({
  /** May be empty: then it is the lesson's. */
  collectionId: textOrEmpty,
  collectionItemId: v.string(),
  itemType,
  wordStableKey: maybe(v.string()),
  phraseStableKey: maybe(v.string()),
  displayWord: v.string(),
  /** What the dictionary is asked for. */
  detailQuery: textOrEmpty,
  stress: maybe(v.string()),
  pronunciationText: maybe(v.string()),
  partOfSpeech: maybe(v.string()),
  partOfSpeechLabel: maybe(v.string()),
  definitionPreview: maybe(v.string()),
  exampleSourceText: maybe(v.string()),
  exampleTargetText: maybe(v.string()),
  sortOrder: numberOrZero,
  learned: orFalse,
  favorited: orFalse,
  hasUserPronunciations: maybe(v.boolean()),
  audioUrl: maybe(v.string()),
  playbackUrl: maybe(v.string()),
  audioObjectKey: maybe(v.string()),
  ossBucket: maybe(v.string()),
  ossEndpoint: maybe(v.string()),
  /** Recorded speech. */
  audioAssets: forAudioFields(VocabStudyAudioAsset),
  /** What to have spoken where nothing is recorded. */
  audioFallbackDescriptors: forAudioFields(OnDemandTtsDescriptor),
  /** False: what has neither of the two stays silent. */
  wordbookTtsFallbackEnabled: maybe(v.boolean()),
});

/** How far a learner is in a whole source. */
export type VocabLearningProgress = v.InferOutput<typeof VocabLearningProgress>;
export const VocabLearningProgress = v.object({
  collectionId: textOrEmpty,
  totalWords: numberOrZero,
  learnedWords: numberOrZero,
  completed: orFalse,
  /** The lesson to go on with, counted from 0, and the place in it. */
  resumeGroupIndex: maybe(v.number()),
  resumeItemIndex: maybe(v.number()),
  resumeCollectionItemId: maybe(v.string()),
  resumeWordStableKey: maybe(v.string()),
  updatedAt: maybe(v.string()),
});

const StudiedBook = v.object({
  id: textOrEmpty,
  title: textOrEmpty,
  slug: textOrEmpty,
  totalWords: numberOrZero,
});

/** One lesson. */
export type VocabStudyGroup = v.InferOutput<typeof VocabStudyGroup>;
export const VocabStudyGroup = v.object({
  book: recordOrEmpty(StudiedBook),
  groupIndex: numberOrZero,
  groupSize: numberOrZero,
  totalGroups: numberOrZero,
  progress: recordOrEmpty(VocabLearningProgress),
  words: listOf(VocabStudyItem),
  /** Of favourites: leads to the next lesson, if there is one. */
  nextSourceCursor: maybe(v.string()),
});

export type VocabStudyGroupSummary = v.InferOutput<typeof VocabStudyGroupSummary>;
export const VocabStudyGroupSummary = v.object({
  /** Counted from 0 in the whole source; routes count from 1. */
  groupIndex: v.number(),
  /** Where its first item stands in the source, counted from 0. */
  groupStart: v.number(),
  groupSize: numberOrZero,
  totalCount: numberOrZero,
  learnedCount: numberOrZero,
  completed: orFalse,
  lessonLabel: textOrEmpty,
  /** Of favourites: leads to this lesson. */
  sourceCursor: maybe(v.string()),
});

/** One page of a source's lessons. */
export type VocabStudyGroupsPage = v.InferOutput<typeof VocabStudyGroupsPage>;
export const VocabStudyGroupsPage = v.object({
  /** Counted from 1. */
  page: numberOrZero,
  totalPages: numberOrZero,
  learnedWords: numberOrZero,
  resumeGroupIndex: maybe(v.number()),
  book: recordOrEmpty(v.object({ title: textOrEmpty, totalWords: numberOrZero })),
  groups: listOf(VocabStudyGroupSummary),
});

export type VocabLearnedRequest = {
  collectionId: string;
  collectionItemId: string;
  wordStableKey: string | null;
  idempotencyKey: string;
};

export type VocabChoiceOptionKey = v.InferOutput<typeof VocabChoiceOptionKey>;
export const VocabChoiceOptionKey = v.picklist(VOCAB_CHOICE_OPTION_KEYS);

export type VocabChoiceOption = v.InferOutput<typeof VocabChoiceOption>;
export const VocabChoiceOption = v.object({
  key: VocabChoiceOptionKey,
  text: v.string(),
  sortOrder: numberOrZero,
  /** "correct" marks the right one, except in the beginner village, which doesn't tell. */
  distractorSource: textOrEmpty,
  targetWordStableKey: maybe(v.string()),
});

/** The item that a question is about. */
export type VocabChoiceWord = v.InferOutput<typeof VocabChoiceWord>;
export const VocabChoiceWord = v.object({
  collectionItemId: textOrEmpty,
  itemType,
  wordStableKey: maybe(v.string()),
  displayWord: v.string(),
  detailQuery: textOrEmpty,
  stressText: maybe(v.string()),
  partOfSpeech: maybe(v.string()),
  partOfSpeechLabel: maybe(v.string()),
  grammarLabels: maybe(listOf(v.string())),
  audioUrl: maybe(v.string()),
  learned: orFalse,
});

/** "meaning": from the Russian word to its meaning. "word": from the meaning to the word. */
const questionType = v.picklist(['meaning', 'word']);

export type VocabChoiceQuestion = v.InferOutput<typeof VocabChoiceQuestion>;
export const VocabChoiceQuestion = v.object({
  questionId: v.string(),
  collectionId: textOrEmpty,
  collectionItemId: v.string(),
  wordStableKey: maybe(v.string()),
  questionType,
  promptText: v.string(),
  detailQuery: textOrEmpty,
  options: v.array(VocabChoiceOption),
  /** Counted from 1. */
  currentPosition: numberOrZero,
  total: numberOrZero,
  word: VocabChoiceWord,
});

/** The questions of one lesson. */
export type VocabChoiceQuestionSet = v.InferOutput<typeof VocabChoiceQuestionSet>;
export const VocabChoiceQuestionSet = v.object({
  book: recordOrEmpty(StudiedBook),
  progress: recordOrEmpty(VocabLearningProgress),
  state: v.fallback(v.picklist(['ready', 'empty', 'generating']), 'ready'),
  nextSourceCursor: maybe(v.string()),
  questions: listOf(VocabChoiceQuestion),
});

export type VocabChoiceAnswerRequest = {
  questionId: string;
  selectedOptionKey: VocabChoiceOptionKey;
  idempotencyKey: string;
};

/** The server says more, but the screens need no more to mark an answer. */
export type VocabChoiceAnswerResult = v.InferOutput<typeof VocabChoiceAnswerResult>;
export const VocabChoiceAnswerResult = v.object({ correctOptionKey: VocabChoiceOptionKey });

/** The beginner village tells of its vocabulary in records of its own. */

export type BeginnerVocabularyProgress = v.InferOutput<typeof BeginnerVocabularyProgress>;
export const BeginnerVocabularyProgress = v.object({
  totalItems: numberOrZero,
  learnedItems: numberOrZero,
  resumeGroupIndex: maybe(v.number()),
  resumeItemIndex: maybe(v.number()),
});

export type BeginnerVocabularyItem = v.InferOutput<typeof BeginnerVocabularyItem>;
export const BeginnerVocabularyItem = v.object({
  id: v.string(),
  russianText: v.string(),
  stress: maybe(v.string()),
  chineseText: textOrEmpty,
  exampleText: maybe(v.string()),
  exampleTranslation: maybe(v.string()),
  learned: orFalse,
  favorited: orFalse,
  audioUrl: maybe(v.string()),
  definitionAudioUrl: maybe(v.string()),
  exampleAudioUrl: maybe(v.string()),
  exampleTranslationAudioUrl: maybe(v.string()),
});

export type BeginnerVocabularyStudyGroup = v.InferOutput<typeof BeginnerVocabularyStudyGroup>;
export const BeginnerVocabularyStudyGroup = v.object({
  releaseId: v.string(),
  topic: v.object({
    id: v.string(),
    name: textOrEmpty,
    sourceStableKey: textOrEmpty,
    itemCount: numberOrZero,
  }),
  /** Counted from 1. */
  groupIndex: numberOrZero,
  groupSize: numberOrZero,
  totalGroups: numberOrZero,
  progress: recordOrEmpty(BeginnerVocabularyProgress),
  items: listOf(BeginnerVocabularyItem),
});

export type BeginnerVocabularyChoices = v.InferOutput<typeof BeginnerVocabularyChoices>;
export const BeginnerVocabularyChoices = v.object({
  progress: recordOrEmpty(BeginnerVocabularyProgress),
  questions: listOf(
    v.object({
      id: v.string(),
      vocabularyItemId: v.string(),
      questionType,
      promptText: v.string(),
      russianText: v.string(),
      stress: maybe(v.string()),
      audioUrl: maybe(v.string()),
      options: listOf(v.object({ key: VocabChoiceOptionKey, text: v.string() })),
    }),
  ),
});
