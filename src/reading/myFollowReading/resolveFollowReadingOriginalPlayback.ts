import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import type { AskerToken } from '@/session/asker';
import { beginnerVillageCacheKey, readBeginnerVillageCache } from '@/storage/beginnerVillageCache';
import type { FollowReadingHistoryRecord } from '@/storage/followReadingHistory';
import { buildArticleTracks } from '../articlePlaybackTracks';
import {
  fetchDailyFollowReadingHistory,
  fetchDailyFollowReadingToday,
} from '../dailyFollowReading/dailyFollowReadingApi';
import type { DailyFollowReadingSentence } from '../dailyFollowReading/dailyFollowReadingRecords';
import { normalizePodcastSubtitleCueTiming, resolvePodcastCueSegmentEndMs } from '../podcasts/podcastCues';
import { fetchPodcastDetail } from '../podcastsApi';
import { fetchReadingArticleDetail } from '../readingArticlesApi';
import { fetchRussianNewsArticleDetail } from '../russianNewsApi';

export type FollowReadingOriginalPlayback = {
  track: CommonAudioFileTrack;
  /** Where the sentence stands in an episode; other recordings hold nothing else. */
  cue?: { startMs: number; endMs: number };
};

type Sentence = Pick<FollowReadingHistoryRecord, 'userId' | 'targetType' | 'targetId' | 'segmentIndex'>;

/** The phone keeps only the learner's recording, so the speaker's is looked up where the sentence came from. */
export async function resolveFollowReadingOriginalPlayback(
  sentence: Sentence,
  accessToken: AskerToken,
): Promise<FollowReadingOriginalPlayback> {
  const playback = await findPlayback(sentence, accessToken);
  if (!playback?.track.sourceUri) throw new Error('FOLLOW_READING_ORIGINAL_AUDIO_UNAVAILABLE');
  return playback;
}

async function findPlayback(
  { userId, targetType, targetId, segmentIndex }: Sentence,
  accessToken: AskerToken,
): Promise<FollowReadingOriginalPlayback | undefined> {
  switch (targetType) {
    case 'readingArticle': {
      const { article } = await fetchReadingArticleDetail(targetId, accessToken);
      const tracks = buildArticleTracks('article', article, accessToken);
      return findSegment(tracks, segmentIndex);
    }
    case 'russianNewsArticle': {
      const { article } = await fetchRussianNewsArticleDetail(targetId);
      return findSegment(buildArticleTracks('russianNews', article, null), segmentIndex);
    }
    case 'podcast':
      return findPodcastCue(targetId, segmentIndex);
    case 'dailySentence': {
      const sentence = await findDailySentence(targetId, accessToken);
      return sentence && { track: buildTrack(sentence.audioPlaybackUrl, sentence.sourceHash) };
    }
    case 'beginnerSentence': {
      const village = await readBeginnerVillage(userId);
      const dialogues = Object.values(village?.dialogueDetails ?? {});
      const sentences = dialogues.flatMap((dialogue) => dialogue?.utterances ?? []);
      return findBeginnerTrack(sentences, targetId, ({ audioUrl }) => audioUrl);
    }
    case 'beginnerAlphabetExample': {
      const village = await readBeginnerVillage(userId);
      return findBeginnerTrack(village?.alphabet ?? [], targetId, ({ exampleAudioUrl }) => exampleAudioUrl);
    }
  }
}

/** It leaves on the phone what was read aloud there. */
const readBeginnerVillage = (userId: string) => readBeginnerVillageCache(beginnerVillageCacheKey(userId));

function findBeginnerTrack<Item extends { id: string }>(
  items: Item[],
  id: string,
  getAudioUrl: (item: Item) => string | null | undefined,
) {
  const item = items.find((each) => each.id === id);
  return item && { track: buildTrack(getAudioUrl(item) ?? '', id) };
}

function findSegment(tracks: ReturnType<typeof buildArticleTracks>, segmentIndex: number) {
  const track = tracks.find((segment) => segment.segmentIndex === segmentIndex);
  return track && { track };
}

async function findPodcastCue(id: string, index: number): Promise<FollowReadingOriginalPlayback | undefined> {
  const { podcast } = await fetchPodcastDetail(id);
  const cues = normalizePodcastSubtitleCueTiming(podcast.subtitleCues, podcast.durationMs);
  const cue = cues.find((each) => each.index === index);
  if (!cue || cue.endMs <= cue.startMs) return undefined;
  return {
    track: buildTrack(podcast.audioPlaybackUrl, id),
    cue: { startMs: cue.startMs, endMs: resolvePodcastCueSegmentEndMs(cue, cues) },
  };
}

/** Today, or on an earlier day. */
async function findDailySentence(
  id: string,
  accessToken: AskerToken,
): Promise<DailyFollowReadingSentence | undefined> {
  const isWanted = (sentence: DailyFollowReadingSentence) => sentence.id === id;
  // Today's speech may still be being made, which says nothing of earlier days.
  const today = await fetchDailyFollowReadingToday().catch(() => undefined);
  const sentence = today?.items.find(isWanted);
  if (sentence || !accessToken) return sentence;

  for (let page = 1, totalPages = 1; page <= totalPages; page += 1) {
    const { items, meta } = await fetchDailyFollowReadingHistory(accessToken, page);
    const earlier = items.find(isWanted);
    if (earlier) return earlier;
    totalPages = meta?.totalPages ?? 1;
  }
}

function buildTrack(sourceUri: string, sourceHash: string): CommonAudioFileTrack {
  return { id: 'original', kind: 'audio', title: '原文', sourceUri, sourceHash };
}
