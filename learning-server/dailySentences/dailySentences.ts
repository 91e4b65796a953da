import path from 'node:path';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { getReadingArticleSourceHash } from '../../src/contracts';
import type {
  DailyFollowReadingHistoryItem,
  DailyFollowReadingSentence,
  DailyFollowReadingToday,
} from '../../src/reading/dailyFollowReading/dailyFollowReadingRecords';
import { ApiError } from '../apiError';
import { readFolderBlocks, splitHead } from '../contentText';
import { cutPage, type PageQuery } from '../cutPage';
import { registerFavorites } from '../favorites';
import { registerFollowReading } from '../followReading/followReading';
import { createSavedItems } from '../savedItems';
import { sendPart } from '../sendPart';
import { speak } from '../speech/speak';
import type { World } from '../world';

declare module '../world' {
  interface World {
    dailySentences: ReturnType<typeof createDailySentences>;
  }
}

type Sentence = Omit<DailyFollowReadingSentence, 'audioPlaybackUrl'> & {
  /** With its stress marks. */
  spokenText: string;
};

const SENTENCES_A_DAY = 4;
const EARLIER_DAYS = 45;
const DAY_MS = 86_400_000;
/** The day changes at midnight in China. */
const TIME_ZONE_MS = 8 * 3_600_000;
/** They are written down from easy to hard. In steps of this size, all of them come once, and well mixed. */
const STEP = 17;

/** Days are counted from 1970. */
const countDays = () => Math.floor((Date.now() + TIME_ZONE_MS) / DAY_MS);

export function createDailySentences() {
  const sentences = readFolderBlocks(path.join(__dirname, 'content')).map(
    ({ head, lines }, place): Sentence => {
      const [russianText = '', chineseText = ''] = splitHead(head);
      return {
        id: `sentence-${place + 1}`,
        russianText,
        chineseText,
        spokenText: lines[0] ?? russianText,
        sourceHash: getReadingArticleSourceHash(russianText),
      };
    },
  );
  /** The day's own sentence first, then one from each other part of the list: none comes on two days running. */
  const listSentences = (day: number) =>
    Array.from({ length: SENTENCES_A_DAY }, (_, part) => {
      const place = day * STEP + Math.floor((part * sentences.length) / SENTENCES_A_DAY);
      return sentences[place % sentences.length]!;
    });

  return {
    /** The speech of the day's sentences is still being made. */
    isPreparing: false,
    saved: createSavedItems(),
    listToday: () => listSentences(countDays()),
    /** The own sentence of each earlier day, yesterday's first. */
    listEarlier: () =>
      Array.from({ length: EARLIER_DAYS }, (_, place) => {
        const day = countDays() - 1 - place;
        const dateKey = new Date(day * DAY_MS).toISOString().slice(0, 10);
        return { sentence: listSentences(day)[0]!, dateKey };
      }),
    find: (id: string) => sentences.find((sentence) => sentence.id === id),
  };
}

export function registerDailySentences(api: FastifyInstance, world: World): void {
  const { dailySentences, learners, writes } = world;
  const basePath = '/daily-follow-reading';

  function describe(
    request: FastifyRequest,
    { spokenText, ...sentence }: Sentence,
  ): DailyFollowReadingSentence {
    const server = `${request.protocol}://${request.host}${api.prefix}`;
    return { ...sentence, audioPlaybackUrl: `${server}${basePath}/media/${sentence.id}.mp3` };
  }

  api.get(`${basePath}/today`, async (request): Promise<DailyFollowReadingToday> => {
    if (dailySentences.isPreparing) {
      throw new ApiError(503, '今日语音尚未生成完毕。', 'daily-follow-reading-preparing');
    }
    return { items: dailySentences.listToday().map((sentence) => describe(request, sentence)) };
  });
  api.get<{ Querystring: PageQuery }>(`${basePath}/history`, async (request) => {
    learners.require(request);
    const earlier = dailySentences
      .listEarlier()
      .map(({ sentence, dateKey }): DailyFollowReadingHistoryItem => ({
        ...describe(request, sentence),
        dateKey,
      }));
    return cutPage(earlier, request.query);
  });
  api.post<{ Params: { id: string }; Body: { idempotencyKey: string } }>(
    `${basePath}/sentences/:id/preview`,
    async (request) => {
      const learner = learners.require(request);
      if (!dailySentences.find(request.params.id))
        throw new ApiError(404, '语句不存在。', 'sentence-not-found');
      return writes.answerOnce(learner, request.body.idempotencyKey, () => ({ recorded: true }));
    },
  );
  registerFavorites(api, world, {
    listPath: `${basePath}/favorites`,
    itemPath: `${basePath}/sentences/:id/favorite`,
    idName: 'sentenceId',
    stateName: 'favorited',
    saved: dailySentences.saved,
    find(id, request) {
      const sentence = dailySentences.find(id);
      return sentence && describe(request, sentence);
    },
  });
  registerFollowReading(api, world, {
    itemPath: `${basePath}/sentences/:id`,
    findSentence: (id) => dailySentences.find(id)?.russianText,
  });
  api.get<{ Params: { file: string } }>(`${basePath}/media/:file`, async (request, reply) => {
    const sentence = dailySentences.find(request.params.file.replace('.mp3', ''));
    if (!sentence) throw new ApiError(404, 'No such object');
    const { mp3 } = await speak([{ text: sentence.spokenText, voice: 'woman' }]);
    return sendPart(request, reply.type('audio/mpeg'), mp3);
  });
}
