import { useEffect, useRef, useState } from 'react';

import type { Asker } from '@/session/asker';
import {
  deletePhotoSolverHistoryRecord,
  loadPhotoSolverHistory,
  type PhotoSolverHistoryRecord,
  releasePhotoSolverHistoryImageUri,
} from '@/storage/photoSolverHistory';
import { readSolvedTask, type SolvedTask } from './solvedQuestion';

type SolverRecord = PhotoSolverHistoryRecord<SolvedTask>;

/** The learner's records, none until they are read. Their pictures are held in memory, so each is let go in its time. */
export function usePhotoSolverHistory({ userId, accessToken }: Asker) {
  const isKnown = accessToken !== undefined;
  const [loaded, setLoaded] = useState<{ userId: string; records: SolverRecord[] }>();
  const heldUris = useRef(new Set<string>());

  useEffect(() => {
    if (!isKnown) return;
    let isWanted = true;
    const held = heldUris.current;
    loadPhotoSolverHistory<SolvedTask>({ userId }).then(
      (records) => {
        if (!isWanted) return records.forEach(({ imageUri }) => releasePhotoSolverHistoryImageUri(imageUri));
        records.forEach(({ imageUri }) => held.add(imageUri));
        const solved = records.flatMap((record) => {
          const task = readSolvedTask(record.task);
          return task ? { ...record, task } : [];
        });
        setLoaded({ userId, records: solved });
      },
      () => isWanted && setLoaded({ userId, records: [] }),
    );
    return () => {
      isWanted = false;
      held.forEach(releasePhotoSolverHistoryImageUri);
      held.clear();
    };
  }, [userId, isKnown]);

  async function remove({ id, imageUri }: SolverRecord) {
    await deletePhotoSolverHistoryRecord({ userId, id });
    releasePhotoSolverHistoryImageUri(imageUri);
    heldUris.current.delete(imageUri);
    setLoaded(
      (present) => present && { ...present, records: present.records.filter((each) => each.id !== id) },
    );
  }

  return {
    records: loaded?.userId === userId ? loaded.records : undefined,
    /** A record that can't be deleted stays in the list. */
    forget: (record: SolverRecord) => void remove(record).catch(() => {}),
  };
}
