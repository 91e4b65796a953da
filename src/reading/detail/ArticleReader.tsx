import { useEffect } from 'react';

import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { usePreparedPageAudioTracks } from '@/audio/usePreparedPageAudioTracks';
import { useAsker } from '@/session/asker';
import { saveReadingArticleHistoryItem } from '@/storage/readingArticleHistory';
import { saveRussianNewsHistoryItem } from '@/storage/russianNewsHistory';
import { buildArticlePlaybackTracks } from '../articlePlaybackTracks';
import type { ReadingSegmentation } from '../readingPlaybackBlocks';
import type { LearningDetailType, RussianNewsArticleDetail } from '../readingRecords';
import { ArticlePlayback } from './ArticlePlayback';
import type { LearningDetailLook } from './LearningDetailFrame';

export type ArticleType = Exclude<LearningDetailType, 'podcast'>;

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
  const segmentation: ReadingSegmentation =
    type === 'russianNews' && article.segmentationMode === 'sentence' ? 'sentence' : 'paragraph';
  const tracks = buildArticlePlaybackTracks({
    articleId: article.id,
    title: article.title,
    content: article.contentJson,
    audioSegments: article.audioSegments,
    segmentation,
    requestHeaders: accessToken ? { Authorization: `Bearer ${accessToken}` } : undefined,
  });
  const prepared = usePreparedPageAudioTracks(tracks, accessToken);
  useEffect(() => rememberVisit(type, article), [type, article]);

  return (
    <PageAudioResourceGate items={prepared.items} manager={prepared.manager} mode="all">
      <ArticlePlayback
        article={article}
        type={type}
        look={look}
        segmentation={segmentation}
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
