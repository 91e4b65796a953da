import { useQueryClient } from '@tanstack/react-query';
import Bookmark from 'lucide-react-native/icons/bookmark';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Clock from 'lucide-react-native/icons/clock';
import { useRef, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppRouter, useIsScreenInFront } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { CatalogHeader } from '@/ui/books/CatalogHeader';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { HeaderQuickActions } from '@/ui/HeaderQuickActions';
import { Icon } from '@/ui/Icon';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { pageStyles } from '@/ui/pageStyles';
import { usePagedInfiniteQuery } from '@/ui/lists/usePagedInfiniteQuery';
import { BeginnerVillagePage } from '../BeginnerVillagePage';
import { useBeginnerVillageSection } from '../beginnerVillageQueries';
import type { BeginnerDialogue } from '../beginnerVillageRecords';
import { VillageSkeleton } from '../VillageSkeleton';
import { buildSentenceFavoritesQuery, useDialogueQueries } from './sentenceQueries';

/** All dialogues, and a search that is there before them. */
export function DialogueCatalog() {
  const [searchText, setSearchText] = useState('');
  const [keyword, setKeyword] = useState('');
  const header = (
    <CatalogHeader
      title="常用句子"
      placeholder="搜索主题、俄文或中文"
      searchValue={searchText}
      onSearchValueChange={(text) => {
        setSearchText(text);
        if (!text.trim()) setKeyword('');
      }}
      onSearchSubmit={() => setKeyword(searchText.trim())}
      rightAccessory={<SentenceQuickActions />}
    />
  );
  return (
    <BeginnerVillagePage title="常用句子" header={header} waiting={<VillageSkeleton />}>
      {({ release }) => <DialogueList releaseId={release.id} keyword={keyword} />}
    </BeginnerVillagePage>
  );
}

function DialogueList({ releaseId, keyword }: { releaseId: string; keyword: string }) {
  const dialogues = useBeginnerVillageSection(releaseId, 'dialogues', { keyword });
  const { openingId, open } = useDialogueOpening(releaseId);
  return (
    <InfiniteFlatList
      {...dialogues.listProps}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <DialogueRow dialogue={item} isOpening={item.id === openingId} onPress={() => void open(item.id)} />
      )}
      emptyTitle="暂无匹配对话"
      emptyBody="换个关键词再试。"
      errorTitle="对话加载失败"
      errorBody="请检查网络后重试。"
      noMoreText=""
      resetScrollKey={keyword}
    />
  );
}

/** The list stays until the dialogue is there. One that can't be had is asked for again at the next press. */
function useDialogueOpening(releaseId: string) {
  const router = useAppRouter();
  const queryClient = useQueryClient();
  const buildDialogueQuery = useDialogueQueries(releaseId);
  const isInFront = useIsScreenInFront();
  const [openingId, setOpeningId] = useState<string>();
  const pressedId = useRef<string>(undefined);

  return {
    openingId,
    async open(dialogueId: string) {
      pressedId.current = dialogueId;
      setOpeningId(dialogueId);
      const isThere = await queryClient.fetchQuery(buildDialogueQuery(dialogueId)).then(
        () => true,
        () => false, // The application has told.
      );
      if (pressedId.current !== dialogueId) return;
      setOpeningId(undefined);
      if (isThere && isInFront()) router.push({ pathname: '/beginner-sentences', params: { dialogueId } });
    },
  };
}

function SentenceQuickActions() {
  const router = useAppRouter();
  const favorites = usePagedInfiniteQuery(buildSentenceFavoritesQuery(useAsker()));
  const hasFavorites = favorites.items.some(({ utterance }) => utterance);
  return (
    <HeaderQuickActions
      actions={[
        {
          key: 'favorites',
          label: '收藏',
          accessibilityLabel: '打开常用句子收藏',
          icon: hasFavorites ? (
            <Icon glyph={Bookmark} size={17} color={colors.greenHouse} fill={colors.greenHouse} />
          ) : (
            <Icon glyph={Bookmark} size={17} color={colors.greenHouse} />
          ),
          onPress: () => router.push({ pathname: '/beginner-sentences', params: { view: 'favorites' } }),
        },
        {
          key: 'history',
          label: '历史',
          accessibilityLabel: '打开常用句子历史',
          icon: <Icon glyph={Clock} size={17} color={colors.greenHouse} />,
          onPress: () =>
            router.push({ pathname: '/my-follow-reading', params: { targetType: 'beginnerSentence' } }),
        },
      ]}
    />
  );
}

type DialogueRowProps = { dialogue: BeginnerDialogue; isOpening: boolean; onPress: () => void };

function DialogueRow({
  dialogue: { sortOrder, topic, utteranceCount },
  isOpening,
  onPress,
}: DialogueRowProps) {
  return (
    <Pressable
      role="button"
      aria-busy={isOpening}
      onPress={onPress}
      style={({ pressed }) => [pageStyles.row, styles.row, pressed && styles.pressed]}
    >
      <View style={styles.badge}>
        <Text style={styles.number}>{sortOrder}</Text>
      </View>
      <View style={styles.texts}>
        <Text style={styles.topic}>{topic}</Text>
        {utteranceCount !== undefined && <Text style={styles.count}>{`${utteranceCount} 句对话`}</Text>}
      </View>
      {isOpening ? (
        <ActivityIndicator size="small" color={colors.greenQuiet} />
      ) : (
        <Icon glyph={ChevronRight} size={20} color={colors.espressoSoft} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 72 },
  pressed: pressedLooks.tintedCard,
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 42,
    height: 42,
    borderRadius: radii.control,
    backgroundColor: colors.greenMist,
  },
  number: { ...typography.topBar, fontWeight: '700', color: colors.greenQuiet },
  texts: { flex: 1, gap: 2 },
  topic: { ...typography.cardTitle, fontWeight: '600', color: colors.greenHouse },
  count: { ...typography.meta, color: colors.espressoSoft, marginTop: spacing.inline / 2 },
});
