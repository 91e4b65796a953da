/** What other features may use of photos and translation. */
export { translateText } from './translationApi';
