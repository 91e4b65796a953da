export const BEGINNER_VILLAGE_TTS_QUEUE_NAME = 'beginner-village-tts';
/** The plan by which the village's speech is produced; another version speaks everything anew. */
export const BEGINNER_VILLAGE_TTS_PLAN_VERSION = 'chinese-all-v1';

/** The sheets of the workbook that a release is imported from. */
export const BEGINNER_VILLAGE_WORKSHEETS = ['字母', '拼读训练', '入门词汇', '常用句子'] as const;

/** What a complete release holds. */
export const BEGINNER_VILLAGE_EXPECTED_COUNTS = {
  alphabet: 33,
  phonics: 21,
  vocabularyVariants: 1_723,
  vocabularyItems: 1_723,
  dialogues: 100,
};
