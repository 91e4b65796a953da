import { createScenarioDialoguePlaybackUri } from '@/storage/scenarioDialogueReplies';
import type { createReplyPlayer } from '../createReplyPlayer';
import type { ScenarioDialogueMessage } from '../dialogueMessages';
import type { ScenarioDialogueReply } from '../dialogueRecords';
import type { ConversationStore } from './conversationState';

export type AnswerSound = ReturnType<typeof createAnswerSound>;

/** The partner's voice, and which answer the page shows as heard. */
export function createAnswerSound(
  { change, changeMessage, read }: ConversationStore,
  speaker: ReturnType<typeof createReplyPlayer>,
) {
  const play = ({ id, playbackUri }: ScenarioDialogueMessage, playbackRate: number) => {
    if (!playbackUri) return;
    return speaker.play(playbackUri, playbackRate, {
      onStart: () => change({ status: 'playing', activeMessageId: id }),
      onEnd: () => change({ status: 'idle', activeMessageId: null }),
    });
  };
  return {
    play,
    silence: () => {
      if (read().status === 'playing') change({ status: 'idle' });
      change({ activeMessageId: null });
      return speaker.stop();
    },
    /** An answer counts with or without its sound. */
    add: async (
      message: ScenarioDialogueMessage,
      { assistantAudioBase64, assistantAudioMimeType }: ScenarioDialogueReply,
      playbackRate: number,
      isAwaited: () => boolean,
    ) => {
      const playbackUri = await createScenarioDialoguePlaybackUri(
        assistantAudioBase64,
        assistantAudioMimeType,
      ).catch(() => undefined);
      if (!playbackUri) return;
      changeMessage(message.id, { playbackUri });
      if (isAwaited()) await play({ ...message, playbackUri }, playbackRate);
    },
  };
}
