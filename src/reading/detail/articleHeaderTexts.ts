import { formatArticleDate } from '../library/articleMeta';
import type { LearningDetailType, RussianNewsArticle } from '../readingRecords';

/** Of news only, and nothing for what is no date. */
export function getArticlePublishedDateText(type: LearningDetailType, publishedAt: string): string | null {
  return type === 'article' ? null : formatArticleDate(publishedAt) || null;
}

type ResolveInput = {
  titleTranslation: string | null | undefined;
  showTranslations: boolean;
  /** Chinese that stands under the title at any time: it is not said twice. */
  persistentChineseText: string | null | undefined;
};

export function resolveVisibleArticleTitleTranslation({
  titleTranslation,
  showTranslations,
  persistentChineseText,
}: ResolveInput): string | null {
  const translation = titleTranslation?.trim();
  if (!showTranslations || !translation) return null;
  return translation === persistentChineseText?.trim() ? null : translation;
}

/** Where a news item comes from. Editors paste that as they find it, with brackets, dates and arrows. */
export function formatRussianNewsSourceSummary({
  sourceSite,
  sourceAuthor,
}: Pick<RussianNewsArticle, 'sourceSite' | 'sourceAuthor'>): string {
  const site = cleanSourceText(sourceSite);
  if (!site) return cleanSourceText(sourceAuthor);
  const labelled = /^(Источник|来源)\s*([:：])\s*/i;
  return labelled.test(site) ? site.replace(labelled, '$1$2 ') : `Источник: ${site}`;
}

function cleanSourceText(text: string | null | undefined): string {
  const bare = (text ?? '')
    .replace(/\s+/g, ' ')
    .trim()
    // "… ) 14/05/2025, 08:40"
    .replace(/ ?\)? ?\d{1,2}\/\d{1,2}\/\d{4}(?:,? \d{1,2}:\d{2})?$/, '')
    .replace(/^[( ]+/, '')
    .replace(/[) ]+$/, '');
  // What is left of a link of the paper 人民网.
  if (/^> ?он-лайн$/i.test(bare)) return 'Жэньминь жибао он-лайн';
  return bare
    .replace(/<{2,} ?/g, '')
    .replace(/ ?>{2,}/g, '')
    .trim();
}
