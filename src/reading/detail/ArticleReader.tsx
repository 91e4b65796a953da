import { useEffect } from 'react';

import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { usePreparedPageAudioTracks } from '@/audio/usePreparedPageAudioTracks';
import { useAsker } from '@/session/asker';
import { saveReadingArticleHistoryItem } from '@/storage/readingArticleHistory';
import { saveRussianNewsHistoryItem } from '@/storage/russianNewsHistory';
import { buildArticleTracks, getArticleSegmentation } from '../articlePlaybackTracks';
import type { ArticleType, RussianNewsArticleDetail } from '../readingRecords';
import { useReadingArticleTimingPrefetch } from '../spokenWord/readingArticleTimingQueries';
import { ArticlePlayback } from './ArticlePlayback';
import type { LearningDetailLook } from './LearningDetailFrame';

export type ArticleReaderProps = {
  article: RussianNewsArticleDetail;
  type: ArticleType;
  look: LearningDetailLook;
  /** Asks for the article again, for fresh addresses of its audio. */
  onRefresh: () => Promise<unknown>;
};

/** An article, once all its audio is on the device. */
export function ArticleReader({ article, type, look, onRefresh }: ArticleReaderProps) {
  const asker = useAsker();
  // News is the same for everybody: its audio is fetched without a token.
  const accessToken = type === 'article' ? asker.accessToken : null;
  const tracks = buildArticleTracks(type, article, accessToken);
  const prepared = usePreparedPageAudioTracks(tracks, accessToken);
  useReadingArticleTimingPrefetch(tracks, type);
  useEffect(() => rememberVisit(type, article), [type, article]);

  return (
    <PageAudioResourceGate items={prepared.items} manager={prepared.manager} mode="all">
      <ArticlePlayback
        article={article}
        type={type}
        look={look}
        segmentation={getArticleSegmentation(type, article)}
        tracks={prepared.tracks}
        onRefresh={onRefresh}
      />
    </PageAudioResourceGate>
  );
}

/** A failure costs no more than the entry. */
function rememberVisit(type: ArticleType, article: RussianNewsArticleDetail): void {
  const save = type === 'article' ? saveReadingArticleHistoryItem : saveRussianNewsHistoryItem;
  save(article).catch(() => {});
}
