/*
 * Puts a lesson on the screen as a radio: the word being played, the progress, the notices and the
 * controls, all inside the lesson's frame. The settings feed the radio, whose state decides what
 * is shown, and taps go back to the radio or to the settings. An empty radio shows a status page
 * in place of the word and the controls. Picking a word in the frame moves the radio, and a far
 * jump also resets the gate that waits for the sound.
 */
import Settings from 'lucide-react-native/icons/settings';
import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { spacing } from '@/ui/designTokens';
import { PageStatus } from '@/ui/status/PageStatus';
import { InlineNotice } from '../InlineNotice';
import { LessonFrame } from '../LessonFrame';
import { getFavoriteTarget } from '../lessonItems';
import { studyColumn } from '../studyColumn';
import { StudyProgressCard } from '../StudyProgressCard';
import type { Lesson } from '../useLesson';
import { useNextLessonOffer } from '../useNextLessonOffer';
import { VocabFavoriteButton } from '../VocabFavoriteButton';
import { BottomRadioControls } from './BottomRadioControls';
import { useRadioSettings } from './radioSettings';
import { RadioSettingsSheet } from './RadioSettingsSheet';
import { RadioWordCard } from './RadioWordCard';
import { useRadio } from './useRadio';

/**
 * Compared with the whole window's height: 759 is compact, 760 is not. Compact only tightens the
 * column's gap and top padding.
 */
const COMPACT_BELOW_HEIGHT = 760;

/** A lesson to listen to. */
export function RadioProgramme({ lesson }: { lesson: Lesson }) {
  const { address, asker, learning, words } = lesson;
  // Settings are asked for by learner and wordbook. This has to come before the radio, which takes
  // them as its input.
  const { settings, change } = useRadioSettings({
    userId: asker.userId,
    collectionId: address.collectionId,
  });
  const radio = useRadio(lesson, settings);
  const { state } = radio;
  // A completed radio still has a current word, so its card and controls stay for listening again.
  // Only an empty one has nothing to show, and everything below that reads a word is guarded by
  // this.
  const shown = state.kind === 'empty' ? undefined : state;

  const [isSettingsOpen, setIsSettingsOpen] = useState(false);
  /** The sound around a word that is far away has yet to be fetched. */
  const [leaps, setLeaps] = useState(0);
  // The offer depends on the radio having completed, and is told whether learned marks are still
  // unsaved.
  const offer = useNextLessonOffer({
    isFinished: state.kind === 'completed',
    nextRoute: lesson.nextRoute,
    isUnsaved: learning.isUnsaved,
  });
  const isCompact = useWindowDimensions().height < COMPACT_BELOW_HEIGHT;
  // The controls lie over the scrolling column, so the inset is added to its bottom padding too.
  // With an inset of 34 that is 84 + 34 = 118, which lets the last card scroll up from behind the
  // bar.
  const { bottom } = useSafeAreaInsets();

  // Opening a correction pauses the radio. The settings sheet is the gate's sibling, not its
  // child, so it is rendered whatever the gate does with its content. The favourite button is
  // keyed by the word's id: React mounts a new one for another word, and no state of the last
  // word's button is carried over.
  return (
    <LessonFrame
      title="背词电台"
      ownAction={{ label: '播放设置', icon: Settings, onPress: () => setIsSettingsOpen(true) }}
      address={address}
      words={words}
      current={shown && { index: shown.currentIndex, item: shown.word }}
      sourceLabel="整本电台"
      onSelectWord={(index) => {
        // From index 4, picking 3, 4 or 5 leaves the count alone, while picking 6 raises it and so
        // gives the gate a new reset key.
        if (shown && Math.abs(index - shown.currentIndex) > 1) setLeaps(leaps + 1);
        radio.playAt(index);
      }}
      entryMode="vocabRadio"
      contentMode={settings.playbackMode}
      onOpenCorrection={radio.pause}
      nextLessonOffer={offer}
      serverSilence={learning.serverSilence}
    >
      {({ openDetail }) => (
        <>
          <PageAudioResourceGate {...radio.audio} resetKey={leaps}>
            {shown ? (
              <View style={styles.room}>
                <ScrollView
                  showsVerticalScrollIndicator={false}
                  contentContainerStyle={[
                    styles.column,
                    isCompact && styles.compactColumn,
                    { paddingBottom: 84 + bottom },
                  ]}
                >
                  {shown.kind === 'completed' && (
                    <InlineNotice tone="success" message="本范围已完成，可从当前词开始回听。" />
                  )}
                  {learning.failure && (
                    <InlineNotice message={learning.failure.message} onRetry={learning.failure.retry} />
                  )}
                  {radio.failure && <InlineNotice message={radio.failure} />}
                  <StudyProgressCard title="播放进度" current={shown.currentPosition} total={shown.total} />
                  <RadioWordCard word={shown.word} onOpenDetail={openDetail} />
                </ScrollView>
                <BottomRadioControls
                  isPlaying={radio.isPlaying}
                  isLoading={radio.isLoading}
                  isLooping={settings.playbackMode === 'loopCurrent'}
                  favoriteButton={
                    <VocabFavoriteButton
                      key={shown.word.collectionItemId}
                      {...getFavoriteTarget(address, shown.word)}
                      wordStableKey={shown.word.wordStableKey}
                      saved={shown.word.favorited}
                      onSavedChange={(isSaved) => lesson.setFavorited(shown.word.collectionItemId, isSaved)}
                      size={44}
                      iconSize={20}
                      tone="radio"
                    />
                  }
                  onPrevious={radio.playPrevious}
                  onPlayOrPause={radio.isPlaying ? radio.pause : radio.play}
                  onNext={radio.playNext}
                  onToggleLoop={() =>
                    change({
                      playbackMode: settings.playbackMode === 'loopCurrent' ? 'sequence' : 'loopCurrent',
                    })
                  }
                />
              </View>
            ) : (
              <PageStatus title="暂无电台内容" body="当前词书或分组暂无可播放单词。" />
            )}
          </PageAudioResourceGate>
          <RadioSettingsSheet
            visible={isSettingsOpen}
            settings={settings}
            onChange={change}
            onClose={() => setIsSettingsOpen(false)}
          />
        </>
      )}
    </LessonFrame>
  );
}

/**
 * The room fills the space it is given, since the controls are placed absolutely against its
 * bottom edge.
 */
const styles = StyleSheet.create({
  room: { flex: 1 },
  column: { ...studyColumn, gap: spacing.page, paddingTop: 18 },
  compactColumn: { gap: spacing.card, paddingTop: spacing.card },
});
