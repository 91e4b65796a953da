/*
 * Reads a finished conversation back from storage and works out the settings to go on with it. The
 * query yields the conversation together with its messages, or fails if either is lacking.
 * `restoreDialogueSettings` then lays the stored scenario, voice and language over the current
 * settings, as far as the present configuration still offers them.
 */
import { queryOptions, skipToken } from '@tanstack/react-query';
import type { Asker } from '@/session/asker';
import {
  getConversation,
  getMessages,
  type ScenarioDialogueConversationSummary,
  type ScenarioDialoguePersistedMessage,
} from '@/storage/scenarioDialogueHistory';
import type { ScenarioDialoguePreferences } from '@/storage/scenarioDialoguePreferences';
import {
  FREE_DIALOGUE_OPTION,
  resolveScenarioDialogueLanguage,
  resolveScenarioDialogueVoice,
  scenarioOptionsFromConfig,
} from './dialogueConfig';
import type { DialogueSetup } from './useDialogueSetup';

export type StoredConversation = {
  conversation: ScenarioDialogueConversationSummary;
  messages: ScenarioDialoguePersistedMessage[];
};

/** Read anew each time a screen opens it: it may have gone on since. */
export function buildStoredConversationQuery({ userId, accessToken }: Asker, conversationId: string) {
  // `gcTime` 0 drops the entry once no screen observes it, which makes the next opening read
  // again, while `staleTime` Infinity keeps an open one from being refetched. Without a token or
  // an id, `skipToken` keeps the query from running at all.
  return queryOptions({
    queryKey: ['scenario-dialogue', 'stored', userId, conversationId],
    queryFn: accessToken && conversationId ? () => readStoredConversation(userId, conversationId) : skipToken,
    networkMode: 'always',
    staleTime: Infinity,
    gcTime: 0,
    retry: false,
    meta: { suppressGlobalError: true },
  });
}

async function readStoredConversation(userId: string, conversationId: string): Promise<StoredConversation> {
  const [conversation, messages] = await Promise.all([
    getConversation(userId, conversationId),
    getMessages(userId, conversationId),
  ]);
  // Whoever holds a `StoredConversation` can therefore count on at least one message.
  if (!conversation || messages.length === 0) throw new Error('历史会话读取失败，请重试。');
  return { conversation, messages };
}

/** The settings that a conversation was held with, and a word to the learner where they are no longer to be had. */
export function restoreDialogueSettings(
  { config, settings }: DialogueSetup,
  stored: ScenarioDialogueConversationSummary,
): { settings: ScenarioDialoguePreferences; notice: string | null } {
  const options = [FREE_DIALOGUE_OPTION, ...scenarioOptionsFromConfig(config)];
  const find = (scenarioId: string) => options.find(({ id }) => id === scenarioId);
  const former = find(stored.scenarioId);
  // Say 'coffee' was stored but is gone, and the default is 'hotel': the result is scenario mode
  // with 'hotel', and the notice names its title. If the default is missing as well, free dialogue
  // remains.
  const option = former ?? find(config.defaults.scenarioId) ?? FREE_DIALOGUE_OPTION;
  const isFree = option === FREE_DIALOGUE_OPTION;

  let notice: string | null = null;
  // There is room for one notice, and the lost scenario goes before missing snapshots.
  if (!former) notice = `该历史情景已不可用，已切换到“${option.title}”。`;
  else if (!stored.voiceSnapshot || !stored.targetLanguageSnapshot) {
    notice = '这条旧记录未保存完整语音设置，已使用当前可用默认值。';
  }
  return {
    settings: {
      ...settings,
      conversationMode: isFree ? 'free' : 'scenario',
      scenarioId: isFree ? settings.scenarioId : option.id,
      voice: resolveScenarioDialogueVoice(stored.voiceSnapshot, config),
      targetLanguage: resolveScenarioDialogueLanguage(stored.targetLanguageSnapshot, config),
    },
    notice,
  };
}
