import { useEffect, useState } from 'react';

import { createPreference } from '@/storage/createPreference';
import { normalizeRadioSettings, type RadioSettings } from './radioRules';

type Wordbook = { userId: string; collectionId: string };

/** How a learner likes to hear a wordbook. */
const radioSettings = createPreference({
  getKey: ({ userId, collectionId }: Wordbook) => `brisvanel:vocab-radio-settings:${userId}:${collectionId}`,
  parse: (text) => normalizeRadioSettings(JSON.parse(text)),
  format: JSON.stringify,
});

/** Use one instance for each wordbook. */
export function useRadioSettings({ userId, collectionId }: Wordbook) {
  const [chosen, setChosen] = useState<RadioSettings>();
  const settings = chosen ?? normalizeRadioSettings();

  useEffect(() => {
    radioSettings.read({ userId, collectionId }).then(
      // What the learner has chosen meanwhile wins.
      (stored) => setChosen((earlier) => earlier ?? stored),
      () => {},
    );
  }, [userId, collectionId]);

  return {
    settings,
    change(changes: Partial<RadioSettings>) {
      const changed = { ...settings, ...changes };
      setChosen(changed);
      // Without storage they hold for this visit.
      radioSettings.save({ userId, collectionId }, changed).catch(() => {});
    },
  };
}
