import { useEffect, useRef, useState } from 'react';

import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import { useLeaving } from '@/platform/useLeaving';
import type { SignedInLearner } from '@/session/asker';
import {
  AI_DUBBING_AUDIO_NOT_FOUND,
  type AiDubbingLocalHistoryRecord,
  resolveAiDubbingLocalAudioUri,
} from '@/storage/aiDubbingLocalHistory';
import { shareAiDubbingLocalAudio } from './shareAiDubbingLocalAudio';
import type { useAiDubbingLocalHistory } from './useAiDubbingLocalHistory';

type RecordActionsOptions = {
  learner: SignedInLearner;
  history: ReturnType<typeof useAiDubbingLocalHistory>;
  onFailure: (title: string, failure: unknown) => void;
};

/** Plays and shares records from the phone. A file that has gone from there is fetched again first. */
export function useRecordActions({ learner, history, onFailure }: RecordActionsOptions) {
  const [track, setTrack] = useState<CommonAudioFileTrack>();
  const [restoringIds, setRestoringIds] = useState<readonly string[]>([]);
  const [pressed] = useState(() => new Set<string>());
  const latestPlay = useRef(0);
  // What is still being fetched is played at another press.
  useLeaving(() => {
    latestPlay.current += 1;
  });
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  async function resolveOrRestoreLocalAudio(record: AiDubbingLocalHistoryRecord): Promise<string> {
    const place = { userId: learner.userId, id: record.id };
    try {
      return await resolveAiDubbingLocalAudioUri(place);
    } catch (failure) {
      if (failure instanceof Error && failure.message !== AI_DUBBING_AUDIO_NOT_FOUND) throw failure;
    }
    setRestoringIds((ids) => [...ids, record.id]);
    await history
      .retryDownload(record)
      .finally(() => setRestoringIds((ids) => ids.filter((id) => id !== record.id)));
    return resolveAiDubbingLocalAudioUri(place);
  }

  /** A second press on a button does nothing while the first one is at work. */
  async function act(
    record: AiDubbingLocalHistoryRecord,
    failureTitle: string,
    use: (localUri: string) => void | Promise<void>,
  ): Promise<void> {
    const press = `${failureTitle} ${record.id}`;
    if (pressed.has(press)) return;
    pressed.add(press);
    await resolveOrRestoreLocalAudio(record)
      // A screen that has closed meanwhile opens no sheet over the next one.
      .then((localUri) => (isOpen.current ? use(localUri) : undefined))
      .catch((failure: unknown) => onFailure(failureTitle, failure))
      .finally(() => pressed.delete(press));
  }

  return {
    /** What the player holds: a new one at each press, so that a loaded record starts again. */
    track,
    /** The records whose files are being fetched. */
    restoringIds,
    playProject(record: AiDubbingLocalHistoryRecord): Promise<void> {
      const play = (latestPlay.current += 1);
      return act(record, '播放失败', (sourceUri) => {
        if (play !== latestPlay.current) return;
        setTrack({ kind: 'audio', id: record.id, title: record.title, subtitle: '系统配音', sourceUri });
      });
    },
    downloadProject: (record: AiDubbingLocalHistoryRecord) =>
      act(record, '下载失败', (localUri) => shareAiDubbingLocalAudio({ localUri, title: record.title })),
    unload() {
      latestPlay.current += 1;
      setTrack(undefined);
    },
  };
}
