import { useState } from 'react';

import { useAppFocusEffect } from '@/platform/router';
import { createWishKeys, type WishKeys } from '@/ui/writes/idempotencyKeys';
import { createExamPaperClientId } from './examPapersApi';

/**
 * The keys of what a screen asks the server to do. Coming back to the screen, the learner begins anew: what has failed
 * here may have been carried out, and undone elsewhere.
 */
export function useWishKeys(kind: string): WishKeys {
  const [wishes] = useState(() =>
    createWishKeys(() => `exam-paper-${kind}:${createExamPaperClientId(kind)}`),
  );
  useAppFocusEffect(wishes.forget);
  return wishes;
}
