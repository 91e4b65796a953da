import path from 'node:path';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { ApiError } from '../apiError';
import { cutPage, type PageQuery } from '../cutPage';
import { registerFavorites } from '../favorites';
import { registerFollowReading } from '../followReading/followReading';
import { sendPart } from '../sendPart';
import { speak } from '../speech/speak';
import type { World } from '../world';
import { createArticleShelf, type ArticleShelf } from './articles';

declare module '../world' {
  interface World {
    reading: ReturnType<typeof createReading>;
  }
}

export function createReading() {
  return {
    articles: createArticleShelf(path.join(__dirname, 'content/articles'), '/reading/media'),
    news: createArticleShelf(path.join(__dirname, 'content/news'), '/russian-news/media'),
  };
}

export function registerReading(api: FastifyInstance, world: World): void {
  const { articles, news } = world.reading;
  registerShelf(api, world, '/reading', articles);
  registerShelf(api, world, '/russian-news', news);

  // What is said of an article is for learners; the news is for everybody.
  registerMedia(api, '/reading/media', articles, 'woman', (request) => world.learners.require(request));
  registerMedia(api, '/russian-news/media', news, 'man', () => {});
}

type ListQuery = PageQuery & { keyword?: string; tags?: string | string[] };

function registerShelf(api: FastifyInstance, world: World, basePath: string, shelf: ArticleShelf): void {
  api.get<{ Querystring: ListQuery }>(`${basePath}/articles`, async ({ query }) => {
    const keyword = (query.keyword ?? '').toLowerCase();
    const tags = [query.tags ?? []].flat();
    const found = shelf
      .list()
      .filter((article) => tags.every((tag) => article.tags?.includes(tag)))
      .filter(({ title, titleTranslation, summary, plainTextPreview }) =>
        [title, titleTranslation, summary, plainTextPreview].join(' ').toLowerCase().includes(keyword),
      );
    return cutPage(found, query);
  });
  api.get<{ Params: { id: string } }>(`${basePath}/articles/:id`, async ({ params }) => {
    const article = shelf.findDetail(params.id);
    if (!article) throw new ApiError(404, '文章不存在或已下线。', 'article-not-found');
    return { article };
  });
  registerFavorites(api, world, {
    listPath: `${basePath}/favorites`,
    itemPath: `${basePath}/articles/:id/favorite`,
    idName: 'articleId',
    saved: shelf.saved,
    find: shelf.find,
  });
  registerFollowReading(api, world, {
    itemPath: `${basePath}/articles/:id`,
    findSentence: (id, segmentIndex) => shelf.findSegment(id, segmentIndex)?.sourceText,
  });
}

/** The speech of each segment, and when its words are heard: both are made when somebody asks for one of them. */
function registerMedia(
  api: FastifyInstance,
  mediaPath: string,
  shelf: ArticleShelf,
  voice: 'woman' | 'man',
  checkAccess: (request: FastifyRequest) => void,
): void {
  async function speakSegment(request: FastifyRequest<{ Params: { id: string; segmentIndex: string } }>) {
    checkAccess(request);
    const { id, segmentIndex } = request.params;
    const segment = shelf.findSegment(id, Number(segmentIndex));
    if (!segment) throw new ApiError(404, 'No such object');
    const recording = await speak([{ text: segment.sourceText, voice }]);
    return { segment, recording };
  }

  api.get<{ Params: { id: string; segmentIndex: string } }>(
    `${mediaPath}/:id/:segmentIndex(\\d+).mp3`,
    async (request, reply) => {
      const { recording } = await speakSegment(request);
      return sendPart(request, reply.type('audio/mpeg'), recording.mp3);
    },
  );
  api.get<{ Params: { id: string; segmentIndex: string } }>(
    `${mediaPath}/:id/:segmentIndex(\\d+).json`,
    async (request) => {
      const { segment, recording } = await speakSegment(request);
      const [{ endMs, words } = { endMs: 0, words: [] }] = recording.pieces;
      return {
        version: 1,
        provider: 'azure_speech',
        voice,
        sourceHash: segment.sourceHash,
        segmentIndex: segment.segmentIndex,
        words: words.map(({ text, offsetMs }, place) => ({
          text,
          offsetMs,
          durationMs: (words[place + 1]?.offsetMs ?? endMs) - offsetMs,
        })),
        visemes: [],
      };
    },
  );
}
