/*
 * Loads one article or news item by the id of its route and hands it to the reader inside the
 * common frame of the detail pages. Both routes share one component; the type picks the query, the
 * waiting texts and whether an access token is needed.
 */
import { useQuery } from '@tanstack/react-query';

import { useAsker } from '@/session/asker';
import { buildArticleDetailQuery } from '../learningQueries';
import type { ArticleType } from '../readingRecords';
import { ArticleReader } from './ArticleReader';
import { LearningDetailFrame } from './LearningDetailFrame';
import { useRouteItemId } from './useRouteItemId';

export function ReadingArticleDetailRoute() {
  return <ArticleDetailExperience id={useRouteItemId()} type="article" />;
}

export function RussianNewsDetailRoute() {
  return <ArticleDetailExperience id={useRouteItemId()} type="russianNews" />;
}

const WAITING = {
  article: { title: '正在加载文章', body: '请稍候，正在读取文章详情。' },
  russianNews: { title: '正在加载新闻', body: '请稍候，正在读取新闻详情。' },
};

function ArticleDetailExperience({ id, type }: { id: string; type: ArticleType }) {
  const asker = useAsker();
  const detail = useQuery({
    ...buildArticleDetailQuery(type, asker, id),
    // Unwraps the answer, since the frame expects the item itself, with its title, as the query's
    // data.
    select: ({ article }) => article,
  });
  // The reader is keyed by id, so another article mounts a new reader instead of taking over the
  // state of the last one.
  return (
    <LearningDetailFrame
      type={type}
      id={id}
      query={detail}
      canAsk={type === 'russianNews' || asker.accessToken !== null}
      waiting={WAITING[type]}
    >
      {(article, look) => (
        <ArticleReader key={id} article={article} type={type} look={look} onRefresh={detail.refetch} />
      )}
    </LearningDetailFrame>
  );
}
