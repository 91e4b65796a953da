/** What other features may use of the wordbooks. */
export { LearnedMarksCoordinator } from './study/LearnedMarksCoordinator';
export { getVocabStudyRoute } from './studyRoutes';
export { usePracticeModes } from './usePracticeModes';
export { VocabLearningList } from './VocabLearningList';
export { BEGINNER_RELEASE_KEY } from './vocabQueries';
