/*
 * Lists the visits of one library that are kept in the history and lets the learner open them
 * again. The visits come from the history hook; their ids then go to the server to find out which
 * are saved, if this library shows such marks. The list does not wait for that answer, so the
 * marks may appear after the rows.
 */
import { useQuery } from '@tanstack/react-query';
import Clock from 'lucide-react-native/icons/clock';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { ListPageSkeleton } from '@/ui/lists/ListPageSkeleton';
import { pageStyles, wideColumn } from '@/ui/pageStyles';
import { PageStatus } from '@/ui/status/PageStatus';
import { TopBar } from '@/ui/TopBar';
import { buildSavedIdsQuery } from '../learningQueries';
import { LearningListCard } from './LearningListCard';
import type { LearningLibrary } from './learningLibrary';
import { useLearningHistory } from './useLearningHistory';

/** What this phone has opened of one kind. */
export function LibraryHistoryScreen<Item extends { id: string }, Visit extends Item>({
  library,
}: {
  library: LearningLibrary<Item, Visit>;
}) {
  // Wording, limit and labels come from the library's history settings, so kinds can differ
  // without branches here.
  const { title, headline, verb, limit, showsSavedMarks, describeVisit } = library.history;
  const router = useAppRouter();
  const { visits, remember } = useLearningHistory(library.history);
  // With marks switched off or visits not loaded yet, the list is empty, which makes the query
  // below skip its request.
  const markedIds = showsSavedMarks && visits ? visits.map(({ id }) => id) : [];
  // The hook runs on every render, before any choice of what to show, as React requires. A failed
  // or pending answer leaves [] and so no marks.
  const { data: savedIds = [] } = useQuery(buildSavedIdsQuery(library.type, useAsker(), markedIds));

  function open(visit: Visit) {
    // Opening from here counts as a visit too, and it is recorded before the page changes.
    remember(visit);
    router.push({ pathname: library.detailPath, params: { id: visit.id } });
  }

  function renderVisits() {
    // Undefined means not read yet and [] means nothing opened. This test must come first, or the
    // length below would be read from undefined.
    if (!visits) {
      return (
        <View style={styles.skeleton}>
          <ListPageSkeleton
            showHeader
            rows={3}
            accessibilityLabel={`正在加载历史记录，请稍候，正在读取最近${verb}过的${library.noun}。`}
          />
        </View>
      );
    }
    if (visits.length === 0) {
      // Names the limit, so the learner knows that the history is not endless.
      const body = `打开过的${library.noun}会保存在这里，最多保留 ${limit} 条。`;
      return <PageStatus icon={Clock} title="暂无历史记录" body={body} />;
    }
    return (
      <>
        <View style={styles.head}>
          <Icon glyph={Clock} size={18} color={colors.greenQuiet} />
          <Heading style={styles.headline}>{headline}</Heading>
          <Text style={styles.limit}>最多 {limit} 条</Text>
        </View>
        {visits.map((visit) => (
          <LearningListCard
            key={visit.id}
            library={library}
            item={visit}
            label={describeVisit(visit)}
            isOpened
            isSaved={savedIds.includes(visit.id)}
            onPress={open}
          />
        ))}
      </>
    );
  }

  // The bar stays outside the scroll view, so it remains in place in all three states.
  return (
    <View style={pageStyles.page}>
      <TopBar title={title} />
      <ScrollView contentContainerStyle={styles.content}>{renderVisits()}</ScrollView>
    </View>
  );
}

/**
 * flexGrow lets short content, such as the empty status, fill the height of the scroll view, while
 * a long list can still grow beyond it.
 */
const styles = StyleSheet.create({
  content: {
    ...wideColumn,
    flexGrow: 1,
    paddingTop: spacing.page,
    paddingBottom: 48,
  },
  skeleton: { paddingHorizontal: spacing.page },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    marginHorizontal: spacing.page,
    marginBottom: spacing.card,
  },
  headline: { ...typography.cardTitle, flex: 1, fontWeight: '600', color: colors.greenHouse },
  limit: { ...typography.meta, color: colors.espressoSoft },
});
