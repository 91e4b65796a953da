import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import BookOpen from 'lucide-react-native/icons/book-open';
import PencilLine from 'lucide-react-native/icons/pencil-line';
import { StyleSheet, View } from 'react-native';

import { useAppFocusEffect, useAppRouter } from '@/platform/router';
import { type SignedInLearner, useAsker } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import { useSessionRefreshOnFocus } from '@/session/useSessionRefreshOnFocus';
import { AddBookButton } from '@/ui/books/AddBookButton';
import { spacing } from '@/ui/designTokens';
import { ListPageSkeleton } from '@/ui/lists/ListPageSkeleton';
import { offerBookRemoval } from '@/ui/books/offerBookRemoval';
import { PageStatus } from '@/ui/status/PageStatus';
import { QueryContent } from '@/ui/status/QueryContent';
import { TabPage } from '@/ui/TabPage';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import { ActiveExamPaperRow } from './ActiveExamPaperRow';
import {
  buildActiveExamPapersQuery,
  buildWrongBookSummaryQuery,
  examPaperQueryKeys,
} from './examPaperQueries';
import { createExamPaperClientId, removeActiveExamPaper } from './examPapersApi';
import { BANK_CHANGES } from './useBankChange';
import { WrongBookHeaderEntry } from './WrongBookHeaderEntry';

/** The papers that a learner practises, and the way to what was answered wrong. */
export function PracticeScreen() {
  const router = useAppRouter();
  const asker = useAsker();
  const { accessToken } = asker;
  const bank = useQuery(buildActiveExamPapersQuery(asker));
  const wrongBook = useQuery(buildWrongBookSummaryQuery(asker));
  const removal = useRemoval();

  const { refetch: refetchBank } = bank;
  const { refetch: refetchWrongBook } = wrongBook;
  useSessionRefreshOnFocus();
  useAppFocusEffect(() => {
    if (!accessToken) return;
    void refetchBank({ cancelRefetch: false });
    void refetchWrongBook({ cancelRefetch: false });
  });

  const readAgain = () => Promise.all([refetchBank(), refetchWrongBook()]);
  const addButton = <AddBookButton label="添加题库" onPress={() => router.push('/question-bank-list')} />;
  return (
    <TabPage
      icon={PencilLine}
      title="做题"
      rightAccessory={
        <WrongBookHeaderEntry
          count={wrongBook.data?.meta.total}
          onPress={() => router.push('/question-wrong-list')}
        />
      }
      onRefresh={readAgain}
    >
      <QueryContent
        query={{ ...bank, refetch: readAgain }}
        // What stands there may have been changed on another device.
        failureHidesContent
        failure={(error) => ({
          icon: BookOpen,
          title: '题库同步失败',
          body: describeFailure(error),
          retryLabel: bank.isFetching ? '重试中…' : '重试',
        })}
        waiting={
          <View style={styles.inset}>
            <ListPageSkeleton showHeader rows={4} accessibilityLabel="正在同步我的题库" />
          </View>
        }
      >
        {({ items }) =>
          items.length > 0 ? (
            <View style={styles.inset}>
              {items.map((item) => (
                <ActiveExamPaperRow
                  key={item.paper.id}
                  item={item}
                  isRemoving={item.paper.id === removal.pendingId}
                  busy={removal.pendingId !== undefined}
                  onOpenMenu={() =>
                    offerBookRemoval({
                      title: item.paper.title,
                      label: '移出题库',
                      question: '移出我的题库？',
                      consequence: '做题进度、历史答案和错题都会保留，之后重新添加仍可继续。',
                      remove: () => removal.remove(item.paper.id),
                    })
                  }
                  onPractice={() =>
                    router.push({ pathname: '/question-bank-detail', params: { paperId: item.paper.id } })
                  }
                  onReview={() =>
                    router.push({
                      pathname: '/question-wrong-list',
                      params: { paperId: item.paper.id, paperTitle: item.paper.title },
                    })
                  }
                />
              ))}
              {addButton}
            </View>
          ) : (
            <PageStatus
              icon={BookOpen}
              title="还没有题库"
              body="添加一个题库后，就能开始刷题并自动建立错题本。"
              action={addButton}
            />
          )
        }
      </QueryContent>
    </TabPage>
  );
}

function describeFailure(error: Error): string {
  // Not every message of the server ends with a stop.
  const message = readLearnerMessage(error)?.replace(/[^。！？….!?]$/u, '$&。');
  return message
    ? `${message} 已保存的学习记录不会丢失。`
    : '请检查网络连接后重试，已保存的学习记录不会丢失。';
}

function useRemoval() {
  const queryClient = useQueryClient();
  const asker = useAsker();
  const removal = useMutation({
    scope: BANK_CHANGES,
    meta: { failureMessage: '移出题库失败。' },
    mutationFn: ({ paperId, learner }: { paperId: string; learner: SignedInLearner }) =>
      removeActiveExamPaper(learner.accessToken, paperId, createExamPaperClientId('remove')),
    // After a failure too: perhaps only the answer was lost.
    onSettled: () => void queryClient.invalidateQueries({ queryKey: examPaperQueryKeys.all }),
  });
  const { mutate, isPending } = useSingleFlightMutationAction(removal.mutateAsync);
  return {
    /** One at a time: a second one is dropped. */
    remove(paperId: string) {
      if (asker.accessToken) void mutate({ paperId, learner: asker });
    },
    pendingId: isPending ? removal.variables?.paperId : undefined,
  };
}

const styles = StyleSheet.create({ inset: { gap: spacing.card, paddingHorizontal: spacing.page } });
