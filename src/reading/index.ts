/** What other features may use of articles, news, podcasts and reading aloud. */
export { useLearningPlayer } from './detail/useLearningPlayer';
export { FollowReadingEvaluationSheet } from './followReading/FollowReadingEvaluationSheet';
export type { FollowReadingTarget } from './followReading/followReadingRecords';
