import { clearAiDubbingLocalHistory } from './aiDubbingLocalHistory';
import { beginnerVillageCacheKey, clearBeginnerVillageCache } from './beginnerVillageCache';
import { clearDictionarySearchHistory } from './dictionarySearchHistory';
import { clearFollowReadingHistory } from './followReadingHistory';
import { clearOcrHistory } from './photoOcrHistory';
import { clearPhotoSolverHistory } from './photoSolverHistory';
import { clearPodcastHistory } from './podcastHistory';
import { clearReadingArticleHistory } from './readingArticleHistory';
import { clearRussianNewsHistory } from './russianNewsHistory';
import { clearScenarioDialogueHistory } from './scenarioDialogueHistory';

type ClearHistory =
  /** Learners who use the phone share it. */
  | { clear: () => Promise<void> }
  /** Each learner has records of his own. Those that could not be removed are named, and tried again later. */
  | { clearOf: (userId: string) => Promise<void | { failedIds: string[] }> };

/** All that the phone remembers, by the name of its table, and how that is emptied when an account is deleted. */
export const HISTORIES = {
  ai_dubbing_local_history: { clearOf: (userId) => clearAiDubbingLocalHistory({ userId }) },
  beginner_village_cache: { clearOf: (userId) => clearBeginnerVillageCache(beginnerVillageCacheKey(userId)) },
  dictionary_search_history: { clear: clearDictionarySearchHistory },
  follow_reading_history: { clearOf: (userId) => clearFollowReadingHistory({ userId }) },
  photo_ocr_history: { clear: clearOcrHistory },
  photo_solver_history: { clearOf: (userId) => clearPhotoSolverHistory({ userId }) },
  podcast_history: { clear: clearPodcastHistory },
  reading_article_history: { clear: clearReadingArticleHistory },
  russian_news_history: { clear: clearRussianNewsHistory },
  scenario_dialogue_conversations: { clearOf: clearScenarioDialogueHistory },
} satisfies Record<string, ClearHistory>;

/** Whatever fails keeps its records. */
export async function clearSharedHistories(): Promise<void> {
  const histories: ClearHistory[] = Object.values(HISTORIES);
  await Promise.allSettled(histories.map((history) => 'clear' in history && history.clear()));
}

/** Tells whether nothing has stayed. */
export async function clearHistoriesOf(userId: string): Promise<boolean> {
  const histories: ClearHistory[] = Object.values(HISTORIES);
  const results = await Promise.allSettled(
    histories.map(async (history) => ('clearOf' in history ? await history.clearOf(userId) : undefined)),
  );
  return results.every((result) => result.status === 'fulfilled' && !result.value?.failedIds.length);
}
