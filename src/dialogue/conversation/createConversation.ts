import { createAudioRecordingLifecycleCoordinator } from '@/audio/audioRecordingLifecycle';
import { createVoiceRecorder } from '@/audio/createVoiceRecorder';
import type { PlatformAudioPlayer } from '@/platform/sound/audioPlayer.types';
import type { PlatformAudioRecorder } from '@/platform/sound/audioRecorder';
import type { SignedInLearner } from '@/session/asker';
import { createReplyPlayer } from '../createReplyPlayer';
import type { ScenarioDialogueMessage } from '../dialogueMessages';
import { createConversationStore } from './conversationState';
import { createAnswerSound } from './createAnswerSound';
import { createCall } from './createCall';
import { createConversationMemory, type ResumedConversation } from './createConversationMemory';
import { createTurns } from './createTurns';

type ConversationOptions = {
  recorder: PlatformAudioRecorder;
  player: PlatformAudioPlayer;
  /** Asked anew each time: a session may be renewed during a call. */
  readLearner: () => SignedInLearner | null;
  onReconnectNeeded: () => void;
  onSignInExpired: () => void;
  messages: ScenarioDialogueMessage[];
  notice?: string | null;
  resumed?: ResumedConversation;
};

export type Conversation = ReturnType<typeof createConversation>;

/** A conversation by voice: the calls, their turns, what was said and what is heard. */
export function createConversation({ recorder, player, readLearner, ...options }: ConversationOptions) {
  const store = createConversationStore({ messages: options.messages, notice: options.notice ?? null });
  const lifecycle = createAudioRecordingLifecycleCoordinator();
  const microphone = createVoiceRecorder(recorder, lifecycle);
  const sound = createAnswerSound(store, createReplyPlayer(player, lifecycle));
  const memory = createConversationMemory(options.resumed, readLearner, () =>
    store.change({ notice: '本次对话记录保存失败' }),
  );
  const call = createCall(store, memory, readLearner, {
    onSessionStarted: () => void microphone.askPermissionEarly(),
    onUserTranscript: (text) => turns.hear(text),
    awaitAnswer: () => turns.awaitAnswer(),
    onConnectionLost: () => turns.dropUnsent(),
    onReconnectNeeded: options.onReconnectNeeded,
    onSignInExpired: options.onSignInExpired,
  });
  const turns = createTurns({ store, call, memory, microphone, sound });

  return {
    read: store.read,
    subscribe: store.subscribe,
    start: call.start,
    hangUp: () => {
      call.hangUp();
      turns.drop();
      void sound.silence();
    },
    press: () => void turns.press(),
    release: turns.release,
    replay: (message: ScenarioDialogueMessage, playbackRate: number) => {
      const { status } = store.read();
      if (status === 'idle' || status === 'playing') void sound.play(message, playbackRate);
    },
    /** For when something else is about to be heard. */
    interruptAnswer: () => void sound.silence(),
    /** Another scenario: what was said counts no more. The stored conversation goes on. */
    beginAnew: (messages: ScenarioDialogueMessage[]) => {
      memory.forget();
      turns.drop(); // Its answer may still be on its way from a call that broke off.
      void sound.silence();
      store.change({ messages });
    },
    dismissNotice: () => store.change({ notice: null }),
  };
}
