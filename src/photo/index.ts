/** What other features may use of photos and translation. */
export { createTranslationKeys } from './translation/translationKeys';
export { translateText } from './translationApi';
