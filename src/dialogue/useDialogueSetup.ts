import { useEffect, useEffectEvent, useState } from 'react';
import {
  readScenarioDialoguePreferences,
  saveScenarioDialoguePreferences,
  type ScenarioDialoguePreferences,
} from '@/storage/scenarioDialoguePreferences';
import { normalizeScenarioDialogueConfig, SCENARIO_DIALOGUE_BUILT_IN_CONFIG } from './dialogueConfig';
import type { ScenarioDialogueConfig } from './dialogueRecords';
import { resolveDialogueSettings, type DialogueWishes } from './dialogueSettings';
import { fetchScenarioDialogueConfig } from './scenarioDialogueApi';

/** After that the conversation begins with what the application knows itself. */
const CONFIG_WAIT_MS = 10_000;

export type DialogueSetup = { config: ScenarioDialogueConfig; settings: ScenarioDialoguePreferences };

/** What can be set, and how it was set last; null until both are known. Read once, when the screen opens. */
export function useDialogueSetup(wishes?: DialogueWishes): DialogueSetup | null {
  const [setup, setSetup] = useState<DialogueSetup | null>(null);
  const resolve = useEffectEvent((config: ScenarioDialogueConfig, saved: unknown) =>
    setSetup({ config, settings: resolveDialogueSettings(config, saved, wishes) }),
  );
  useEffect(() => {
    const closing = new AbortController();
    void Promise.all([fetchConfigInTime(closing), readScenarioDialoguePreferences().catch(() => ({}))]).then(
      ([config, saved]) => resolve(config, saved),
    );
    return () => closing.abort();
  }, []);
  return setup;
}

async function fetchConfigInTime(request: AbortController): Promise<ScenarioDialogueConfig> {
  const timer = setTimeout(() => request.abort(), CONFIG_WAIT_MS);
  try {
    return normalizeScenarioDialogueConfig(await fetchScenarioDialogueConfig(request.signal));
  } catch {
    return SCENARIO_DIALOGUE_BUILT_IN_CONFIG;
  } finally {
    clearTimeout(timer);
  }
}

/** The settings as they were loaded, until the learner changes them. Each change is saved for the next time. */
export function useChangeableSettings<Loaded extends ScenarioDialoguePreferences | undefined>(
  loaded: Loaded,
): {
  settings: ScenarioDialoguePreferences | Loaded;
  changeSettings: (change: Partial<ScenarioDialoguePreferences>) => void;
} {
  const [changed, setChanged] = useState<ScenarioDialoguePreferences>();
  const settings: ScenarioDialoguePreferences | Loaded = changed ?? loaded;
  return {
    settings,
    changeSettings: (change) => {
      if (!settings) return;
      const next = { ...settings, ...change };
      setChanged(next);
      saveScenarioDialoguePreferences(next).catch(() => {}); // They hold for now.
    },
  };
}
