/*
 * Keeps the finished turns of a conversation twice: in memory, as context for the next session,
 * and in stored history through queued saves. Both start from the resumed conversation if there is
 * one, but they can part: forgetting empties only the context, and a turn kept without a signed-in
 * learner reaches only the context.
 */
import { createSerialQueue } from '@/platform/serialQueue';
import type { SignedInLearner } from '@/session/asker';
import {
  projectScenarioDialogueResumeContext,
  saveCompletedTurn,
  type ScenarioDialoguePersistedMessage,
} from '@/storage/scenarioDialogueHistory';
import type { CallOptions } from './createCall';

/** The stored conversation that goes on. */
export type ResumedConversation = { conversationId: string; messages: ScenarioDialoguePersistedMessage[] };

export type ConversationMemory = ReturnType<typeof createConversationMemory>;

/** The turns so far: for a session that goes on from here, and for the history on the phone. */
export function createConversationMemory(
  resumed: ResumedConversation | undefined,
  readLearner: () => SignedInLearner | null,
  onSaveFailed: () => void,
) {
  let past: Pick<ScenarioDialoguePersistedMessage, 'sequence' | 'role' | 'text'>[] = resumed?.messages ?? [];
  let conversationId = resumed?.conversationId;
  const saveInTurn = createSerialQueue();

  return {
    isResumed: resumed !== undefined,
    readContext: () => projectScenarioDialogueResumeContext(past),
    // The conversation id stays, so later turns are still saved under it, while their numbering
    // here restarts at 1.
    forget: () => {
      past = [];
    },
    keep: (call: CallOptions, userText: string, assistantText: string) => {
      const sequence = past.at(-1)?.sequence ?? 0;
      // After a last sequence of 4, the question gets 5 and the answer 6.
      past = [
        ...past,
        { sequence: sequence + 1, role: 'user', text: userText },
        { sequence: sequence + 2, role: 'assistant', text: assistantText },
      ];
      const learner = readLearner();
      if (!learner) return;
      const completed = {
        userId: learner.userId,
        scenarioId: call.sessionContext.scenarioId,
        scenarioTitleSnapshot: call.scenarioTitle,
        voiceSnapshot: call.sessionContext.voice,
        targetLanguageSnapshot: call.sessionContext.targetLanguage,
        userText,
        assistantText,
      };
      // The first one gives the conversation its id, for those after it.
      saveInTurn(async () => {
        // The id is read when the queued save runs; read in keep, it could still be undefined for
        // a second turn. A failed save leaves it unchanged.
        conversationId = (await saveCompletedTurn({ ...completed, conversationId })).conversation.id;
      }).catch(onSaveFailed);
    },
  };
}
