export type TranslationLanguage = {
  code: string;
  name: string;
  type: 'source' | 'target' | 'both';
  enabled: boolean;
};

export type TranslationLanguageList = {
  languages: TranslationLanguage[];
  defaultSourceLanguage: string;
  defaultTargetLanguage: string;
};

/** How much a learner may still have translated today. */
export type TranslationQuota = { remainingCharacterCount?: number; perRequestCharacterLimit?: number };

export type TranslateTextRequest = {
  sourceLanguage: string;
  targetLanguage: string;
  text: string;
  idempotencyKey: string;
};

export type TranslateImageRequest = Omit<TranslateTextRequest, 'text'> & { imageMimeType?: string };

export type TranslateTextResponse = { inputMode: 'text'; translatedText: string; quota?: TranslationQuota };

export type TranslateImageResponse = {
  inputMode: 'image';
  recognizedText: string;
  translatedText: string;
  /** The one that the picture's text is in. */
  sourceLanguage?: string;
  quota?: TranslationQuota;
};

export type RecognizeImageTextResponse = {
  inputMode: 'image';
  recognizedText: string;
  sourceLanguage?: string;
};

export type TranslationResult = TranslateTextResponse | TranslateImageResponse | RecognizeImageTextResponse;

/** "completed" and "failed" are its last states. */
export type TranslationJob = {
  jobId?: string;
  status?: string;
  result?: TranslationResult;
  errorCode?: string;
  errorMessage?: string;
};
