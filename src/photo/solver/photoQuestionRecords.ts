export type PhotoQuestionType =
  | 'translation'
  | 'fill_blank'
  | 'multiple_choice'
  | 'reading_comprehension'
  | 'correction'
  | 'short_answer'
  | 'composition'
  | 'matching'
  | 'ordering'
  | 'mixed'
  | 'unknown';

export type PhotoQuestionAnswerItem = {
  label?: string;
  answer: string;
  /** What would be right too. */
  acceptedAlternatives?: string[];
  explanation?: string;
  evidence?: string;
};

export type PhotoQuestionOptionAnalysis = {
  optionKey: string;
  optionText?: string;
  selected: boolean;
  explanation?: string;
  evidence?: string;
};

export type PhotoQuestionResult = {
  questionType: PhotoQuestionType;
  answerSummary: string;
  answerItems: PhotoQuestionAnswerItem[];
  optionAnalyses: PhotoQuestionOptionAnalysis[];
  /** The steps to the answer. */
  reasoningSummary: string[];
  languageNotes: string[];
  /** Why the answer should be checked. */
  uncertaintyReason?: string;
  /** From 0 to 1. */
  confidence?: number;
  recognizedText: string;
};

/** "completed" and "failed" are its last states. */
export type PhotoQuestionTask = {
  jobId: string;
  status: string;
  inputType: 'image' | 'text';
  imageMimeType?: string;
  recognizedText?: string;
  createdAt: string;
  completedAt?: string;
  errorCode?: string;
  errorMessage?: string;
  result?: PhotoQuestionResult;
};

export type PhotoQuestionTextRequest = { text: string; idempotencyKey: string };

export type PhotoQuestionImageRequest = { idempotencyKey: string; imageMimeType?: string };
