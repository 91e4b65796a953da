/*
 * Lists podcast episodes, describes one with its subtitles and plays its sound. The episodes are
 * read from the content folder once, when createPodcasts runs, and the routes reach them through
 * world.podcasts. The list gets by with an estimated duration, while the detail and the media
 * route both call speak on the episode's script, so cues and sound come from the same input.
 * Favorites and follow-reading are registered from shared modules, which are given the lookups
 * they need.
 */
import path from 'node:path';
import type { FastifyInstance } from 'fastify';
import type { Podcast, PodcastDetail, PodcastSubtitleCue } from '../../src/reading/readingRecords';
import { ApiError } from '../apiError';
import { cutPage, type PageQuery } from '../cutPage';
import { registerFavorites } from '../favorites';
import { registerFollowReading } from '../followReading/followReading';
import { createSavedItems } from '../savedItems';
import { sendPart } from '../sendPart';
import { speak } from '../speech/speak';
import type { World } from '../world';
import { type Episode, estimateDurationMs, readEpisodes } from './episodes';

declare module '../world' {
  interface World {
    podcasts: ReturnType<typeof createPodcasts>;
  }
}

type ChangeCue = (cue: PodcastSubtitleCue) => PodcastSubtitleCue;

export function createPodcasts() {
  const episodes = readEpisodes(path.join(__dirname, 'content'));
  const cueChanges = new Map<string, ChangeCue>();
  const find = (id: string) => episodes.find((episode) => episode.id === id);

  function describe(episode: Episode): Podcast {
    // The duration is estimated from the text, so that a list need not wait until each episode has
    // been spoken.
    return {
      id: episode.id,
      title: episode.title,
      chineseTitle: episode.chineseTitle,
      durationMs: estimateDurationMs(episode),
      selectedVocabularyCount: episode.studyWords.length,
      createdAt: episode.publishedAt,
      updatedAt: episode.publishedAt,
    };
  }

  return {
    saved: createSavedItems(),
    list: () => episodes.map(describe),
    // Handed on below as a bare function, as findLine is, so neither may use this. The find called
    // inside is the constant above, not this method.
    find(id: string): Podcast | undefined {
      const episode = find(id);
      return episode && describe(episode);
    },
    findLine: (id: string, index: number) => find(id)?.lines[index]?.russian,
    findScript: (id: string) => find(id)?.script,
    /** With the times of what is heard, so the first one to ask waits for the speech. */
    async findDetail(id: string): Promise<PodcastDetail | undefined> {
      const episode = find(id);
      if (!episode) return undefined;
      const { durationMs, pieces } = await speak(episode.script);
      const changeCue = cueChanges.get(id) ?? ((cue) => cue);
      // The measured duration must follow the spread, or the estimate from describe would replace
      // it.
      return {
        ...describe(episode),
        durationMs,
        audioPlaybackUrl: `/podcasts/media/${id}.mp3`,
        subtitleCues: episode.lines.map(({ russian, chinese }, index) => {
          const { startMs, endMs } = pieces[index]!;
          // The change is applied to fresh cues at each request, so it never builds on its own
          // earlier result.
          return changeCue({ index, startMs, endMs, russianText: russian, chineseText: chinese });
        }),
        vocabularyItems: episode.studyWords.map(({ word, definition }) => ({
          id: `${id}:${word}`,
          word,
          definitionPreview: definition,
        })),
      };
    },
    /** Gives an episode cues such as other servers send: in seconds, with gaps, or overlapping. */
    changeCues: (id: string, change: ChangeCue) => void cueChanges.set(id, change),
  };
}

export function registerPodcasts(api: FastifyInstance, world: World): void {
  const { podcasts } = world;

  api.get<{ Querystring: PageQuery & { keyword?: string } }>('/podcasts', async ({ query }) => {
    // Without a keyword this is the empty string, which every title includes, so the whole list is
    // found.
    const keyword = (query.keyword ?? '').toLowerCase();
    const found = podcasts
      .list()
      .filter(({ title, chineseTitle }) => `${title} ${chineseTitle}`.toLowerCase().includes(keyword));
    return cutPage(found, query);
  });
  registerFavorites(api, world, {
    listPath: '/podcasts/favorites',
    itemPath: '/podcasts/:id/favorite',
    idName: 'podcastId',
    saved: podcasts.saved,
    find: podcasts.find,
  });
  registerFollowReading(api, world, { itemPath: '/podcasts/:id', findSentence: podcasts.findLine });
  // Fastify prefers a fixed path to a parameter, so "/podcasts/favorites" is not taken for an
  // episode's id.
  api.get<{ Params: { id: string } }>('/podcasts/:id', async ({ params }) => {
    const podcast = await podcasts.findDetail(params.id);
    if (!podcast) throw new ApiError(404, '这集播客不存在或已归档。', 'podcast-not-found');
    return { podcast };
  });
  api.get<{ Params: { file: string } }>('/podcasts/media/:file', async (request, reply) => {
    // Undoes the ending that findDetail puts into audioPlaybackUrl.
    const script = podcasts.findScript(request.params.file.replace('.mp3', ''));
    if (!script) throw new ApiError(404, 'No such object');
    const { mp3 } = await speak(script);
    return sendPart(request, reply.type('audio/mpeg'), mp3);
  });
}
