import { useQuery } from '@tanstack/react-query';
import BookMarked from 'lucide-react-native/icons/book-marked';
import { StyleSheet, View } from 'react-native';

import { useAppFocusEffect, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { DEFAULT_VOCAB_PRACTICE_MODE } from '@/storage/vocabPracticeMode';
import { trackAction } from '@/telemetry/telemetry';
import { AddBookButton } from '@/ui/books/AddBookButton';
import { spacing } from '@/ui/designTokens';
import { offerBookRemoval } from '@/ui/books/offerBookRemoval';
import { PageStatus } from '@/ui/status/PageStatus';
import { QueryContent } from '@/ui/status/QueryContent';
import { TabPage } from '@/ui/TabPage';
import { OverLimitNotice } from './OverLimitNotice';
import { getVocabStudyRoute } from './studyRoutes';
import { useActiveWordbookWrite } from './useActiveWordbookWrite';
import { usePracticeModes } from './usePracticeModes';
import { VocabLearningList } from './VocabLearningList';
import { VocabListLoadingSkeleton } from './VocabListLoadingSkeleton';
import { buildActiveWordbooksQuery } from './vocabQueries';
import { mapVocabBookSummary, orderActiveWordbooks, type VocabBookSummary } from './wordbooks';

export function ActiveWordbookList() {
  const router = useAppRouter();
  const asker = useAsker();
  const active = useQuery(buildActiveWordbooksQuery(asker));
  const { refetch } = active;
  useAppFocusEffect(() => void refetch({ cancelRefetch: false }));

  const books = orderActiveWordbooks(active.data?.items ?? []).map(mapVocabBookSummary);
  const { modes, changeMode } = usePracticeModes(
    asker.userId,
    books.map(({ id }) => id),
  );
  const removal = useActiveWordbookWrite('remove');

  function start({ id, sourceType, totalWords }: VocabBookSummary) {
    const mode = modes[id] ?? DEFAULT_VOCAB_PRACTICE_MODE;
    trackAction({
      actionName: 'wordbook.study.start',
      screenName: 'vocab-list',
      properties: { mode, itemCount: totalWords },
    });
    const route = getVocabStudyRoute(mode, id, { sourceType });
    if (route) router.push(route);
  }

  const addButton = <AddBookButton label="添加词书" onPress={() => router.push('/vocab-add-wordbook')} />;
  return (
    <TabPage icon={BookMarked} title="我的词书" onRefresh={refetch}>
      <OverLimitNotice active={active.data} />
      <QueryContent
        query={active}
        // What stands there may have been changed on another device.
        failureHidesContent
        failure={{ title: '我的词书同步失败', body: '请下拉刷新后重试。' }}
        waiting={<VocabListLoadingSkeleton />}
      >
        {() =>
          books.length > 0 ? (
            <VocabLearningList
              horizontalInset
              items={books}
              modes={modes}
              removingItemId={removal.pendingId}
              onModeChange={({ id }, mode) => changeMode(id, mode)}
              onOpenMenu={({ id, title }) =>
                offerBookRemoval({
                  title,
                  label: '移除词书',
                  question: '移出我的词书？',
                  consequence: `“${title}” 将从我的词书移除，学习进度会保留。`,
                  remove: () => removal.write(id),
                })
              }
              onStart={start}
            />
          ) : (
            <PageStatus
              icon={BookMarked}
              title="还没有词书"
              body="添加一本词书后，会在这里显示封面、介绍和学习进度。"
              action={addButton}
            />
          )
        }
      </QueryContent>
      {books.length > 0 && <View style={styles.add}>{addButton}</View>}
    </TabPage>
  );
}

const styles = StyleSheet.create({ add: { paddingHorizontal: spacing.page } });
