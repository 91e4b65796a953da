import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppStack } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { colors } from '@/ui/designTokens';
import { TopBar } from '@/ui/TopBar';
import { LessonContent } from '../LessonContent';
import type { LessonAddress } from '../lessonAddress';
import { type Lesson, useLesson } from '../useLesson';
import { useLessonAddress } from '../useLessonAddress';
import { FlashcardDeck } from './FlashcardDeck';
import { FlashcardFirstVisitPrompt } from './FlashcardFirstVisitPrompt';
import { flashcardProgress } from './flashcardPreferences';

export function VocabFlashcardScreen() {
  const address = useLessonAddress();
  const { userId } = useAsker();
  return (
    <View style={styles.page}>
      {/* Drags from the edge belong to the card. */}
      <AppStack.Screen options={{ gestureEnabled: false }} />
      <FlashcardLesson key={`${userId}:${address.key}`} address={address} />
    </View>
  );
}

function FlashcardLesson({ address }: { address: LessonAddress }) {
  const lesson = useLesson('flashcard', address);
  return (
    <>
      <LessonContent
        address={address}
        query={lesson.query}
        tone="dark"
        topBar={(isWaiting) => (
          <TopBar variant="dark" title="闪卡背词" awaitedActionCount={isWaiting ? 3 : 0} />
        )}
        waiting={{ title: '正在读取词书', body: '正在同步词书和学习进度。' }}
        failure={{ title: '词书读取失败', body: '请确认网络和 API 服务，稍后可继续学习。' }}
        failureCoversContent
      >
        {() => <DeckAtSavedPlace lesson={lesson} />}
      </LessonContent>
      {lesson.query.isSuccess && <FlashcardFirstVisitPrompt />}
    </>
  );
}

/** Begins where the learner left the lesson. */
function DeckAtSavedPlace({ lesson }: { lesson: Lesson }) {
  const { address, asker } = lesson;
  const [place, setPlace] = useState<{ itemId: string | undefined }>();
  const read = useEffectEvent(() =>
    flashcardProgress.read({ userId: asker.userId, ...address }).catch(() => undefined),
  );
  useEffect(() => void read().then((itemId) => setPlace({ itemId })), []);
  return place && <FlashcardDeck lesson={lesson} savedItemId={place.itemId} />;
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.greenHouse },
});
