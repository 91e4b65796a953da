import Clock from 'lucide-react-native/icons/clock';
import Radio from 'lucide-react-native/icons/radio';
import { formatPlaybackTime } from '@/audio/playbackRules';
import {
  getPodcastHistory,
  PODCAST_HISTORY_LIMIT,
  type PodcastHistoryItem,
  savePodcastHistoryItem,
} from '@/storage/podcastHistory';
import { fetchFavoritePodcasts } from '../podcastsApi';
import type { Podcast } from '../readingRecords';
import { labelDate } from './articleMeta';
import type { LearningLibrary } from './learningLibrary';

/** From the history an episode goes on where it stopped; from the list it begins anew. */
type MaybeHeardPodcast = Podcast & { positionMs?: number };

function describeEpisode(isOpened: boolean, wordCount?: number): string {
  return [isOpened && '已播放', wordCount !== undefined && `${wordCount} 个学习词`]
    .filter(Boolean)
    .join(' · ');
}

export const podcastLibrary: LearningLibrary<MaybeHeardPodcast, PodcastHistoryItem> = {
  type: 'podcast',
  noun: '播客',
  title: '播客',
  searchPlaceholder: '搜索播客标题',
  loadingBody: '请稍候，正在读取已发布播客。',
  notFoundBody: '换个关键词再试试，或清空搜索查看最新播客。',
  emptyTitle: '暂无播客',
  emptyBody: '后台还没有发布播客，稍后再来查看。',
  cardLook: { glyph: Radio, metaGlyph: Clock, savedMark: 'bookmark' },
  describe: ({ title, selectedVocabularyCount, positionMs = 0 }, { isOpened, label }) => ({
    title,
    meta: label ?? describeEpisode(isOpened, selectedVocabularyCount),
    position: positionMs >= 1000 ? `播放至 ${formatPlaybackTime(positionMs / 1000)}` : undefined,
  }),
  detailPath: '/podcast-detail',

  favoritesPath: '/podcast-favorites',
  favoritesTitle: '播客收藏',
  fetchFavorites: fetchFavoritePodcasts,

  historyPath: '/podcast-history',
  history: {
    title: '播客历史',
    headline: '最近播放',
    verb: '播放',
    limit: PODCAST_HISTORY_LIMIT,
    showsSavedMarks: false,
    load: getPodcastHistory,
    save: (podcast) => savePodcastHistoryItem(podcast, podcast.positionMs),
    describeVisit: ({ lastPlayedAt }) => labelDate('播放于', lastPlayedAt),
  },
};
