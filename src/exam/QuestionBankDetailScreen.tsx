import { useQuery } from '@tanstack/react-query';
import Plus from 'lucide-react-native/icons/plus';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { DEFAULT_EXAM_PAPER_LESSON_SIZE, type ExamPaperPracticeCategoryKey } from '@/contracts';
import { readRouteText, useAppFocusEffect, useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import { useSessionRefreshOnFocus } from '@/session/useSessionRefreshOnFocus';
import { AppButton } from '@/ui/AppButton';
import { useAppToast } from '@/ui/layers/AppToast';
import { BookCover } from '@/ui/books/BookCover';
import { BookProgress } from '@/ui/books/BookProgress';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { PageStatus } from '@/ui/status/PageStatus';
import { cardFrame, narrowColumn, pageStyles } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/status/QueryContent';
import { TopBar } from '@/ui/TopBar';
import { buildExamPaperOverviewQuery } from './examPaperQueries';
import type { ExamPaperOverview } from './examPaperRecords';
import { PracticeCategoryList } from './PracticeCategoryList';
import {
  examPaperPracticeCounts,
  formatExamPaperCategoryHint,
  formatExamPaperOverviewCounts,
  shouldBypassExamPaperLessonSelection,
} from './practiceUnits';
import { useBankChange } from './useBankChange';
import { usePracticeStart } from './usePracticeStart';

const TITLE = '题库详情';

/** One paper: what is in it, and the way to practise it. */
export function QuestionBankDetailScreen() {
  const paperId = readRouteText(useAppLocalSearchParams().paperId);
  const asker = useAsker();
  const overview = useQuery(buildExamPaperOverviewQuery(asker, paperId));
  const { refetch } = overview;
  useSessionRefreshOnFocus();
  useAppFocusEffect(() => {
    if (asker.accessToken && paperId) void refetch({ cancelRefetch: false });
  });

  return (
    <View style={pageStyles.page}>
      {asker.accessToken !== null && paperId ? (
        <QueryContent
          query={overview}
          topBar={(isWaiting) => <TopBar title={TITLE} subtitle={isWaiting ? '' : undefined} />}
          waiting={{ title: '正在加载题库…' }}
          failure={(error) => ({ title: readLearnerMessage(error) || '题库加载失败。' })}
        >
          {(loaded) => <PaperDetail key={paperId} overview={loaded} />}
        </QueryContent>
      ) : (
        <>
          <TopBar title={TITLE} />
          <PageStatus title="题库加载失败。" />
        </>
      )}
    </View>
  );
}

function PaperDetail({ overview }: { overview: ExamPaperOverview }) {
  const router = useAppRouter();
  const { showToast } = useAppToast();
  const { bottom } = useSafeAreaInsets();
  const [chosenKey, setChosenKey] = useState<ExamPaperPracticeCategoryKey>();
  const { paper, progress, unresolvedWrongCount, canCustomizeGroupSize, practiceCategorySummaries } =
    overview;
  const { completedQuestionCount, totalQuestionCount, progressPercent } = progress;

  const bank = useBankChange({
    keyKind: 'detail',
    failureMessages: { add: '操作失败。', remove: '操作失败。' },
    onDone: () => setChosenKey(undefined),
  });
  const directStart = usePracticeStart('detail', paper.id);
  const chosen = practiceCategorySummaries.find(({ key }) => key === chosenKey);

  function enter() {
    if (!paper.selected) return showToast('请先加入题库');
    if (!chosen) return;
    const { key: practiceCategoryKey, category } = chosen;
    if (shouldBypassExamPaperLessonSelection(examPaperPracticeCounts(chosen).total)) {
      return directStart.start({
        practised: { category, practiceCategoryKey },
        lessonSize: DEFAULT_EXAM_PAPER_LESSON_SIZE,
      });
    }
    const lessons = { category, practiceCategoryKey, canCustomizeGroupSize: String(canCustomizeGroupSize) };
    router.push({ pathname: '/question-practice-lessons', params: { paperId: paper.id, ...lessons } });
  }

  const hint = formatExamPaperCategoryHint(paper.selected);
  return (
    <>
      <TopBar title={TITLE} subtitle={paper.selected ? '选择题类后开始练习' : '查看题库内容'} />
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        <View style={styles.card}>
          <View style={styles.hero}>
            <BookCover
              kind="question"
              size="regular"
              seed={paper.id}
              title={paper.title}
              subtitle="题库"
              count={paper.questionCount}
              countUnit="题"
            />
            <View style={styles.heroTexts}>
              <Heading style={styles.title}>{paper.title}</Heading>
              <View style={styles.heroActions}>
                <AppButton
                  size="compact"
                  label={paper.selected ? '移出题库' : '加入题库'}
                  tone={paper.selected ? 'danger' : 'primary'}
                  loading={bank.isPending}
                  leftIcon={<Icon glyph={paper.selected ? Trash2 : Plus} size={16} color={colors.foam} />}
                  onPress={() => bank.change(paper.selected ? 'remove' : 'add', paper)}
                />
                {unresolvedWrongCount > 0 && (
                  <AppButton
                    size="compact"
                    tone="secondary"
                    label={`错题 ${unresolvedWrongCount}`}
                    accessibilityLabel={`错题本，${unresolvedWrongCount} 题`}
                    leftIcon={<Icon glyph={RotateCcw} size={15} color={colors.greenHouse} />}
                    onPress={() =>
                      router.push({
                        pathname: '/question-wrong-list',
                        params: { paperId: paper.id, paperTitle: paper.title },
                      })
                    }
                  />
                )}
              </View>
            </View>
          </View>
          <View style={styles.about}>
            <Text style={styles.counts}>
              {formatExamPaperOverviewCounts(paper.questionCount, overview.groupCount, canCustomizeGroupSize)}
            </Text>
            <Text style={styles.description}>{paper.description || '暂无简介'}</Text>
          </View>
          <BookProgress
            title="练习进度"
            percent={progressPercent}
            facts={[
              `已完成 ${completedQuestionCount}/${totalQuestionCount} 题 · 错题 ${unresolvedWrongCount}`,
            ]}
          />
        </View>
        <View>
          <Heading style={styles.sectionTitle}>题类与数量</Heading>
          {hint && <Text style={styles.hint}>{hint}</Text>}
        </View>
        <PracticeCategoryList
          summaries={practiceCategorySummaries}
          isOpen={paper.selected}
          chosenKey={chosenKey}
          onChoose={setChosenKey}
        />
      </ScrollView>
      <View style={[styles.bottomBar, { paddingBottom: Math.max(bottom, spacing.card) }]}>
        <AppButton
          fullWidth
          label={
            !paper.selected
              ? '请先加入题库'
              : chosenKey
                ? `进入${chosen?.label ?? '所选分类'}`
                : '请先选择题类'
          }
          loading={directStart.isPending}
          loadingLabel="正在进入…"
          disabled={paper.selected && !chosenKey}
          onPress={enter}
          // It still explains itself at a press.
          style={[styles.enter, !paper.selected && styles.dimmed]}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  scroll: { flex: 1 },
  content: { ...narrowColumn, gap: spacing.page, padding: spacing.page },
  card: { ...cardFrame, gap: spacing.page, padding: spacing.page },
  hero: { flexDirection: 'row', gap: spacing.page },
  heroTexts: { flex: 1, justifyContent: 'space-between', gap: spacing.card },
  heroActions: { gap: spacing.group },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  about: { gap: spacing.inline },
  counts: {
    ...typography.label,
    color: colors.greenQuiet,
    fontVariant: ['tabular-nums'],
    fontWeight: '700',
  },
  description: { ...typography.body, color: colors.espressoSoft },
  sectionTitle: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '700' },
  hint: { ...typography.label, color: colors.espressoSoft },
  bottomBar: {
    paddingHorizontal: spacing.page,
    paddingTop: spacing.card,
    backgroundColor: colors.foam,
    borderTopColor: colors.clayLine,
    borderTopWidth: 1,
  },
  // As wide as the cards above.
  enter: { ...narrowColumn, maxWidth: narrowColumn.maxWidth - 2 * spacing.page },
  dimmed: { opacity: 0.58 },
});
