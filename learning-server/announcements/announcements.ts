/*
 * Serves announcements from text files and pictures that are read once, when the module loads.
 * Each text's head gives its fields, and the rest is markdown whose picture paths become full URLs
 * at each request. What a learner has read is kept in the World as a set of ids; opening an
 * announcement adds to it, and the list and the unread mark look into it. A guest has no such set
 * and sees everything as read.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { ANNOUNCEMENT_PLATFORMS, isMemberOf } from '../../src/contracts';
import { ApiError } from '../apiError';
import { cutPage, type PageQuery } from '../cutPage';
import { getOrCreate } from '../getOrCreate';
import type { World } from '../world';

declare module '../world' {
  interface World {
    announcements: ReturnType<typeof createAnnouncements>;
  }
}

type Announcement = {
  id: string;
  title: string;
  summary: string;
  publishedAt: string;
  /** A file among the pictures; without one the announcement is not on the home screen. */
  carousel?: string;
  /**
   * Guests still find it in the list and the carousel; only opening it is refused.
   */
  isForLearnersOnly: boolean;
  /** Its pictures are named by their path in this folder. */
  markdown: string;
};

/**
 * Must stand above ANNOUNCEMENTS, whose texts are read with it while the module loads.
 */
const DAY_MS = 86_400_000;

/**
 * The names found here are the only ones that the picture endpoint can answer with, because it
 * looks into this map and not into the folder.
 */
const PICTURES = new Map(
  readdirSync(join(__dirname, 'pictures'))
    .filter((name) => name.endsWith('.png'))
    .map((name) => [name, readFileSync(join(__dirname, 'pictures', name))]),
);
/**
 * The newest first. ISO times in UTC sort by date when they are compared as text.
 */
const ANNOUNCEMENTS = readdirSync(join(__dirname, 'texts'))
  .map(readAnnouncement)
  .sort((a, b) => b.publishedAt.localeCompare(a.publishedAt));

/** A text begins with some lines "name: value" between two lines "---". */
function readAnnouncement(fileName: string): Announcement {
  // daysAgo has to be a number: without it the date is invalid, toISOString throws and the module
  // doesn't load.
  const text = readFileSync(join(__dirname, 'texts', fileName), 'utf8');
  // The head ends at the first line "---" after it begins, so such lines further down stay in the
  // markdown.
  const [, head = '', markdown = ''] = /^---\n(.*?)\n---\n(.*)$/s.exec(text) ?? [];
  // Each line is cut at its first ": " only. "title: A: B" gives "title" and "A: B"; the empty
  // third piece is ignored.
  const { title, summary, daysAgo, carousel, audience } = Object.fromEntries(
    head.split('\n').map((line) => line.split(/: (.*)/s)),
  );
  return {
    id: fileName.replace('.md', ''),
    title,
    summary,
    publishedAt: new Date(Date.now() - Number(daysAgo) * DAY_MS).toISOString(),
    carousel,
    isForLearnersOnly: audience === 'learners',
    markdown,
  };
}

export function createAnnouncements() {
  return { readIdsByLearner: new Map<string, Set<string>>() };
}

export function registerAnnouncements(api: FastifyInstance, { announcements, learners }: World): void {
  const picturesPath = `${api.prefix}/announcements/pictures`;
  // Built from the request, so the link leads to the host by which the application reached the
  // server.
  const pictureUrl = (request: FastifyRequest, name: string) =>
    `${request.protocol}://${request.host}${picturesPath}/${name}`;

  /** Whether each announcement counts as read. For a guest nothing can be remembered, so all do. */
  function describeReading(request: FastifyRequest): (id: string) => boolean {
    // The learner is looked up once for the request, and the function returned can then be asked
    // about many ids.
    const learner = learners.of(request);
    return (id) => !learner || (announcements.readIdsByLearner.get(learner.id)?.has(id) ?? false);
  }

  api.get('/announcements', { preHandler: requirePlatform }, async (request) => {
    const { items, meta: pagination } = cutPage(ANNOUNCEMENTS, request.query as PageQuery);
    const isRead = describeReading(request);
    return {
      items: items.map(({ id, title, summary, publishedAt }) => ({
        id,
        title,
        summary,
        publishedAt,
        read: isRead(id),
      })),
      pagination,
    };
  });

  api.get('/announcements/carousel', { preHandler: requirePlatform }, async (request) => ({
    items: ANNOUNCEMENTS.flatMap(({ id, title, carousel }) =>
      carousel ? { id, title, carouselImageUrl: pictureUrl(request, carousel) } : [],
    ),
  }));

  api.get('/announcements/unread', { preHandler: requirePlatform }, async (request) => {
    const isRead = describeReading(request);
    // For a guest this is false. For a learner it stays true until each announcement has been
    // opened, those outside the carousel too.
    return { hasUnread: ANNOUNCEMENTS.some(({ id }) => !isRead(id)) };
  });

  // Fastify prefers a fixed path to a parameter, so "carousel" and "unread" don't arrive here and
  // can't serve as file names of announcements.
  api.get('/announcements/:id', { preHandler: requirePlatform }, async (request) => {
    const { id } = request.params as { id: string };
    const announcement = ANNOUNCEMENTS.find((each) => each.id === id);
    if (!announcement) throw new ApiError(404, '公告不存在或已下线。', 'announcement-not-found');

    const learner = learners.of(request);
    if (announcement.isForLearnersOnly && !learner) {
      throw new ApiError(401, '请登录后查看这条公告。', 'login_required');
    }
    // Reading the text is what marks it as read. It comes after both refusals, and a second visit
    // changes nothing in the set.
    if (learner) getOrCreate(announcements.readIdsByLearner, learner.id, () => new Set()).add(id);
    const { title, publishedAt, markdown } = announcement;
    const markdownRendered = markdown.replace(
      /\(pictures\/([\w-]+\.png)\)/g,
      (_link, name: string) => `(${pictureUrl(request, name)})`,
    );
    return { announcement: { title, publishedAt, markdownRendered } };
  });

  // Asks for no platform, because the links made by pictureUrl don't carry one.
  api.get('/announcements/pictures/:name', async (request, reply) => {
    const picture = PICTURES.get((request.params as { name: string }).name);
    if (!picture) throw new ApiError(404, '图片不存在。', 'picture-not-found');
    return reply.type('image/png').header('Cache-Control', 'max-age=3600').send(picture);
  });
}

/**
 * Runs before the handler. Its error ends the request, for a missing platform as for an unknown
 * one.
 */
async function requirePlatform(request: FastifyRequest): Promise<void> {
  const { platform = '' } = request.query as Record<string, string>;
  if (!isMemberOf(ANNOUNCEMENT_PLATFORMS, platform)) {
    throw new ApiError(400, '缺少平台参数。', 'platform-required');
  }
}
