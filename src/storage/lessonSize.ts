import { createPreference } from './createPreference';
import { buildUserPreferenceKey, type PreferenceStorageChoice } from './preferenceStorage';
import { readWholeNumber } from './readWholeNumber';

/** `contentId` names what is divided into lessons. */
type Content = { contentId: string; userId?: string | null; storage?: PreferenceStorageChoice };

type LessonSizeOptions = { keyPrefix: string; usual: number; smallest: number; largest: number };

export type LessonSizePreference = ReturnType<typeof createLessonSizePreference>;

/** How much one lesson holds, as each learner chose it for each content on this device. */
export function createLessonSizePreference({ keyPrefix, usual, smallest, largest }: LessonSizeOptions) {
  const clamp = (value: unknown, fallback: unknown = usual): number =>
    Math.min(largest, Math.max(smallest, readWholeNumber(value) ?? readWholeNumber(fallback) ?? usual));

  const stored = createPreference({
    getKey: ({ userId, contentId }: Content) => buildUserPreferenceKey(keyPrefix, userId, contentId),
    parse: (text) => (readWholeNumber(text) === undefined ? undefined : clamp(text)),
  });

  return {
    usual,
    /** A size that is allowed, from whatever says one. */
    clamp,
    read: async (content: Content) => (await stored.read(content)) ?? usual,
    save: (content: Content, size: number) => stored.save(content, clamp(size)),
  };
}
