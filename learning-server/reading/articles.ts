import fs from 'node:fs';
import path from 'node:path';
import {
  extractReadingArticlePlainText,
  extractReadingArticleSourceSegments,
  extractRussianNewsSourceSegments,
  tokenizeRussianText,
} from '../../src/contracts';
import type {
  ArticleAudioSegment,
  RussianNewsArticle,
  RussianNewsArticleDetail,
} from '../../src/reading/readingRecords';
import type { Sent } from '../sent';
import { createSavedItems } from '../savedItems';
import { parseArticleText, type ArticleText } from './articleText';

type Article = ArticleText & { id: string; publishedAt: string };

const DAY_MS = 86_400_000;
const PREVIEW_LENGTH = 120;

function buildArticle(id: string, text: string): Article {
  const parsed = parseArticleText(text);
  const publishedAt = new Date(Date.now() - Number(parsed.head.daysAgo ?? 0) * DAY_MS).toISOString();
  return { ...parsed, id, publishedAt };
}

export type ArticleShelf = ReturnType<typeof createArticleShelf>;

/** The articles or the news, the newest first. `mediaPath` is where their sound lies. */
export function createArticleShelf(folder: string, mediaPath: string) {
  const articles = fs
    .readdirSync(folder)
    .filter((name) => name.endsWith('.txt'))
    .map((name) => buildArticle(name.replace('.txt', ''), fs.readFileSync(path.join(folder, name), 'utf8')))
    .sort((a, b) => b.publishedAt.localeCompare(a.publishedAt));
  const changes = new Map<string, Partial<ArticleAudioSegment>>();
  const find = (id: string) => articles.find((article) => article.id === id);

  function listSegments({ head, title, contentJson }: Article) {
    const extract =
      head.segmentation === 'sentence'
        ? extractRussianNewsSourceSegments
        : extractReadingArticleSourceSegments;
    return extract({ title, contentJson });
  }

  function describe({ id, head, title, publishedAt, ...text }: Article): RussianNewsArticle {
    const plainText = extractReadingArticlePlainText(text.contentJson);
    return {
      id,
      title,
      titleTranslation: text.translationSegments[0]?.translationText,
      summary: head.summary ?? null,
      plainTextPreview: plainText.replace(/\s+/g, ' ').slice(0, PREVIEW_LENGTH),
      publishedAt,
      wordCount: tokenizeRussianText(plainText).filter(({ kind }) => kind === 'word').length,
      tags: head.tags?.split(', ') ?? [],
      sourceSite: head.site ?? null,
      sourceAuthor: head.author ?? null,
    };
  }

  return {
    saved: createSavedItems(),
    list: () => articles.map(describe),
    find(id: string): RussianNewsArticle | undefined {
      const article = find(id);
      return article && describe(article);
    },
    findDetail(id: string): Sent<RussianNewsArticleDetail> | undefined {
      const article = find(id);
      if (!article) return undefined;
      const audioSegments = listSegments(article).map(({ segmentIndex, sourceHash }) => {
        const file = `${mediaPath}/${id}/${segmentIndex}`;
        return {
          segmentIndex,
          status: 'completed',
          playbackUrl: `${file}.mp3`,
          timingUrl: `${file}.json`,
          sourceHash,
          synthesizedAt: article.publishedAt,
          durationMs: null,
          ...changes.get(`${id}/${segmentIndex}`),
        };
      });
      const { contentJson, translationSegments, head } = article;
      return {
        ...describe(article),
        contentJson,
        translationSegments,
        audioSegments,
        segmentationMode: head.segmentation,
      };
    },
    findSegment(id: string, segmentIndex: number) {
      const article = find(id);
      return article && listSegments(article)[segmentIndex];
    },
    /** Publishes a text of a test's own, in the format of the others. */
    publish: (id: string, text: string) => void articles.unshift(buildArticle(id, text)),
    /** Says something else of a segment's speech: that it was made of another text, or isn't made yet. */
    changeSpeech: (id: string, segmentIndex: number, change: Partial<ArticleAudioSegment>) =>
      void changes.set(`${id}/${segmentIndex}`, change),
  };
}
