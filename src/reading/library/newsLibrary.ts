import BookOpen from 'lucide-react-native/icons/book-open';
import {
  getRussianNewsHistory,
  RUSSIAN_NEWS_HISTORY_LIMIT,
  type RussianNewsHistoryItem,
  saveRussianNewsHistoryItem,
} from '@/storage/russianNewsHistory';
import type { RussianNewsArticle } from '../readingRecords';
import { fetchFavoriteRussianNewsArticles } from '../russianNewsApi';
import { formatArticleMeta, labelDate } from './articleMeta';
import type { LearningLibrary } from './learningLibrary';

export const newsLibrary: LearningLibrary<RussianNewsArticle, RussianNewsHistoryItem> = {
  type: 'russianNews',
  noun: '新闻',
  title: '俄语热点',
  searchPlaceholder: '搜索新闻关键词',
  loadingBody: '请稍候，正在读取已发布的俄语热点。',
  notFoundBody: '换个关键词再试试，或清空搜索查看最新发布新闻。',
  emptyTitle: '暂无俄语热点',
  emptyBody: '后台还没有发布新闻，稍后再来查看。',
  cardLook: { glyph: BookOpen, savedMark: 'check' },
  describe: ({ title, titleTranslation, publishedAt, wordCount }, { isOpened, label }) => ({
    title,
    isRead: isOpened,
    summary: titleTranslation,
    summaryLines: 1,
    meta: formatArticleMeta(publishedAt, wordCount, label),
  }),
  detailPath: '/russian-news-detail',

  favoritesPath: '/russian-news-favorites',
  favoritesTitle: '新闻收藏',
  fetchFavorites: fetchFavoriteRussianNewsArticles,

  historyPath: '/russian-news-history',
  history: {
    title: '新闻历史',
    headline: '最近阅读',
    verb: '打开',
    limit: RUSSIAN_NEWS_HISTORY_LIMIT,
    showsSavedMarks: true,
    load: getRussianNewsHistory,
    save: saveRussianNewsHistoryItem,
    describeVisit: ({ viewedAt }) => labelDate('阅读于', viewedAt),
  },
};
