import type { ScenarioDialogueMessage } from '../dialogueMessages';

export type ScenarioDialogueConversationStatus = 'disconnected' | 'connecting' | 'waiting' | 'connected';
export type ScenarioDialogueStatus = 'idle' | 'starting' | 'recording' | 'sending' | 'playing';

export type ConversationState = {
  conversationStatus: ScenarioDialogueConversationStatus;
  /** Of the turn: `starting` while the microphone opens, `playing` while an answer is heard. */
  status: ScenarioDialogueStatus;
  /** The session has reached its limit, and another takes over without a word to the learner. */
  isHandingOver: boolean;
  queueAheadCount: number;
  messages: ScenarioDialogueMessage[];
  /** The answer that is heard. */
  activeMessageId: string | null;
  notice: string | null;
};

export type ConversationStore = ReturnType<typeof createConversationStore>;

/** What the page shows of a conversation. */
export function createConversationStore(start: Pick<ConversationState, 'messages' | 'notice'>) {
  let state: ConversationState = {
    conversationStatus: 'disconnected',
    status: 'idle',
    isHandingOver: false,
    queueAheadCount: 0,
    activeMessageId: null,
    ...start,
  };
  const listeners = new Set<() => void>();
  const change = (part: Partial<ConversationState>) => {
    state = { ...state, ...part };
    listeners.forEach((listener) => listener());
  };
  /** Why nothing came of a press. It goes with the next one that does. */
  let hinted: string | null = null;

  return {
    read: () => state,
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    change,
    addMessage: (message: ScenarioDialogueMessage) => change({ messages: [...state.messages, message] }),
    changeMessage: (id: string | undefined, part: Partial<ScenarioDialogueMessage>) =>
      change({ messages: state.messages.map((each) => (each.id === id ? { ...each, ...part } : each)) }),
    hint: (notice: string) => change({ notice: (hinted = notice) }),
    takeHintBack: () => {
      if (hinted !== null && state.notice === hinted) change({ notice: null });
    },
  };
}
