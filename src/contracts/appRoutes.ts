/**
 * Describes each page once, so that the route names, the check for a name and the tab bar all
 * follow from one table. The "satisfies" clause holds each entry to this shape, while "as const"
 * keeps the keys and values as literal types, from which AppRouteName is taken. The list of tabs
 * is built once, when the module loads, by walking the table in its written order and keeping the
 * entries with a tab. So a new page needs its entry here and a file of the same name, and moving
 * an entry with a tab moves that tab.
 */
type AppRoute = {
  /** Guests who open a page for learners are led to the sign-in card. */
  opensTo: 'everyone' | 'learners';
  /** The page's own name; "unknown" for a new page, until the collector of telemetry takes that in. */
  telemetryName: string;
  /**
   * Its presence alone makes a page a tab: the list of tabs tests for the key, and the test of
   * this table then expects the file in the "(tabs)" folder. Leave the key out for other pages
   * rather than setting it to undefined, because an "in" test would still find it.
   */
  tab?: { title: string; icon: string };
};

/**
 * Every page of the application, by the name of its file in src/app; those with a tab in the order of the tabs, from
 * left to right. Guards, telemetry and the tab bar know from here what there is.
 */
export const APP_ROUTES = {
  index: { opensTo: 'everyone', telemetryName: 'home', tab: { title: '首页', icon: 'home' } },
  'vocab-list': {
    opensTo: 'everyone',
    telemetryName: 'vocab-list',
    tab: { title: '词书', icon: 'bookMarked' },
  },
  practice: { opensTo: 'learners', telemetryName: 'practice', tab: { title: '做题', icon: 'pencilLine' } },
  reading: { opensTo: 'everyone', telemetryName: 'reading', tab: { title: '阅读', icon: 'bookOpenText' } },
  profile: { opensTo: 'everyone', telemetryName: 'profile', tab: { title: '我的', icon: 'circleUserRound' } },
  about: { opensTo: 'everyone', telemetryName: 'about' },
  'account-delete': { opensTo: 'learners', telemetryName: 'unknown' },
  'account-security': { opensTo: 'learners', telemetryName: 'unknown' },
  'ai-dubbing': { opensTo: 'learners', telemetryName: 'ai-dubbing' },
  'announcement-detail': { opensTo: 'everyone', telemetryName: 'announcement-detail' },
  announcements: { opensTo: 'everyone', telemetryName: 'announcements' },
  'beginner-alphabet': { opensTo: 'learners', telemetryName: 'beginner-alphabet' },
  'beginner-alphabet-detail': { opensTo: 'learners', telemetryName: 'beginner-alphabet-detail' },
  'beginner-alphabet-tracing': { opensTo: 'learners', telemetryName: 'beginner-alphabet-tracing' },
  'beginner-challenge': { opensTo: 'everyone', telemetryName: 'beginner-challenge' },
  'beginner-pronunciation': { opensTo: 'learners', telemetryName: 'beginner-pronunciation' },
  'beginner-sentences': { opensTo: 'learners', telemetryName: 'beginner-sentences' },
  'beginner-vocabulary': { opensTo: 'learners', telemetryName: 'beginner-vocabulary' },
  'chinese-lookup': { opensTo: 'everyone', telemetryName: 'chinese-lookup' },
  'daily-follow-reading': { opensTo: 'everyone', telemetryName: 'daily-follow-reading' },
  'daily-follow-reading-favorites': { opensTo: 'learners', telemetryName: 'daily-follow-reading-favorites' },
  'daily-follow-reading-history': { opensTo: 'learners', telemetryName: 'daily-follow-reading-history' },
  'dictionary-detail': { opensTo: 'everyone', telemetryName: 'dictionary-detail' },
  'dictionary-search': { opensTo: 'everyone', telemetryName: 'dictionary-search' },
  'external-dictionary': { opensTo: 'everyone', telemetryName: 'unknown' },
  grammar: { opensTo: 'everyone', telemetryName: 'grammar' },
  'grammar-guide-detail': { opensTo: 'everyone', telemetryName: 'grammar-guide-detail' },
  'grammar-guide-quiz': { opensTo: 'learners', telemetryName: 'grammar-guide-quiz' },
  'grammar-overview': { opensTo: 'everyone', telemetryName: 'grammar-overview' },
  'invited-users': { opensTo: 'everyone', telemetryName: 'unknown' },
  'legal-document': { opensTo: 'everyone', telemetryName: 'unknown' },
  'my-follow-reading': { opensTo: 'learners', telemetryName: 'my-follow-reading' },
  'my-vocab': { opensTo: 'learners', telemetryName: 'my-vocab' },
  'photo-ocr': { opensTo: 'learners', telemetryName: 'photo-ocr' },
  'photo-ocr-history': { opensTo: 'learners', telemetryName: 'photo-ocr-history' },
  'photo-ocr-result': { opensTo: 'learners', telemetryName: 'photo-ocr-result' },
  'photo-solver': { opensTo: 'learners', telemetryName: 'photo-solver' },
  'photo-solver-history': { opensTo: 'learners', telemetryName: 'photo-solver-history' },
  'photo-solver-result': { opensTo: 'learners', telemetryName: 'photo-solver-result' },
  'photo-word-recognition': { opensTo: 'learners', telemetryName: 'unknown' },
  'phrase-detail': { opensTo: 'everyone', telemetryName: 'phrase-detail' },
  'podcast-detail': { opensTo: 'everyone', telemetryName: 'podcast-detail' },
  'podcast-favorites': { opensTo: 'learners', telemetryName: 'podcast-favorites' },
  'podcast-history': { opensTo: 'everyone', telemetryName: 'podcast-history' },
  podcasts: { opensTo: 'everyone', telemetryName: 'podcasts' },
  'profile-edit': { opensTo: 'learners', telemetryName: 'profile-edit' },
  'question-bank-detail': { opensTo: 'learners', telemetryName: 'question-bank-detail' },
  'question-bank-list': { opensTo: 'learners', telemetryName: 'question-bank-list' },
  'question-practice': { opensTo: 'learners', telemetryName: 'question-practice' },
  'question-practice-lessons': { opensTo: 'learners', telemetryName: 'question-practice-lessons' },
  'question-wrong-category': { opensTo: 'learners', telemetryName: 'unknown' },
  'question-wrong-list': { opensTo: 'learners', telemetryName: 'question-wrong-list' },
  'reading-article': { opensTo: 'learners', telemetryName: 'reading-article' },
  'reading-favorites': { opensTo: 'learners', telemetryName: 'reading-favorites' },
  'reading-history': { opensTo: 'everyone', telemetryName: 'reading-history' },
  'russian-news': { opensTo: 'everyone', telemetryName: 'russian-news' },
  'russian-news-detail': { opensTo: 'everyone', telemetryName: 'russian-news-detail' },
  'russian-news-favorites': { opensTo: 'learners', telemetryName: 'russian-news-favorites' },
  'russian-news-history': { opensTo: 'everyone', telemetryName: 'russian-news-history' },
  'scenario-dialogue': { opensTo: 'learners', telemetryName: 'scenario-dialogue' },
  'scenario-dialogue-history': { opensTo: 'learners', telemetryName: 'scenario-dialogue-history' },
  translation: { opensTo: 'learners', telemetryName: 'translation' },
  vocab: { opensTo: 'everyone', telemetryName: 'vocab' },
  'vocab-add-wordbook': { opensTo: 'learners', telemetryName: 'vocab-add-wordbook' },
  'vocab-choice': { opensTo: 'learners', telemetryName: 'vocab-choice' },
  'vocab-dictation': { opensTo: 'learners', telemetryName: 'vocab-dictation' },
  'vocab-flashcard': { opensTo: 'learners', telemetryName: 'vocab-flashcard' },
  'vocab-radio': { opensTo: 'learners', telemetryName: 'vocab-radio' },
  'vocab-study-groups': { opensTo: 'learners', telemetryName: 'vocab-study-groups' },
  'vocab-traditional': { opensTo: 'learners', telemetryName: 'vocab-traditional' },
  'wechat-customer-service': { opensTo: 'everyone', telemetryName: 'unknown' },
} as const satisfies Record<string, AppRoute>;

