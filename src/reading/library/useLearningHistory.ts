import { useCallback, useState } from 'react';
import { useAppFocusEffect } from '@/platform/router';
import type { LearningHistory } from './learningLibrary';

/** What was opened lately, read anew whenever the screen comes to the front; nothing before the first reading. */
export function useLearningHistory<Item, Visit extends Item>({ load, save }: LearningHistory<Item, Visit>) {
  const [visits, setVisits] = useState<Visit[]>();

  const readVisits = useCallback(() => {
    let isInFront = true;
    const show = (read: Visit[]) => isInFront && setVisits(read);
    load().then(show, () => show([]));
    return () => {
      isInFront = false;
    };
  }, [load]);
  useAppFocusEffect(readVisits);

  return {
    visits,
    /** Doesn't wait, and a failure costs no more than the entry. */
    remember: (item: Item | Visit) => void save(item).then(setVisits, () => {}),
  };
}
