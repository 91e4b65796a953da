/*
 * Fixes how long the copied mark is shown at 1.2 seconds, so callers pass only the text.
 */
import { useCopiedMark } from '@/ui/useCopiedMark';

const MARK_SHOWN_MS = 1_200;

export const useCopyAction = (text: string) => useCopiedMark(text, MARK_SHOWN_MS);
