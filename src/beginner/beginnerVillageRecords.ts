import * as v from 'valibot';
import { listOf, maybe, numberOrZero, textOrEmpty, textsByName, textsInPlace } from '@/session/answers';

/** Everything that the village teaches is published at once, as a release. */
export type BeginnerVillageRelease = v.InferOutput<typeof BeginnerVillageRelease>;
export const BeginnerVillageRelease = v.object({ id: v.string() });

export type BeginnerAlphabetLetter = v.InferOutput<typeof BeginnerAlphabetLetter>;
export const BeginnerAlphabetLetter = v.object({
  id: v.string(),
  sortOrder: v.number(),
  uppercaseText: maybe(v.string()),
  lowercaseText: maybe(v.string()),
  /** The letter in large type. */
  displayText: v.string(),
  /** "元音字母", "辅音字母" … */
  category: textOrEmpty,
  pronunciationGuide: textOrEmpty,
  exampleText: textOrEmpty,
  exampleTranslation: textOrEmpty,
  exampleAudioUrl: maybe(v.string()),
});

/** One row of the reading table. An empty text leaves a gap. */
export type BeginnerPhonicsItem = v.InferOutput<typeof BeginnerPhonicsItem>;
export const BeginnerPhonicsItem = v.object({
  id: v.string(),
  letterText: textOrEmpty,
  phoneticText: textOrEmpty,
  consonantVowelUnits: textsInPlace,
  vowelConsonantUnits: textsInPlace,
  contrastUnits: textsInPlace,
  exampleWords: textsInPlace,
  /** By column and place: "contrast:2" is the recording of the third contrast. */
  audio: textsByName,
});

export type BeginnerVocabularyTopic = v.InferOutput<typeof BeginnerVocabularyTopic>;
export const BeginnerVocabularyTopic = v.object({
  id: v.string(),
  name: v.string(),
  itemCount: numberOrZero,
  learnedCount: maybe(v.number()),
});

export type BeginnerDialogue = v.InferOutput<typeof BeginnerDialogue>;
export const BeginnerDialogue = v.object({
  id: v.string(),
  sortOrder: maybe(v.number()),
  topic: v.string(),
  utteranceCount: maybe(v.number()),
});

export type BeginnerUtterance = v.InferOutput<typeof BeginnerUtterance>;
export const BeginnerUtterance = v.object({
  id: v.string(),
  /** Who speaks. */
  role: textOrEmpty,
  /** With stress marks. */
  russianText: v.string(),
  chineseText: textOrEmpty,
  audioUrl: maybe(v.string()),
  sortOrder: numberOrZero,
  sourceHash: textOrEmpty,
});

export type BeginnerDialogueDetail = v.InferOutput<typeof BeginnerDialogueDetail>;
export const BeginnerDialogueDetail = v.object({
  ...BeginnerDialogue.entries,
  topic: textOrEmpty,
  utterances: listOf(BeginnerUtterance),
});

export type BeginnerUtteranceFavorite = v.InferOutput<typeof BeginnerUtteranceFavorite>;
export const BeginnerUtteranceFavorite = v.object({
  utteranceId: v.string(),
  /** Absent once a later release has left the sentence out. */
  utterance: maybe(BeginnerUtterance),
  topic: maybe(v.string()),
});
