/*
 * Lays out the page that turns text into audio and ties together the hooks that do the work. Once
 * a learner is signed in, the server's config supplies voices, quota and the switch for the
 * feature, while the editor holds the draft. Pressing the button builds a request from that draft
 * and hands it to the job hook; the result can then be played or downloaded through the record
 * actions, which also supply the dock's track. Failures of jobs, records and playback all end up
 * in one feedback dialog.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { type SignedInLearner, useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { radii, spacing } from '@/ui/designTokens';
import { GlassSegmentedControl } from '@/ui/GlassSegmentedControl';
import { FieldScrollView } from '@/ui/layers/KeyboardRoom';
import { pageStyles } from '@/ui/pageStyles';
import { PageStatus } from '@/ui/status/PageStatus';
import { TopBar } from '@/ui/TopBar';
import { buildAiDubbingConfigQuery } from './aiDubbingQueries';
import { ConfigNotice } from './ConfigNotice';
import { DialogueEditor } from './DialogueEditor';
import { DubbingDock } from './DubbingDock';
import { buildJobRequest, countCharacters } from './dubbingDraft';
import { errorMessage } from './dubbingFailures';
import { AI_DUBBING_FALLBACK_VOICES } from './dubbingVoices';
import { type Feedback, FeedbackDialog } from './FeedbackDialog';
import { HistoryPanel } from './HistoryPanel';
import { QuotaSummary } from './QuotaSummary';
import { ResultCard } from './ResultCard';
import { SingleEditor } from './SingleEditor';
import { SpeechTools } from './SpeechTools';
import { useAiDubbingLocalHistory } from './useAiDubbingLocalHistory';
import { useDubbingEditor } from './useDubbingEditor';
import { useDubbingJob } from './useDubbingJob';
import { useRecordActions } from './useRecordActions';

/**
 * The literal types kept here define the values of the tab state, so a tab added to the list
 * widens that type too.
 */
const TABS = [
  { label: '朗读', value: 'single' },
  { label: '对话', value: 'dialogue' },
  { label: '生成历史', value: 'history' },
] as const;

/** Turns a Russian text or dialogue into audio, which stays on the phone. */
export function AiDubbingScreen() {
  // The user's id is the key of the inner component: another learner gets a fresh one, and no
  // draft, tab or message kept in its state carries over.
  const asker = useAsker();
  return (
    <View style={pageStyles.page}>
      <TopBar title="文字转音频" />
      {/* No guest gets here. */}
      {asker.accessToken ? (
        <Dubbing key={asker.userId} learner={asker} />
      ) : (
        <PageStatus isLoading title="正在读取登录状态" />
      )}
    </View>
  );
}

function Dubbing({ learner }: { learner: SignedInLearner }) {
  const { bottom } = useSafeAreaInsets();
  const [tab, setTab] = useState<(typeof TABS)[number]['value']>('single');
  const [feedback, setFeedback] = useState<Feedback>();
  // Shared by the job and the record actions. There is a single slot for feedback, so a later
  // failure replaces the one on show.
  const onFailure = (title: string, failure: unknown) =>
    setFeedback({ title, message: errorMessage(failure) });

  const config = useQuery(buildAiDubbingConfigQuery(learner));
  const history = useAiDubbingLocalHistory(learner);
  // The default voice is undefined until the config has arrived, so the editor first runs without
  // one.
  const editor = useDubbingEditor(config.data?.defaultVoice);
  const records = useRecordActions({ learner, history, onFailure });
  const dubbing = useDubbingJob({
    learner,
    history,
    onFailure,
    // A new job clears the message left by an earlier failure and unloads the track, so neither is
    // taken for part of the new result.
    onCreated: () => {
      setFeedback(undefined);
      records.unload();
    },
  });

  // The history tab falls back to "single" so that the values below are always defined; the
  // editors and the button aren't drawn there.
  const mode = tab === 'dialogue' ? 'dialogue' : 'single';
  // An empty list counts as no list: its length of 0 is falsy, and the fallback voices are offered
  // as they are while the config is loading.
  const voices = config.data?.allowedVoices.length ? config.data.allowedVoices : AI_DUBBING_FALLBACK_VOICES;
  const count = countCharacters(editor.draft, mode);
  // A limit of 0 means none, and also stands in while the config is missing. With a limit of 100,
  // a count of 100 still passes and 101 is over; with a limit of 0 no count is.
  const limit = config.data?.quota.perRequestCharacterLimit ?? 0;
  const characters = { count, limit, isOver: limit > 0 && count > limit };
  // Comparing with true keeps the button off while the config is loading or has failed. The limit
  // is 0 then, so the character check alone would let a text of any length through.
  const canGenerate = config.data?.enabled === true && !characters.isOver;
  const { job, record } = dubbing;
  // A job shows its result and changes the button's label only in the mode it was made in. A
  // dialogue job leaves the other editor's label alone, though the button shows as loading in both
  // while it runs.
  const isOwnJob = job !== undefined && dubbing.mode === mode;

  // The padding at the bottom keeps the last content clear of the dock: with a safe area of 34 it
  // is 34 + 196 = 230 while there is a track, and 34 + 52 = 86 without one. In the history the id
  // of a running job joins the restoring ones, so its entry is marked as under way too. Retrying
  // there is the same action as downloading.
  return (
    <>
      <FieldScrollView
        contentContainerStyle={[
          pageStyles.form,
          styles.content,
          { paddingBottom: bottom + (records.track ? 196 : 52) },
        ]}
      >
        <ConfigNotice config={config} />
        <GlassSegmentedControl items={TABS} selectedValue={tab} onChange={setTab} />
        {tab === 'history' ? (
          <HistoryPanel
            history={history.items}
            restoringIds={job && dubbing.isBusy ? [...records.restoringIds, job.id] : records.restoringIds}
            onPlay={records.playProject}
            onDownload={records.downloadProject}
            onRetry={records.downloadProject}
            onFavorite={(favorite) => void history.toggleFavorite(favorite).catch(() => {})}
          />
        ) : (
          <>
            {tab === 'single' ? (
              <SingleEditor {...{ editor, voices, characters }} />
            ) : (
              <DialogueEditor {...{ editor, voices, characters }} />
            )}
            <SpeechTools editor={editor} />
            <QuotaSummary quota={config.data?.quota} isLoading={config.isPending} characters={characters} />
            <AppButton
              label={isOwnJob && job.status === 'completed' ? '重新生成' : '生成配音'}
              loading={dubbing.isBusy}
              loadingLabel="加载中..."
              disabled={!canGenerate}
              onPress={() => void dubbing.generate(buildJobRequest(editor.draft, mode))}
              style={styles.generate}
            />
            {isOwnJob && dubbing.isEnded && (
              <ResultCard
                job={job}
                locallyReady={record?.downloadStatus === 'ready'}
                onPlay={() => record && records.playProject(record)}
                onDownload={() => record && records.downloadProject(record)}
                onRetrySave={dubbing.retrySave}
              />
            )}
          </>
        )}
      </FieldScrollView>
      {records.track && (
        <DubbingDock
          track={records.track}
          onFailure={(message) => setFeedback({ title: '播放失败', message })}
        />
      )}
      <FeedbackDialog feedback={feedback} onClose={() => setFeedback(undefined)} />
    </>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.card },
  generate: { minHeight: 52, borderRadius: radii.full },
});
