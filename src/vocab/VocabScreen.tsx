import { useQuery } from '@tanstack/react-query';
import Bookmark from 'lucide-react-native/icons/bookmark';
import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { readRouteText, useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { showAlert } from '@/platform/showAlert';
import { useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { useAppToast } from '@/ui/layers/AppToast';
import { BookCover } from '@/ui/books/BookCover';
import { BookProgress } from '@/ui/books/BookProgress';
import { colors, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { ListStatusCard } from '@/ui/lists/ListStatusCard';
import { narrowColumn, pageStyles } from '@/ui/pageStyles';
import { Notice } from '@/ui/status/Notice';
import { RetryButton } from '@/ui/status/RetryButton';
import { TopBar } from '@/ui/TopBar';
import { useActiveWordbookWrite } from './useActiveWordbookWrite';
import { buildActiveWordbooksQuery, buildLessonQuery, buildVocabBooksQuery } from './vocabQueries';
import { findCatalogueBook, mergeCatalogueBook, readRouteBook } from './wordbookDetail';
import { describeSelectionLimit, getLearnedPercent, getSelection } from './wordbooks';

/** One wordbook, and the way onto the learner's list. */
export function VocabScreen() {
  const params = useAppLocalSearchParams();
  const { bottom } = useSafeAreaInsets();
  const asker = useAsker();
  const isSignedIn = asker.accessToken !== null;
  // A guest comes from the tab, which has asked already.
  const books = useQuery({ ...buildVocabBooksQuery(asker), enabled: isSignedIn });

  const routeBook = readRouteBook(params);
  const catalogueBook = findCatalogueBook(books.data?.items, routeBook.id, readRouteText(params.slug));
  const book = mergeCatalogueBook(routeBook, catalogueBook);
  const cover = {
    kind: 'wordbook',
    seed: book.id,
    title: book.title,
    count: book.totalWords,
    countUnit: '词',
    imageUri: book.coverImageUrl,
  } as const;

  return (
    <View style={pageStyles.page}>
      <TopBar title="词书详情" />
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + spacing.major }]}>
        <View style={styles.stage}>
          <BookCover
            size="feature"
            subtitle={book.subtitle}
            imageResizeMode="contain"
            style={styles.cover}
            {...cover}
          />
        </View>
        <View style={styles.card}>
          <View style={styles.header}>
            <BookCover {...cover} />
            <View style={styles.texts}>
              {book.level && <Text style={styles.level}>{book.level}</Text>}
              <Heading numberOfLines={2} style={styles.title}>
                {book.title}
              </Heading>
              {book.subtitle && (
                <Text numberOfLines={2} style={styles.subtitle}>
                  {book.subtitle}
                </Text>
              )}
            </View>
          </View>
          <SelectionButton routeId={routeBook.id} bookId={book.id} />
          {isSignedIn && books.isPending ? (
            <View style={styles.notice}>
              <ActivityIndicator aria-hidden size="small" color={colors.greenQuiet} />
              <Text style={styles.noticeText}>正在同步词书详情</Text>
            </View>
          ) : books.isError ? (
            <Notice text="词书详情同步失败，当前显示上个页面传入的数据。">
              <RetryButton isBusy={books.isFetching} onPress={books.refetch} />
            </Notice>
          ) : null}
          {book.totalWords !== undefined && book.learnedWords !== undefined && (
            <BookProgress
              title="学习进度"
              percent={getLearnedPercent({ totalWords: book.totalWords, learnedWords: book.learnedWords })}
              facts={[`已学 ${book.learnedWords} 词`, `共 ${book.totalWords} 词`]}
            />
          )}
          {catalogueBook && <SampleWords key={catalogueBook.id} collectionId={catalogueBook.id} />}
          {book.tags.length > 0 && (
            <View style={styles.tags}>
              {book.tags.map((tag) => (
                <Text key={tag} style={styles.tag}>
                  {tag}
                </Text>
              ))}
            </View>
          )}
        </View>
        {books.isSuccess && !catalogueBook && (
          <ListStatusCard
            title="未找到当前词书"
            body="当前显示上个页面传入的词书信息，请返回词书列表重新选择。"
          />
        )}
      </ScrollView>
    </View>
  );
}

