/*
 * Draws the controls of a spoken conversation: a capsule that starts or ends the call, the
 * hold-to-talk button in it, and an overlay while recording. The conversation's state comes in as
 * a prop and presses go back to its methods. Whether the finger is about to cancel is kept here,
 * because the button reports it and the overlay shows it.
 */
import { useState } from 'react';
import { RecordingMicButton } from '@/audio/RecordingMicButton';
import { useRecordingMetering } from '@/audio/useRecordingMetering';
import type { PlatformAudioRecorder } from '@/platform/sound/audioRecorder';
import { NoticeBanner, RecordingOverlay } from './CallOverlays';
import { ControlCapsule } from './ControlCapsule';
import type { ConversationState } from './conversation/conversationState';
import type { Conversation } from './conversation/createConversation';

type CallControlsProps = {
  conversation: Conversation;
  state: ConversationState;
  recorder: PlatformAudioRecorder;
  maxRecordingMs: number;
  onStart: () => void;
};

/** What a call is held with. All of it shows one measure of the voice: on Android each reading resets the next. */
export function CallControls({ conversation, state, recorder, maxRecordingMs, onStart }: CallControlsProps) {
  const { recorderState, voiceLevel } = useRecordingMetering(recorder);
  const [isCancelling, setIsCancelling] = useState(false);
  const { conversationStatus, status, isHandingOver } = state;
  // Whatever becomes of the connection, the button must notice when the finger lets go.
  const isHeld = status === 'starting' || status === 'recording';
  // A handover blocks a new recording even when nothing is being sent. The button's status tests
  // for recording first, so a running one still shows as recording.
  const isBusy = status === 'sending' || isHandingOver;
  // The button isn't disabled while it is held, even if the call is no longer connected. Progress
  // is a share of the limit: 15,000 of 60,000 ms gives 0.25.
  return (
    <>
      <ControlCapsule
        isCalling={conversationStatus !== 'disconnected'}
        onStart={onStart}
        onEnd={conversation.hangUp}
        notice={state.notice && <NoticeBanner notice={state.notice} onDismiss={conversation.dismissNotice} />}
      >
        <RecordingMicButton
          accessibilityLabel="按住录制情景对话语音，松开发送"
          status={status === 'recording' ? 'recording' : isBusy ? 'sending' : 'idle'}
          recordingVariant="call"
          voiceLevel={voiceLevel}
          maxRecordingMs={maxRecordingMs}
          progress={recorderState.durationMillis / maxRecordingMs}
          disabled={!isHeld && (conversationStatus !== 'connected' || isHandingOver)}
          dragToCancel
          onPressIn={conversation.press}
          onReleaseIntent={conversation.release}
          onCancelIntentChange={setIsCancelling}
        />
      </ControlCapsule>
      {status === 'recording' && <RecordingOverlay voiceLevel={voiceLevel} isCancelling={isCancelling} />}
    </>
  );
}
