import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import BookOpen from 'lucide-react-native/icons/book-open';
import PencilLine from 'lucide-react-native/icons/pencil-line';
import Plus from 'lucide-react-native/icons/plus';
import { StyleSheet, View } from 'react-native';

import { useAppFocusEffect, useAppRouter } from '@/platform/router';
import { showAlert } from '@/platform/showAlert';
import { useAsker } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import { useSessionRefreshOnFocus } from '@/session/useSessionRefreshOnFocus';
import { AppButton } from '@/ui/AppButton';
import { colors, spacing } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { ListPageSkeleton } from '@/ui/ListPageSkeleton';
import { PageStatus } from '@/ui/PageStatus';
import { QueryContent } from '@/ui/QueryContent';
import { TabPage } from '@/ui/TabPage';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import { ActiveExamPaperRow } from './ActiveExamPaperRow';
import {
  buildActiveExamPapersQuery,
  buildWrongBookSummaryQuery,
  examPaperQueryKeys,
} from './examPaperQueries';
import type { ExamPaperSummary } from './examPaperRecords';
import { createExamPaperClientId, removeActiveExamPaper } from './examPapersApi';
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

  return (
    <TabPage
      icon={PencilLine}
      title="做题"
      rightAccessory={
        <WrongBookHeaderEntry
          count={wrongBook.data?.meta.total ?? 0}
          onPress={() => router.push('/question-wrong-list')}
        />
      }
      onRefresh={() => Promise.all([refetchBank(), refetchWrongBook()])}
    >
      <QueryContent
        query={bank}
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
                  onOpenMenu={() => offerRemoval(item.paper, () => removal.remove(item.paper.id))}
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
              <AddPaperButton />
            </View>
          ) : (
            <PageStatus
              icon={BookOpen}
              title="还没有题库"
              body="添加一个题库后，就能开始刷题并自动建立错题本。"
              action={<AddPaperButton />}
            />
          )
        }
      </QueryContent>
    </TabPage>
  );
}

function describeFailure(error: Error): string {
  const message = readLearnerMessage(error);
  return message
    ? `${message} 已保存的学习记录不会丢失。`
    : '请检查网络连接后重试，已保存的学习记录不会丢失。';
}

/** Asks twice: the row itself goes at once. */
function offerRemoval({ title }: ExamPaperSummary, remove: () => void) {
  const confirm = () =>
    showAlert('移出我的题库？', '做题进度、历史答案和错题都会保留，之后重新添加仍可继续。', [
      { text: '取消', style: 'cancel' },
      { text: '移出', style: 'destructive', onPress: remove },
    ]);
  showAlert(title, undefined, [
    { text: '移出题库', style: 'destructive', onPress: confirm },
    { text: '取消', style: 'cancel' },
  ]);
}

function useRemoval() {
  const queryClient = useQueryClient();
  const { accessToken } = useAsker();
  const removal = useMutation({
    meta: { failureMessage: '移出题库失败。' },
    async mutationFn(paperId: string) {
      if (accessToken) await removeActiveExamPaper(accessToken, paperId, createExamPaperClientId('remove'));
    },
    onSuccess: () => void queryClient.invalidateQueries({ queryKey: examPaperQueryKeys.all }),
  });
  const { mutate, isPending } = useSingleFlightMutationAction(removal.mutateAsync);
  return {
    /** One at a time: a second one is dropped. */
    remove: (paperId: string) => void mutate(paperId),
    pendingId: isPending ? removal.variables : undefined,
  };
}

function AddPaperButton() {
  const router = useAppRouter();
  return (
    <AppButton
      fullWidth
      label="添加题库"
      tone="outline"
      leftIcon={<Icon glyph={Plus} size={18} color={colors.greenQuiet} />}
      onPress={() => router.push('/question-bank-list')}
    />
  );
}

const styles = StyleSheet.create({ inset: { gap: spacing.card, paddingHorizontal: spacing.page } });
