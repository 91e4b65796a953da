import { useEffect, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { subscribeServerTts } from '@/audio/playServerTtsText';
import { VOICE_FILE_RECORDING_OPTIONS } from '@/audio/voiceRecordingFile';
import { usePlatformAudioRecorder } from '@/platform/sound/audioRecorder';
import { useAppFocusEffect, useBackSwipeLock } from '@/platform/router';
import { showAlert } from '@/platform/showAlert';
import { usePlatformAudioPlayer } from '@/platform/sound/usePlatformAudioPlayer';
import { useScreenKeptAwake } from '@/platform/useScreenKeptAwake';
import type { SignedInLearner } from '@/session/asker';
import { logoutAuth } from '@/session/authActions';
import { store, useAppSelector } from '@/session/sessionStore';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import { radii, shadows, spacing } from '@/ui/designTokens';
import { EdgeFade } from '@/ui/EdgeFade';
import { pageStyles } from '@/ui/pageStyles';
import { TOP_BAR_ROW_HEIGHT, TopBar } from '@/ui/TopBar';
import { CallControls } from './CallControls';
import { QueueOverlay } from './CallOverlays';
import { createConversation, type Conversation } from './conversation/createConversation';
import { DialogueBubble } from './DialogueBubble';
import { findScenarioOption, scenarioOptionsFromConfig } from './dialogueConfig';
import { createInitialDialogueMessages, restoreDialogueMessages } from './dialogueMessages';
import { resolveConversationScenarioId, type ScenarioDialogueConversationMode } from './dialogueSettings';
import { buildSettingsAction, DialogueSettingsSheets, type DialogueSheet } from './DialogueSettingsSheets';
import { MessageList } from './MessageList';
import { ScenarioDialogueGrammarEvaluationSheet } from './ScenarioDialogueGrammarEvaluationSheet';
import { ScenarioDialogueModeControl } from './ScenarioDialogueModeControl';
import { restoreDialogueSettings, type StoredConversation } from './storedConversation';
import { useChangeableSettings, type DialogueSetup } from './useDialogueSetup';
import { useGrammarEvaluations } from './useGrammarEvaluations';
import { useTranslations } from './useTranslations';

const MODE_HEIGHT = 52;

type DialoguePageProps = { setup: DialogueSetup; stored?: StoredConversation };

export function DialoguePage({ setup, stored }: DialoguePageProps) {
  const { config } = setup;
  const [restored] = useState(() => stored && restoreDialogueSettings(setup, stored.conversation));
  const { settings, changeSettings } = useChangeableSettings(restored?.settings ?? setup.settings);
  const scenarioOptions = scenarioOptionsFromConfig(config);
  const findOption = ({ conversationMode, scenarioId } = settings) =>
    findScenarioOption(resolveConversationScenarioId(conversationMode, scenarioId), scenarioOptions);
  const scenario = findOption();

  const recorder = usePlatformAudioRecorder(VOICE_FILE_RECORDING_OPTIONS);
  const player = usePlatformAudioPlayer(null, { updateInterval: 250 });
  const [conversation] = useState(() =>
    createConversation({
      recorder,
      player,
      readLearner,
      onReconnectNeeded: () => showAlert('需要重新连接', '已达到最大会话上限，需要重新连接后继续练习。'),
      onSignInExpired: () => {
        void store.dispatch(logoutAuth());
        showAlert('登录状态已失效', '请重新登录后继续使用情景对话。', [{ text: '知道了' }]);
      },
      messages: stored ? restoreDialogueMessages(stored.messages) : createInitialDialogueMessages(scenario),
      notice: restored?.notice,
      resumed: stored && { conversationId: stored.conversation.id, messages: stored.messages },
    }),
  );
  const state = useSyncExternalStore(conversation.subscribe, conversation.read);
  const { conversationStatus, status, messages } = state;
  const isCalling = conversationStatus !== 'disconnected';
  const isSpeaking = status === 'starting' || status === 'recording';
  useHangUpOnLeaving(conversation);
  // A thumb that slips while it holds the microphone must not end the call.
  useBackSwipeLock(isCalling);
  useScreenKeptAwake(isCalling);
  // A word that is spoken in the sheet above isn't talked over.
  useEffect(() => subscribeServerTts(conversation.interruptAnswer), [conversation]);

  const translations = useTranslations();
  const evaluations = useGrammarEvaluations(messages, scenario);
  const [openSheet, setOpenSheet] = useState<DialogueSheet | null>(null);
  const { top } = useSafeAreaInsets();

  const changeScenario = (change: Partial<typeof settings>) => {
    changeSettings(change);
    conversation.beginAnew(createInitialDialogueMessages(findOption({ ...settings, ...change })));
  };
  const changeMode = (conversationMode: ScenarioDialogueConversationMode) => {
    if (isCalling) return showConversationChangeBlockedAlert();
    if (conversationMode !== settings.conversationMode) changeScenario({ conversationMode });
    if (conversationMode === 'scenario') setOpenSheet('scenario');
  };
  const start = useOnceSessionKnown(() =>
    conversation.start({
      sessionContext: {
        scenarioId: scenario.id,
        voice: settings.voice,
        targetLanguage: settings.targetLanguage,
      },
      scenarioTitle: scenario.title,
      playbackRate: settings.playbackRate,
      maxRecordingMs: config.limits.maxRecordingMs,
    }),
  );

  const last = messages.at(-1);
  return (
    <View style={pageStyles.page}>
      <TopBar
        title={scenario.title}
        actions={[
          buildSettingsAction(() =>
            isCalling ? showConversationChangeBlockedAlert() : setOpenSheet('settings'),
          ),
        ]}
      />
      <MessageList lastKey={[last?.id, last?.russian, last?.pending, last?.failed].join()}>
        {messages.map((message) => (
          <DialogueBubble
            key={message.id}
            message={message}
            active={message.id === state.activeMessageId}
            translation={translations.answers[message.id]}
            isTranslationOpen={translations.isOpen(message.id)}
            evaluation={evaluations.answers[message.id]}
            onReplay={(given) => conversation.replay(given, settings.playbackRate)}
            onTranslate={translations.translate}
            onCloseTranslation={translations.close}
            onEvaluate={evaluations.evaluate}
          />
        ))}
      </MessageList>
      <EdgeFade edge="top" height={MODE_HEIGHT} offset={top + TOP_BAR_ROW_HEIGHT} />
      <CallControls
        conversation={conversation}
        state={state}
        recorder={recorder}
        maxRecordingMs={config.limits.maxRecordingMs}
        onStart={start}
      />
      {conversationStatus === 'waiting' && <QueueOverlay aheadCount={state.queueAheadCount} />}
      <View style={[styles.modeRow, { top: top + TOP_BAR_ROW_HEIGHT + 4 }]}>
        <View style={styles.mode}>
          <ScenarioDialogueModeControl selectedValue={settings.conversationMode} onChange={changeMode} />
        </View>
      </View>

      <ScenarioDialogueGrammarEvaluationSheet
        {...evaluations.sheet}
        // A sheet that opens under the finger would take the touch, and the sentence with it.
        visible={evaluations.sheet.visible && !isSpeaking}
      />
      <DialogueSettingsSheets
        open={openSheet}
        onClose={() => setOpenSheet(null)}
        config={config}
        scenarioOptions={scenarioOptions}
        settings={settings}
        onChange={changeSettings}
        onSelectScenario={changeScenario}
      />
    </View>
  );
}

function readLearner(): SignedInLearner | null {
  const { accessToken, user } = store.getState().auth;
  return accessToken && user ? { accessToken, userId: user.id } : null;
}

/** A call ends with its screen, with another one over it, and with the learner's session. */
function useHangUpOnLeaving({ hangUp }: Conversation) {
  useAppFocusEffect(() => hangUp);
  const isSignedIn = useAppSelector(({ auth }) => auth.accessToken !== null);
  useEffect(() => {
    if (!isSignedIn) hangUp();
  }, [isSignedIn, hangUp]);
}

function showConversationChangeBlockedAlert() {
  showAlert('请先结束通话', '结束当前通话后，即可切换模式或调整设置。', [{ text: '知道了' }]);
}

const styles = StyleSheet.create({
  modeRow: {
    position: 'absolute',
    right: 0,
    left: 0,
    alignItems: 'center',
    paddingHorizontal: 72,
    pointerEvents: 'box-none',
  },
  mode: {
    width: '100%',
    maxWidth: 320,
    marginTop: spacing.inline,
    borderRadius: radii.full,
    ...shadows.card,
  },
});