/** `routeId` is what the server is asked for; the list knows the wordbook by `bookId`. */
function SelectionButton({ routeId, bookId }: { routeId: string; bookId: string }) {
  const router = useAppRouter();
  const { showToast } = useAppToast();
  const asker = useAsker();
  const active = useQuery(buildActiveWordbooksQuery(asker));
  const joining = useActiveWordbookWrite('add', () =>
    showToast('已加入我的词书，可回到词书页开始学习。', { tone: 'success' }),
  );
  const leaving = useActiveWordbookWrite('remove', () =>
    showToast('已移出我的词书，学习进度会保留。', { tone: 'success' }),
  );
  const isActive = active.data?.items.some(({ id }) => id === bookId) ?? false;
  // What is on the list, or whose list it is, may not be known yet.
  const isUnknown = asker.accessToken !== null && active.isPending;
  const { limit, canAddMore } = getSelection(active.data);

  function press() {
    if (isActive) leaving.write(routeId);
    else if (!asker.accessToken) {
      showAlert('请先登录', '登录后才能添加词书。', [
        { text: '确定', onPress: () => router.push('/profile') },
      ]);
    } else if (canAddMore) joining.write(routeId);
    else showToast(describeSelectionLimit(limit));
  }

  return (
    <AppButton
      fullWidth
      label={isActive ? '取消当前学习' : '加入我的词书'}
      tone={isActive ? 'secondary' : 'primary'}
      loading={isUnknown || joining.isPending || leaving.isPending}
      loadingLabel={isUnknown ? '正在读取我的词书' : undefined}
      leftIcon={
        <Icon glyph={isActive ? X : Plus} size={18} color={isActive ? colors.greenHouse : colors.foam} />
      }
      onPress={press}
    />
  );
}

const SAMPLE = { groupStart: '0', groupSize: '3' };

/** The first words of a wordbook, for who is signed in. */
function SampleWords({ collectionId }: { collectionId: string }) {
  const { data: lesson } = useQuery({
    ...buildLessonQuery(useAsker(), { collectionId, source: SAMPLE }),
    // The page says enough without them.
    meta: { suppressGlobalError: true },
  });
  if (!lesson?.words.length) return null;
  return (
    <View style={styles.sample}>
      <View style={styles.sampleHead}>
        <Icon glyph={Bookmark} size={14} color={colors.greenQuiet} />
        <Text style={styles.sampleLabel}>样例词</Text>
      </View>
      <Text numberOfLines={2} style={styles.sampleWords}>
        {lesson.words.map(({ displayWord }) => displayWord).join(' / ')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  content: narrowColumn,
  stage: { alignItems: 'center', justifyContent: 'center', height: 330 },
  cover: {
    shadowColor: colors.greenHouse,
    shadowOffset: { width: 0, height: 12 },
    shadowOpacity: 0.28,
    shadowRadius: 24,
  },
  card: {
    gap: spacing.page,
    marginHorizontal: spacing.page,
    padding: spacing.page,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.sheet,
    borderWidth: 1,
    ...shadows.card,
  },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  texts: { flex: 1, gap: spacing.inline },
  level: { ...typography.label, color: colors.greenQuiet, fontWeight: '700' },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  subtitle: { ...typography.label, color: colors.espressoSoft },
  notice: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  noticeText: { ...typography.label, flexShrink: 1, color: colors.espressoSoft },
  sample: {
    gap: spacing.inline,
    padding: spacing.card,
    backgroundColor: colors.greenWash,
    borderColor: colors.greenSoft,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  sampleHead: { flexDirection: 'row', alignItems: 'center', gap: spacing.inline },
  sampleLabel: { ...typography.meta, color: colors.espressoSoft },
  sampleWords: { ...typography.body, color: colors.greenHouse, fontWeight: '700' },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.group },
  tag: {
    ...typography.meta,
    overflow: 'hidden',
    paddingHorizontal: 10,
    paddingVertical: 4,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
    color: colors.greenHouse,
  },
});
