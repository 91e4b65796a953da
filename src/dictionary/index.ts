/** What other features may use of the dictionary. */
export { ContentCorrectionDialog } from './correction/ContentCorrectionDialog';
export { buildExamPaperCorrectionTarget, buildVocabCorrectionTarget } from './correction/contentCorrections';
export { useContentCorrection } from './correction/useContentCorrection';
export {
  type DictionaryDetailRequest,
  type DictionaryDetailTarget,
  useDictionaryDetailSheet,
} from './detailSheet/dictionaryDetailSheet';
export { DictionaryDetailSheetProvider } from './detailSheet/DictionaryDetailSheetProvider';
export { DictionaryDetailTrigger } from './detailSheet/DictionaryDetailTrigger';
export { getPhraseDetailRoute, resolveDictionarySearchDestination } from './search/dictionaryDestinations';
export { getTranslationRoutePrefill } from './search/dictionaryQuery';
export { DictionarySearchInput } from './search/DictionarySearchInput';
export { mayHoldUnfinishedPinyin } from './search/unfinishedPinyin';
export { dictionaryQueryKeys } from './dictionaryQueryKeys';
export type {
  DictionaryVocabStatus,
  UserPhraseVocabEntry,
  UserVocabEntry,
  VocabReviewContext,
} from './dictionaryRecords';
export {
  fetchUserPhraseVocabEntries,
  fetchUserVocabEntries,
  removeUserPhraseVocabEntry,
  removeUserVocabEntry,
  saveUserVocabEntry,
} from './vocabBook/dictionaryVocabApi';
export { buildVocabStatusQuery } from './vocabBook/dictionaryVocabQueries';
export { getPartOfSpeechLabel } from './entryTexts/grammarLabels';
export { DictionaryIndexStartupGate } from './offlineIndex/DictionaryIndexStartupGate';
export { TappableRussianText } from './TappableRussianText';
