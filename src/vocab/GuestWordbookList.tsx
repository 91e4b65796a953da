import { useQuery } from '@tanstack/react-query';
import BookMarked from 'lucide-react-native/icons/book-marked';
import { StyleSheet, Text, View } from 'react-native';

import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { BookRow } from '@/ui/books/BookRow';
import { colors, spacing, typography } from '@/ui/designTokens';
import { ListPageSkeleton } from '@/ui/lists/ListPageSkeleton';
import { PageStatus } from '@/ui/status/PageStatus';
import { cardFrame } from '@/ui/pageStyles';
import { ProgressBar } from '@/ui/ProgressBar';
import { QueryContent } from '@/ui/status/QueryContent';
import { TabPage } from '@/ui/TabPage';
import { buildVocabBooksQuery } from './vocabQueries';
import { getLearnedPercent, getWordbookRoute, mapVocabBookSummary, type VocabBookSummary } from './wordbooks';

/** All wordbooks, to look at. */
export function GuestWordbookList() {
  const router = useAppRouter();
  const books = useQuery(buildVocabBooksQuery(useAsker()));
  return (
    <TabPage icon={BookMarked} title="词书列表" onRefresh={books.refetch}>
      <QueryContent
        query={books}
        failure={{ title: '词书读取失败', body: '请下拉刷新后重试。' }}
        waiting={
          <View style={styles.inset}>
            <ListPageSkeleton rows={4} accessibilityLabel="正在读取词书，请稍候。" />
          </View>
        }
      >
        {({ items }) =>
          items.length > 0 ? (
            <View style={styles.inset}>
              {items.map(mapVocabBookSummary).map((book) => (
                <PublicBookCard
                  key={book.id}
                  book={book}
                  onPress={() => router.push(getWordbookRoute(book))}
                />
              ))}
            </View>
          ) : (
            <PageStatus title="暂无词书" body="公开词书发布后会显示在这里。" />
          )
        }
      </QueryContent>
    </TabPage>
  );
}

function PublicBookCard({ book, onPress }: { book: VocabBookSummary; onPress: () => void }) {
  const { id, title, subtitle, level, totalWords, coverImageUrl } = book;
  return (
    <BookRow
      kind="wordbook"
      seed={id}
      title={title}
      count={totalWords}
      countUnit="词"
      imageUri={coverImageUrl}
      overline={level}
      accessibilityLabel={`${title}，${level}，${totalWords} 词`}
      onPress={onPress}
      style={styles.card}
    >
      <Text numberOfLines={2} style={styles.subtitle}>
        {subtitle}
      </Text>
      <ProgressBar percent={getLearnedPercent(book)} height={4} />
    </BookRow>
  );
}

const styles = StyleSheet.create({
  inset: { gap: spacing.card, paddingHorizontal: spacing.page },
  card: {
    padding: spacing.card,
    ...cardFrame,
  },
  subtitle: { ...typography.label, marginBottom: spacing.inline, color: colors.espressoSoft },
});
