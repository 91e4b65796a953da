/** What other features may use of the dictionary. */
export type {
  DictionaryVocabStatus,
  UserPhraseVocabEntry,
  UserVocabEntry,
  UserVocabSort,
  VocabReviewContext,
} from './dictionaryRecords';
export {
  fetchUserPhraseVocabEntries,
  fetchUserVocabEntries,
  fetchUserVocabStatus,
  removeUserPhraseVocabEntry,
  removeUserVocabEntry,
  saveUserVocabEntry,
} from './dictionaryVocabApi';
