/** What other features may use of photos and translation. */
export { createTranslationKeys } from './translation/translationKeys';
export { recoverPickedPicture } from './capture/pickedPicture';
export { translateText } from './translationApi';
