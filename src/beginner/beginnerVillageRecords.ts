/** Everything that the village teaches is published at once, as a release. */
export type BeginnerVillageRelease = { id: string };

export type BeginnerAlphabetLetter = {
  id: string;
  sortOrder: number;
  uppercaseText?: string;
  lowercaseText?: string;
  /** The letter in large type. */
  displayText: string;
  /** "元音字母", "辅音字母" … */
  category: string;
  pronunciationGuide: string;
  exampleText: string;
  exampleTranslation: string;
  exampleAudioUrl?: string;
};

/** One row of the reading table. An empty text leaves a gap. */
export type BeginnerPhonicsItem = {
  id: string;
  letterText: string;
  phoneticText: string;
  consonantVowelUnits: string[];
  vowelConsonantUnits: string[];
  contrastUnits: string[];
  exampleWords: string[];
  /** By column and place: "contrast:2" is the recording of the third contrast. */
  audio: Record<string, string | undefined>;
};

export type BeginnerVocabularyTopic = {
  id: string;
  name: string;
  itemCount: number;
  learnedCount?: number;
};

export type BeginnerDialogue = { id: string; sortOrder?: number; topic: string; utteranceCount?: number };

export type BeginnerUtterance = {
  id: string;
  /** Who speaks. */
  role: string;
  /** With stress marks. */
  russianText: string;
  chineseText: string;
  audioUrl?: string;
  sortOrder: number;
  sourceHash: string;
};

export type BeginnerDialogueDetail = BeginnerDialogue & { utterances: BeginnerUtterance[] };

export type BeginnerUtteranceFavorite = {
  utteranceId: string;
  /** Absent once a later release has left the sentence out. */
  utterance?: BeginnerUtterance;
  topic?: string;
};
