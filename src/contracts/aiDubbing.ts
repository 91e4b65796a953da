/**
 * Names the dubbing queue, lists the voices on offer and decides which texts may be spoken.
 */
export const AI_DUBBING_QUEUE_NAME = 'ai-dubbing';

export const AZURE_SPEECH_RUSSIAN_VOICE_OPTIONS = [
  { voice: 'ru-RU-SvetlanaNeural', displayName: 'Svetlana', gender: 'female' },
  { voice: 'ru-RU-DmitryNeural', displayName: 'Dmitry', gender: 'male' },
  { voice: 'ru-RU-DariyaNeural', displayName: 'Dariya', gender: 'female' },
] as const;
export type AzureSpeechRussianVoice = (typeof AZURE_SPEECH_RUSSIAN_VOICE_OPTIONS)[number]['voice'];

/** Russian, perhaps with Latin names in it, but nothing in Chinese. */
export function isSupportedRussianDubbingText(text: string): boolean {
  // Ё and ё are named apart because they lie outside the range from А to я. One Cyrillic letter is
  // enough, one Han character too many.
  return /[А-яЁё]/.test(text) && !/\p{Script=Han}/u.test(text);
}
