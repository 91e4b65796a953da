import { secureStore } from '@/platform/storage/secureStore';

/** How the learner last set the dialogue. The screens check each field against what the server offers now. */
export type ScenarioDialoguePreferences = {
  conversationMode: 'free' | 'scenario';
  playbackRate: number;
  scenarioId: string;
  targetLanguage: string;
  voice: string;
};

const PREFERENCES_KEY = 'brisvanel.scenarioDialogue.preferences';

/** Unreadable preferences are dropped and read as none. */
export async function readScenarioDialoguePreferences(): Promise<Partial<ScenarioDialoguePreferences>> {
  const text = await secureStore.getItem(PREFERENCES_KEY);
  if (!text) return {};
  try {
    return JSON.parse(text);
  } catch {
    await clearScenarioDialoguePreferences();
    return {};
  }
}

export function saveScenarioDialoguePreferences(preferences: ScenarioDialoguePreferences): Promise<void> {
  return secureStore.setItem(PREFERENCES_KEY, JSON.stringify(preferences));
}

export function clearScenarioDialoguePreferences(): Promise<void> {
  return secureStore.deleteItem(PREFERENCES_KEY);
}
