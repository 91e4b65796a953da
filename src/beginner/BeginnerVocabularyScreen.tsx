import { StyleSheet, View } from 'react-native';
import { useAppFocusEffect, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { spacing } from '@/ui/designTokens';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { TopBar } from '@/ui/TopBar';
import { getVocabStudyRoute, usePracticeModes, VocabLearningList } from '@/vocab';
import { useBeginnerVillageSection } from './beginnerVillageQueries';
import { BeginnerVillagePage } from './BeginnerVillagePage';
import { VillageSkeleton } from './VillageSkeleton';

const TITLE = '入门词汇';

/** First words by topic, learned in the same ways as wordbooks. */
export function BeginnerVocabularyScreen() {
  return (
    <BeginnerVillagePage title={TITLE} waiting={<VillageSkeleton />}>
      {({ release }) => (
        <>
          <TopBar title={TITLE} />
          <VocabularyTopics releaseId={release.id} />
        </>
      )}
    </BeginnerVillagePage>
  );
}

function VocabularyTopics({ releaseId }: { releaseId: string }) {
  const router = useAppRouter();
  const { userId } = useAsker();
  const topics = useBeginnerVillageSection(releaseId, 'vocabulary-topics', { isPersonal: true });
  const { refetch } = topics;
  // A lesson has changed the figures.
  useAppFocusEffect(() => void refetch({ cancelRefetch: false }));

  const getModeKey = (topicId: string) => `beginner-village:${releaseId}:${topicId}`;
  const { modes, changeMode } = usePracticeModes(
    userId,
    topics.items.map(({ id }) => getModeKey(id)),
  );

  return (
    <InfiniteFlatList
      {...topics.listProps}
      keyExtractor={({ id }) => id}
      renderItem={({ item: { id, name, itemCount, learnedCount } }) => {
        const mode = modes[getModeKey(id)] ?? 'traditional';
        return (
          <View style={styles.topic}>
            <VocabLearningList
              horizontalInset
              items={[{ id, title: name, totalWords: itemCount, learnedWords: learnedCount ?? 0 }]}
              modes={{ [id]: mode }}
              onModeChange={(_topic, chosenMode) => changeMode(getModeKey(id), chosenMode)}
              onStart={() => {
                const source = { sourceType: 'beginnerVillage', releaseId, topicId: id };
                const route = getVocabStudyRoute(mode, id, source);
                if (route) router.push(route);
              }}
            />
          </View>
        );
      }}
      emptyTitle="还没有词汇主题"
      emptyBody="当前版本还没有可学习的词汇。"
      errorTitle="词汇主题加载失败"
      errorBody="请检查网络后重试。"
      noMoreText=""
    />
  );
}

const styles = StyleSheet.create({ topic: { marginBottom: spacing.card } });
