import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { ContentCorrectionDialog, useContentCorrection, useDictionaryDetailSheet } from '@/dictionary';
import { spacing } from '@/ui/designTokens';
import { createIdempotencyKey } from '@/ui/writes/idempotencyKeys';
import { PageStatus } from '@/ui/status/PageStatus';
import { pageStyles, wideColumn } from '@/ui/pageStyles';
import { ServerSilenceNotice } from '@/ui/status/ServerSilenceNotice';
import { TopBar } from '@/ui/TopBar';
import { LessonContent } from '../LessonContent';
import { buildVocabAudioSegments, findInitialStudyItemIndex, vocabStudyDisplayWord } from '../../studyItems';
import { useRowSpeech } from '../../useRowSpeech';
import type { VocabStudyItem } from '../../vocabRecords';
import { InlineNotice } from '../InlineNotice';
import type { LessonAddress } from '../lessonAddress';
import { buildDetailRequest, getCorrectionTarget } from '../lessonItems';
import { StudyProgressCard } from '../StudyProgressCard';
import { useLesson } from '../useLesson';
import { useLessonAddress } from '../useLessonAddress';
import { useLessonAudio } from '../useLessonAudio';
import { useNextLessonOffer } from '../useNextLessonOffer';
import { VocabNextLessonPrompt } from '../VocabNextLessonPrompt';
import { PinnedStudyProgressBar } from './PinnedStudyProgressBar';
import { TraditionalWordCard } from './TraditionalWordCard';
import { useLessonFavorite } from './useLessonFavorite';
import { useProgressCard } from './useProgressCard';

/** A lesson as a list of words. */
export function VocabTraditionalScreen() {
  const address = useLessonAddress();
  return <TraditionalLesson key={address.key} address={address} />;
}

function TraditionalLesson({ address }: { address: LessonAddress }) {
  const lesson = useLesson('traditional', address);
  const { words, learning } = lesson;
  // Taken out by themselves, these stay the same functions, and a press draws one card anew, not all.
  const { mark } = learning;
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  const correction = useContentCorrection();
  const favorite = useLessonFavorite(lesson);
  const [isDetailOpen, setIsDetailOpen] = useState(false);
  const [revealedIds, setRevealedIds] = useState<string[]>([]);
  const { bottom } = useSafeAreaInsets();
  const progressCard = useProgressCard();

  const learnedCount = words.filter(({ learned }) => learned).length;
  const progress = { current: learnedCount, total: words.length };
  const offer = useNextLessonOffer({
    isFinished: words.length > 0 && learnedCount === words.length,
    nextRoute: lesson.nextRoute,
    isUnsaved: learning.isUnsaved,
    isCovered: isDetailOpen,
  });

  const audio = useLessonAudio(
    words,
    findInitialStudyItemIndex(words, ({ learned }) => learned),
    'words',
  );
  const speech = useRowSpeech(audio.manager);

  function markLearned(word: VocabStudyItem) {
    if (!word.learned) mark(word, createIdempotencyKey('learned', word.collectionItemId));
  }

  function toggleMeaning(word: VocabStudyItem) {
    const id = word.collectionItemId;
    setRevealedIds((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]));
    markLearned(word);
  }

  function openDetail(word: VocabStudyItem) {
    if (isDetailOpen) return;
    setIsDetailOpen(true);
    markLearned(word);
    openDictionaryDetail({
      ...buildDetailRequest(address, word),
      onCloseDetail: () => setIsDetailOpen(false),
    });
  }

  function correct(word: VocabStudyItem) {
    const target = getCorrectionTarget(address, word);
    if (!target) return;
    correction.open({
      target,
      entryMode: 'vocabTraditional',
      contentMode: 'traditional',
      preview: vocabStudyDisplayWord(word),
    });
  }

  function toggleSpeech(word: VocabStudyItem) {
    const [segment] = buildVocabAudioSegments(word);
    if (segment && speech.getStatus(segment.id) === 'speaking') return speech.stop();
    markLearned(word);
    if (segment) speech.speak({ requestKey: segment.id, ...segment });
  }

  return (
    <View style={pageStyles.page}>
      <TopBar variant="dark" title={lesson.group?.book.title || '传统背词'} />
      {progressCard.isOut && words.length > 0 && <PinnedStudyProgressBar {...progress} />}
      <PageAudioResourceGate isOptional {...audio}>
        <LessonContent
          address={address}
          query={lesson.query}
          failureCoversContent
          waiting={{ title: '正在读取词书', body: '正在同步学习进度和词书单词。' }}
          failure={{ title: '词书读取失败', body: '请确认登录状态和 API 服务，或稍后重试。' }}
        >
          {() =>
            words.length === 0 ? (
              <PageStatus title="暂无单词" body="词书可能还没有发布可学习词条。" />
            ) : (
              <FlatList
                data={words}
                keyExtractor={({ collectionItemId }) => collectionItemId}
                renderItem={({ item: word }) => (
                  <TraditionalWordCard
                    word={word}
                    isFavorite={favorite.isFavorite(word)}
                    isFavoriteBusy={favorite.isPending}
                    speechStatus={speech.getStatus(getSpokenKey(word))}
                    isRevealed={revealedIds.includes(word.collectionItemId)}
                    onToggleMeaning={toggleMeaning}
                    onOpenDetail={openDetail}
                    onCorrect={correct}
                    onToggleFavorite={favorite.toggle}
                    onToggleSpeech={toggleSpeech}
                  />
                )}
                ListHeaderComponent={
                  <View onLayout={progressCard.onCardLayout} style={styles.progress}>
                    <StudyProgressCard {...progress} />
                  </View>
                }
                windowSize={5}
                showsVerticalScrollIndicator={false}
                {...progressCard.listProps}
                contentContainerStyle={styles.content}
              />
            )
          }
        </LessonContent>
        <VocabNextLessonPrompt {...offer} />
        <ContentCorrectionDialog {...correction.dialogProps} />
      </PageAudioResourceGate>
      {/* Below the list, which would else move away under the finger. */}
      <ServerSilenceNotice silence={learning.serverSilence} />
      {learning.failure && (
        <View style={[styles.failure, { paddingBottom: spacing.card + bottom }]}>
          <InlineNotice message={learning.failure.message} onRetry={learning.failure.retry} />
        </View>
      )}
    </View>
  );
}

const getSpokenKey = (word: VocabStudyItem) => buildVocabAudioSegments(word)[0]?.id ?? '';

const styles = StyleSheet.create({
  content: { ...wideColumn, paddingTop: spacing.page, paddingBottom: 40 },
  failure: { ...wideColumn, paddingHorizontal: spacing.page, paddingVertical: spacing.card },
  progress: { marginHorizontal: spacing.page, marginBottom: spacing.card },
});
