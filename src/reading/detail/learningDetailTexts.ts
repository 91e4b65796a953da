/*
 * Holds the wording of the detail pages by type of item, so the common frame needs no branches for
 * it. A new type does not compile until it has a full set of texts.
 */
import type { LearningDetailType } from '../readingRecords';

type Texts = { title: string; body: string };

type LearningDetailTexts = {
  /** Until the item brings a title of its own. */
  fallbackTitle: string;
  favoriteLabel: string;
  /** Opened without an id. */
  missing: Texts;
  /**
   * The default; a page may pass its own instead.
   */
  failure: Texts;
  /**
   * Shown without asking the server, when the page reports that it cannot ask.
   */
  notFound: Texts;
};

export const learningDetailTexts: Record<LearningDetailType, LearningDetailTexts> = {
  article: {
    fallbackTitle: '阅读文章',
    favoriteLabel: '收藏文章',
    missing: { title: '缺少文章', body: '没有收到要查看的文章。' },
    failure: { title: '文章加载失败', body: '这篇文章可能尚未发布，或当前网络无法访问。' },
    notFound: { title: '未找到文章', body: '这篇文章不存在或尚未发布。' },
  },
  russianNews: {
    fallbackTitle: '俄语热点',
    favoriteLabel: '收藏新闻',
    missing: { title: '缺少新闻', body: '没有收到要查看的新闻。' },
    failure: { title: '新闻加载失败', body: '这篇新闻可能尚未发布，或当前网络无法访问。' },
    notFound: { title: '未找到新闻', body: '这篇新闻不存在或尚未发布。' },
  },
  podcast: {
    fallbackTitle: '播客播放',
    favoriteLabel: '收藏播客',
    missing: { title: '缺少播客', body: '没有收到要播放的播客。' },
    failure: { title: '播客加载失败', body: '这集播客暂时无法打开，请稍后重试。' },
    notFound: { title: '未找到播客', body: '这集播客不存在或已归档。' },
  },
};
