import { FREE_SCENARIO_DIALOGUE_MODE_ID, isRecord, type ScenarioDialogueVoiceOption } from '@/contracts';
import type { ScenarioDialoguePreferences } from '@/storage/scenarioDialoguePreferences';
import { resolveScenarioDialogueLanguage, resolveScenarioDialogueVoice } from './dialogueConfig';
import type { ScenarioDialogueConfig } from './dialogueRecords';

export type ScenarioDialogueConversationMode = ScenarioDialoguePreferences['conversationMode'];

/** How fast the partner's answers are played. */
export const SCENARIO_DIALOGUE_PLAYBACK_RATE_OPTIONS = [
  { label: '0.75x', value: 0.75 },
  { label: '1.0x', value: 1 },
  { label: '1.25x', value: 1.25 },
  { label: '1.5x', value: 1.5 },
] as const;
export const DEFAULT_SCENARIO_DIALOGUE_PLAYBACK_RATE = 1;

/** A rate that is offered, also where it comes as a text. */
export function resolveScenarioDialoguePlaybackRate(value: unknown): number {
  const rate = typeof value === 'string' ? Number(value) : value;
  const option = SCENARIO_DIALOGUE_PLAYBACK_RATE_OPTIONS.find((each) => each.value === rate);
  return option?.value ?? DEFAULT_SCENARIO_DIALOGUE_PLAYBACK_RATE;
}

export function resolveScenarioDialogueConversationMode(value: unknown): ScenarioDialogueConversationMode {
  return value === 'free' ? 'free' : 'scenario';
}

/** The scenario under which a conversation runs and is stored. */
export function resolveConversationScenarioId(
  mode: ScenarioDialogueConversationMode,
  scenarioId: string,
): string {
  return mode === 'free' ? FREE_SCENARIO_DIALOGUE_MODE_ID : scenarioId;
}

/** Shown first, and under names that suit a Russian partner. */
const VOICE_NAMES = new Map([
  ['Tina', 'Нина妮娜'],
  ['Alek', 'Алексей阿列克谢'],
  ['Rizky', 'Максим马克西姆'],
  ['Roya', 'Катя卡佳'],
  ['Arda', 'Алёша阿廖莎'],
  ['Hana', 'Аня阿尼亚'],
  ['Dolce', 'Сергей谢尔盖'],
  ['Katerina', 'Вера 维拉'],
]);
const NAMED_VOICES = [...VOICE_NAMES.keys()];

export function presentScenarioDialogueVoiceOptions(
  options: ScenarioDialogueVoiceOption[],
): ScenarioDialogueVoiceOption[] {
  const named = NAMED_VOICES.flatMap((voice) => options.filter((option) => option.voice === voice));
  const others = options.filter(({ voice }) => !VOICE_NAMES.has(voice));
  return [...named, ...others].map((option) => ({
    ...option,
    displayName: VOICE_NAMES.get(option.voice) ?? option.displayName,
  }));
}

/** What an address may ask for; it comes before what was saved. */
export type DialogueWishes = Partial<
  Record<'scenarioId' | 'voice' | 'playbackRate' | 'targetLanguage', string>
>;

/** The settings to begin with: each as wished, as saved, or as the server proposes. */
export function resolveDialogueSettings(
  config: ScenarioDialogueConfig,
  saved: unknown,
  wishes: DialogueWishes = {},
): ScenarioDialoguePreferences {
  const kept: Record<string, unknown> = isRecord(saved) ? saved : {};
  const scenarioId = wishes.scenarioId || kept.scenarioId;
  const wishedMode = wishes.scenarioId === FREE_SCENARIO_DIALOGUE_MODE_ID ? 'free' : 'scenario';
  return {
    conversationMode: resolveScenarioDialogueConversationMode(
      wishes.scenarioId ? wishedMode : kept.conversationMode,
    ),
    scenarioId: config.scenarios.find(({ id }) => id === scenarioId)?.id ?? config.defaults.scenarioId,
    voice: resolveScenarioDialogueVoice(wishes.voice || kept.voice, config),
    playbackRate: resolveScenarioDialoguePlaybackRate(wishes.playbackRate || kept.playbackRate),
    targetLanguage: resolveScenarioDialogueLanguage(wishes.targetLanguage || kept.targetLanguage, config),
  };
}
