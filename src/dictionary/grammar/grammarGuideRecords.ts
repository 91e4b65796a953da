import type { PagedPageMeta } from '@/session/pagedAnswer';

export type GrammarCategory = 'morphology' | 'syntax';

/** One topic of the guide, as it stands in a list. */
export type GrammarGuidePointEntry = {
  id: string;
  /** Its number in the guide. */
  code: string;
  chapter: string;
  title: string;
  isFavorite: boolean;
  /** When the learner was through with it. */
  learnedAt?: string;
};

export type GrammarGuidePoint = GrammarGuidePointEntry & {
  /** One a line, or all on one line with their numbers before them. */
  coreRules: string;
  explanation: string;
  examples: GrammarGuideExample[];
};

export type GrammarGuideExample = {
  /** Names the example within its point. */
  sortOrder: number;
  russianText: string;
  chineseText: string;
  analysis: string;
};

export type GrammarGuidePointList = {
  items: GrammarGuidePointEntry[];
  /** All chapters of the guide, whatever the list was asked for. */
  chapters: { categoryType: GrammarCategory; pointCount: number }[];
  /** Learners have it, guests don't. */
  progress?: GrammarGuideProgress;
  meta: PagedPageMeta;
};

export type GrammarGuideProgress = {
  learnedPoints: number;
  totalPoints: number;
  completedQuestionCount: number;
  totalQuestionCount: number;
  favoritePoints: number;
};

export type GrammarGuideQuiz = {
  point: Pick<GrammarGuidePoint, 'code' | 'title'>;
  questions: GrammarGuideQuizQuestion[];
};

type Identifier = string | number;

export type GrammarGuideQuizQuestion = {
  questionId: Identifier;
  prompt: string;
  options: GrammarGuideQuizOption[];
  /** The learner's latest answer. */
  previousAttempt?: GrammarGuideAnswerResult;
};

export type GrammarGuideQuizOption = { optionId: Identifier; optionKey: string; text: string };

/** An answer with its mark. */
export type GrammarGuideAnswerResult = {
  questionId: Identifier;
  selectedOptionId: Identifier;
  correctOptionId: Identifier;
  correct: boolean;
  correctOptionText: string;
  answerExplanation: string;
};
