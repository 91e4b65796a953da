import { useQuery } from '@tanstack/react-query';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { QUESTION_CONTENT_CATEGORY_LABELS } from '@/contracts';
import { readRouteText, useAppFocusEffect, useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import { colors, pressedLooks, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { PageStatus } from '@/ui/status/PageStatus';
import { cardFrame, pageStyles } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/status/QueryContent';
import { TopBar } from '@/ui/TopBar';
import { buildWrongBookSummaryQuery } from '../examPaperQueries';
import type { ExamPaperWrongCategorySummary } from '../examPaperRecords';
import { buildWrongQuestionCategoryRouteParams } from './wrongQuestionLists';

/** How much was answered wrong in each category, of one paper or of all. */
export function QuestionWrongListScreen() {
  const router = useAppRouter();
  const params = useAppLocalSearchParams();
  const paperId = readRouteText(params.paperId);
  const paperTitle = readRouteText(params.paperTitle);
  const asker = useAsker();
  const summary = useQuery(buildWrongBookSummaryQuery(asker, paperId));
  const { refetch } = summary;
  useAppFocusEffect(() => {
    if (asker.accessToken) void refetch({ cancelRefetch: false });
  });

  const categories = summary.data?.categorySummaries;
  const total = categories?.reduce((count, { questionCount }) => count + questionCount, 0);

  return (
    <View style={pageStyles.page}>
      <TopBar
        title={paperTitle || '我的错题本'}
        subtitle={
          categories ? `${categories.length} 个题型 · ${total} 组内容` : summary.isError ? undefined : ''
        }
      />
      <QueryContent
        query={summary}
        // What stands there may have been solved on another device.
        failureHidesContent
        waiting={{ title: '正在整理错题本…' }}
        failure={(error) => ({ icon: RotateCcw, title: readLearnerMessage(error) || '错题本加载失败。' })}
      >
        {({ categorySummaries }) =>
          categorySummaries.length > 0 ? (
            <ScrollView contentContainerStyle={pageStyles.form}>
              <View style={styles.head}>
                <Heading style={styles.title}>题型分类</Heading>
                <Text style={styles.hint}>进入题型查看错题</Text>
              </View>
              <View style={styles.card}>
                {categorySummaries.map((item, place) => (
                  <CategoryRow
                    key={item.category}
                    summary={item}
                    isFirst={place === 0}
                    onPress={() =>
                      router.push({
                        pathname: '/question-wrong-category',
                        params: buildWrongQuestionCategoryRouteParams({
                          category: item.category,
                          paperId,
                          paperTitle,
                        }),
                      })
                    }
                  />
                ))}
              </View>
            </ScrollView>
          ) : (
            <PageStatus
              icon={RotateCcw}
              title={paperId ? '当前题库还没有未解决的错题。' : '还没有未解决的试卷错题。'}
            />
          )
        }
      </QueryContent>
    </View>
  );
}

type CategoryRowProps = { summary: ExamPaperWrongCategorySummary; isFirst: boolean; onPress: () => void };

function CategoryRow({ summary: { category, questionCount }, isFirst, onPress }: CategoryRowProps) {
  // A newer server may know more of them.
  const label: string | undefined = QUESTION_CONTENT_CATEGORY_LABELS[category];
  const count = `${questionCount} 组内容`;
  return (
    <Pressable
      role="button"
      aria-label={[label, count].filter(Boolean).join('，')}
      onPress={onPress}
      style={({ pressed }) => [styles.row, !isFirst && styles.laterRow, pressed && styles.pressed]}
    >
      <View style={styles.texts}>
        <Text style={styles.label}>{label}</Text>
        <Text style={styles.count}>{count}</Text>
      </View>
      <Icon glyph={ChevronRight} size={20} color={colors.espressoSoft} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '800' },
  hint: { ...typography.label, color: colors.espressoSoft },
  card: { ...cardFrame, overflow: 'hidden' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    minHeight: 64,
    paddingHorizontal: spacing.page,
    paddingVertical: spacing.card,
  },
  laterRow: { borderTopColor: colors.clayLine, borderTopWidth: StyleSheet.hairlineWidth },
  pressed: pressedLooks.tinted,
  texts: { flex: 1 },
  label: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '700' },
  count: { ...typography.label, color: colors.espressoSoft, fontVariant: ['tabular-nums'] },
});
