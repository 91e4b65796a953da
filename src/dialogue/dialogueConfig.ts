import {
  DEFAULT_SCENARIO_DIALOGUE_LANGUAGE,
  DEFAULT_SCENARIO_DIALOGUE_MODES,
  DEFAULT_SCENARIO_DIALOGUE_VOICE,
  FREE_SCENARIO_DIALOGUE_MODE,
  FREE_SCENARIO_DIALOGUE_MODE_ID,
  isRecord,
  SCENARIO_DIALOGUE_LANGUAGE_OPTIONS,
  SCENARIO_DIALOGUE_VOICE_OPTIONS,
  type ScenarioDialogueMode,
} from '@/contracts';
import type { ScenarioDialogueConfig } from './dialogueRecords';

/** For when the server can't say what it offers. */
export const SCENARIO_DIALOGUE_BUILT_IN_CONFIG: ScenarioDialogueConfig = {
  voices: SCENARIO_DIALOGUE_VOICE_OPTIONS.filter(({ voice }) => voice === DEFAULT_SCENARIO_DIALOGUE_VOICE),
  languages: SCENARIO_DIALOGUE_LANGUAGE_OPTIONS,
  scenarios: DEFAULT_SCENARIO_DIALOGUE_MODES,
  limits: { maxRecordingMs: 30_000 },
  defaults: {
    voice: DEFAULT_SCENARIO_DIALOGUE_VOICE,
    targetLanguage: DEFAULT_SCENARIO_DIALOGUE_LANGUAGE,
    scenarioId: DEFAULT_SCENARIO_DIALOGUE_MODES[0]!.id,
  },
};

/** Completes what the server sent. Its lists keep their order. */
export function normalizeScenarioDialogueConfig(
  received: Partial<Record<keyof ScenarioDialogueConfig, unknown>>,
): ScenarioDialogueConfig {
  const builtIn = SCENARIO_DIALOGUE_BUILT_IN_CONFIG;
  const voices = readEntries(received.voices, ['voice', 'displayName'], builtIn.voices);
  const languages = readEntries(received.languages, ['code'], builtIn.languages);
  const scenarios = readEntries(
    received.scenarios,
    ['id', 'name', 'summary', 'initialAssistantText'],
    builtIn.scenarios,
  );
  const defaults = isRecord(received.defaults) ? received.defaults : {};
  const { maxRecordingMs } = isRecord(received.limits) ? received.limits : {};
  const isLimit = typeof maxRecordingMs === 'number' && Number.isFinite(maxRecordingMs) && maxRecordingMs > 0;
  return {
    voices,
    languages,
    scenarios,
    limits: isLimit ? { maxRecordingMs } : builtIn.limits,
    defaults: {
      voice: chooseOffered(voices, 'voice', defaults.voice),
      targetLanguage: chooseOffered(languages, 'code', defaults.targetLanguage),
      scenarioId: chooseOffered(scenarios, 'id', defaults.scenarioId),
    },
  };
}

function readEntries<Entry>(list: unknown, texts: (keyof Entry)[], builtIn: Entry[]): Entry[] {
  if (!Array.isArray(list)) return builtIn;
  const usable = list.filter(
    (entry): entry is Entry =>
      isRecord(entry) && texts.every((name) => typeof entry[name as string] === 'string'),
  );
  return usable.length > 0 ? usable : builtIn;
}

/** The first choice that is offered, else the first offer. */
function chooseOffered<Key extends string>(
  offers: Record<Key, string>[],
  key: Key,
  ...choices: unknown[]
): string {
  const choice = choices.find((each) => offers.some((offer) => offer[key] === each));
  return typeof choice === 'string' ? choice : offers[0]![key];
}

export function resolveScenarioDialogueVoice(voice: unknown, config: ScenarioDialogueConfig): string {
  return chooseOffered(config.voices, 'voice', voice, config.defaults.voice);
}

export function resolveScenarioDialogueLanguage(code: unknown, config: ScenarioDialogueConfig): string {
  return chooseOffered(config.languages, 'code', code, config.defaults.targetLanguage);
}

/** A scenario as the screens show it. */
export type ScenarioDialogueScenarioOption = {
  id: string;
  title: string;
  subtitle: string;
  icon: 'coffee' | 'plane' | 'train' | 'chat';
  /** With it the partner opens the conversation. */
  initialAssistantText: string;
};

const ICONS: Record<string, ScenarioDialogueScenarioOption['icon']> = {
  coffee: 'coffee',
  boarding: 'plane',
  train_ticket: 'train',
};

function toOption({
  id,
  name,
  summary,
  initialAssistantText,
}: ScenarioDialogueMode): ScenarioDialogueScenarioOption {
  return { id, title: name, subtitle: summary, icon: ICONS[id] ?? 'chat', initialAssistantText };
}

export const FREE_DIALOGUE_OPTION = toOption(FREE_SCENARIO_DIALOGUE_MODE);

export function scenarioOptionsFromConfig({
  scenarios,
}: ScenarioDialogueConfig): ScenarioDialogueScenarioOption[] {
  return scenarios.map(toOption);
}

/** Free talk, the scenario of that id, or the first one where that is no longer offered. */
export function findScenarioOption(
  scenarioId: string,
  options: ScenarioDialogueScenarioOption[],
): ScenarioDialogueScenarioOption {
  if (scenarioId === FREE_SCENARIO_DIALOGUE_MODE_ID) return FREE_DIALOGUE_OPTION;
  return options.find(({ id }) => id === scenarioId) ?? options[0]!;
}
