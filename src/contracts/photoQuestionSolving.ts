/** Solutions are kept with both: those of another version are asked for anew. */
export const PHOTO_QUESTION_SOLVING_PROMPT_VERSION = 'photo-question-solving-v7';
export const PHOTO_QUESTION_SOLVING_SCHEMA_VERSION = 1;
