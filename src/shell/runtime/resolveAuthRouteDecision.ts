export type AuthRouteDecision = 'wait-for-auth' | 'redirect-to-login' | 'allow';

export const SIGN_IN_ONLY_ROUTE_PATHS = [
  '/account-delete',
  '/account-security',
  '/ai-dubbing',
  '/beginner-alphabet',
  '/beginner-alphabet-detail',
  '/beginner-alphabet-tracing',
  '/beginner-pronunciation',
  '/beginner-sentences',
  '/beginner-vocabulary',
  '/daily-follow-reading-favorites',
  '/daily-follow-reading-history',
  '/grammar-guide-quiz',
  '/my-follow-reading',
  '/my-vocab',
  '/photo-ocr',
  '/photo-ocr-history',
  '/photo-ocr-result',
  '/photo-word-recognition',
  '/photo-solver',
  '/photo-solver-history',
  '/photo-solver-result',
  '/podcast-favorites',
  '/practice',
  '/profile-edit',
  '/question-bank-detail',
  '/question-bank-list',
  '/question-practice',
  '/question-practice-lessons',
  '/question-wrong-list',
  '/question-wrong-category',
  '/reading-article',
  '/reading-favorites',
  '/russian-news-favorites',
  '/scenario-dialogue',
  '/scenario-dialogue-history',
  '/translation',
  '/vocab-add-wordbook',
  '/vocab-choice',
  '/vocab-dictation',
  '/vocab-flashcard',
  '/vocab-radio',
  '/vocab-study-groups',
  '/vocab-traditional',
];

type Session = { accessToken: string | null; hydrated: boolean; loading: boolean };

/** Whether a route may show to whoever holds, or does not hold, this session. */
export function resolveAuthRouteDecision({
  accessToken,
  hydrated,
  loading,
  pathname,
}: Session & { pathname: string }): AuthRouteDecision {
  if (!hydrated || loading) return 'wait-for-auth';
  if (accessToken) return 'allow';
  return SIGN_IN_ONLY_ROUTE_PATHS.includes(normalizePathname(pathname)) ? 'redirect-to-login' : 'allow';
}

/**
 * "/(tabs)/practice/?from=home" is "/practice". So is "/practice/x": the router makes that of a parameter that an
 * address calls "screen".
 */
function normalizePathname(pathname: string): string {
  const [screen = ''] = pathname
    .replace(/[?#].*$/s, '')
    .split('/')
    .filter((segment) => segment !== '' && segment !== '(tabs)');
  return `/${screen}`;
}