/**
 * A union of the literal keys, such as 'index' or 'vocab-list'. It stays exact because the table
 * is checked with "satisfies"; annotated as a Record of strings, it would let any string pass as a
 * route name.
 */
export type AppRouteName = keyof typeof APP_ROUTES;

/**
 * Narrows text to a route name, after which it can index the table without a cast. The name must
 * equal the key exactly: 'about' passes, while '/about' and '(tabs)/index' don't.
 */
export function isAppRouteName(name: string): name is AppRouteName {
  // Looks at the table's own keys only. With the "in" operator, inherited names such as 'toString'
  // or 'constructor' would pass for pages.
  return Object.hasOwn(APP_ROUTES, name);
}

/** The tabs from left to right; `name` is the route in the "(tabs)" group. */
export const appTabs = (Object.keys(APP_ROUTES) as AppRouteName[]).flatMap((name) => {
  // Object.keys gives text keys in the order they were written, which is how the table sets the
  // order of the tabs. A key that looks like a whole number would come before all others, wherever
  // it was written.
  const route = APP_ROUTES[name];
  // An entry without a tab gives an empty list, which flatMap drops. So 'index' becomes one object
  // with its name, title and icon, 'about' becomes nothing, and the result is index, vocab-list,
  // practice, reading, profile.
  return 'tab' in route ? [{ name, ...route.tab }] : [];
});
/**
 * Taken from the built list, so titles and icons keep their literal types. The name is typed as
 * any route name, not just as one that has a tab.
 */
export type AppTabDefinition = (typeof appTabs)[number];
