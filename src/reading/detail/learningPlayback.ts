/** Slower than elsewhere: here learners follow each word. */
export const LEARNING_PLAYBACK_RATES = [0.5, 0.75, 1, 1.25, 1.5, 2];
