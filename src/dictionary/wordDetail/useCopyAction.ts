import { useCopiedMark } from '@/ui/useCopiedMark';

const MARK_SHOWN_MS = 1_200;

/** Copies an entry. */
export const useCopyAction = (text: string) => useCopiedMark(text, MARK_SHOWN_MS);
