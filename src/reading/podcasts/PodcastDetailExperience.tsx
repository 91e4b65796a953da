/*
 * Loads the podcast that the route names and turns it into what the playback needs. The route
 * hands its query to the shared detail frame, together with a skeleton, a failure text and a
 * function that draws the episode. The episode builds the audio track, brings the cue times to
 * milliseconds and passes both on with the look and the refetch.
 */
import { useQuery } from '@tanstack/react-query';

import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import { AppStack } from '@/platform/router';
import { type LearningDetailLook, LearningDetailFrame } from '../detail/LearningDetailFrame';
import { learningDetailTexts } from '../detail/learningDetailTexts';
import { useRouteItemId } from '../detail/useRouteItemId';
import { buildPodcastDetailQuery } from '../learningQueries';
import { MobilePodcastApiError } from '../podcastsApi';
import type { PodcastDetail } from '../readingRecords';
import { normalizePodcastSubtitleCueTiming } from './podcastCues';
import { PodcastDetailSkeleton } from './PodcastDetailSkeleton';
import { PodcastPlayback } from './PodcastPlayback';

/**
 * Another id gives the episode another key, so React mounts it afresh: no chosen tab, retained cue
 * or seek preview passes from one podcast to the next.
 */
export function PodcastDetailRoute() {
  const id = useRouteItemId();
  const detail = useQuery({ ...buildPodcastDetailQuery(id), select: ({ podcast }) => podcast });
  return (
    <>
      {/* A finger that moves along the player must not leave the page. */}
      <AppStack.Screen options={{ gestureEnabled: false }} />
      <LearningDetailFrame
        type="podcast"
        id={id}
        query={detail}
        waiting={<PodcastDetailSkeleton />}
        failure={describeFailure}
      >
        {(podcast, look) => <Episode key={id} podcast={podcast} look={look} onRefresh={detail.refetch} />}
      </LearningDetailFrame>
    </>
  );
}

function describeFailure(failure: Error) {
  const { title, body } = learningDetailTexts.podcast.failure;
  // An API error speaks with its own message unless that is blank: trim() then gives an empty
  // string, which is falsy, and the general text steps in. Other errors show the general text.
  return { title, body: (failure instanceof MobilePodcastApiError && failure.message.trim()) || body };
}

type EpisodeProps = { podcast: PodcastDetail; look: LearningDetailLook; onRefresh: () => Promise<unknown> };

/** Prepares once what the playback reads twenty times a second. */
function Episode({ podcast, ...playback }: EpisodeProps) {
  const { id, title, chineseTitle, durationMs, audioPlaybackUrl } = podcast;
  // The track counts in seconds and the record in milliseconds, so 95,500 becomes 95.5. A negative
  // length becomes 0.
  const track: CommonAudioFileTrack = {
    id: `podcast:${id}`,
    kind: 'audio',
    title: title.trim() || '播客',
    subtitle: chineseTitle,
    sourceUri: audioPlaybackUrl,
    // Stays the same when the episode comes with a fresh address: the player plays on.
    sourceHash: id,
    durationSeconds: Math.max(0, durationMs / 1000),
  };
  // The length helps to tell the unit of the cues: an end of 1790 in an episode of 1,800,000 ms is
  // read as seconds and multiplied by 1000.
  const cues = normalizePodcastSubtitleCueTiming(podcast.subtitleCues, durationMs);
  return <PodcastPlayback podcast={podcast} cues={cues} track={track} {...playback} />;
}
