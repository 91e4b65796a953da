import BookOpen from 'lucide-react-native/icons/book-open';
import {
  getReadingArticleHistory,
  READING_ARTICLE_HISTORY_LIMIT,
  type ReadingArticleHistoryItem,
  saveReadingArticleHistoryItem,
} from '@/storage/readingArticleHistory';
import { fetchFavoriteReadingArticles } from '../readingArticlesApi';
import type { ReadingArticle } from '../readingRecords';
import { formatArticleMeta, labelDate } from './articleMeta';
import type { LearningLibrary } from './learningLibrary';

export const articleLibrary: LearningLibrary<ReadingArticle, ReadingArticleHistoryItem> = {
  type: 'article',
  noun: '文章',
  title: '阅读',
  searchPlaceholder: '搜索文章关键词',
  loadingBody: '请稍候，正在读取已发布的阅读内容。',
  notFoundBody: '换个关键词或标签再试试，或清空筛选查看最新发布文章。',
  emptyTitle: '暂无阅读文章',
  emptyBody: '后台还没有发布文章，稍后再来查看。',
  cardLook: { glyph: BookOpen, savedMark: 'check' },
  describe: ({ title, summary, plainTextPreview, publishedAt, wordCount, tags }, { isOpened, label }) => ({
    title,
    isRead: isOpened,
    summary: summary ?? plainTextPreview,
    summaryLines: 2,
    meta: formatArticleMeta(publishedAt, wordCount, label, false),
    tags,
  }),
  detailPath: '/reading-article',

  favoritesPath: '/reading-favorites',
  favoritesTitle: '我的收藏',
  fetchFavorites: fetchFavoriteReadingArticles,

  historyPath: '/reading-history',
  history: {
    title: '历史记录',
    headline: '最近阅读',
    verb: '打开',
    limit: READING_ARTICLE_HISTORY_LIMIT,
    showsSavedMarks: true,
    load: getReadingArticleHistory,
    save: saveReadingArticleHistoryItem,
    describeVisit: ({ viewedAt }) => labelDate('阅读于', viewedAt),
  },
};
