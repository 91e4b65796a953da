import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useAppRouter } from '@/platform/router';
import { colors, controlSizes, pressedLooks, spacing } from '@/ui/designTokens';
import { InfiniteFlatList } from '@/ui/lists/InfiniteFlatList';
import { cardFrame } from '@/ui/pageStyles';
import { SkeletonBlock } from '@/ui/lists/SkeletonBlock';
import { TopBar } from '@/ui/TopBar';
import { useBeginnerVillageSection } from '../beginnerVillageQueries';
import { BeginnerVillagePage } from '../BeginnerVillagePage';
import { getLetterPair, sortLetters } from './alphabetSequence';

const TITLE = '字母';
const COLUMNS = 5;
const MAX_TILE_SIZE = 72;
/** Щщ, the widest pair, just fits its tile. */
const LETTER_SHARE = 0.35;

export function BeginnerAlphabetScreen() {
  return (
    <BeginnerVillagePage
      title={TITLE}
      subtitle=""
      waiting={
        <View style={styles.waiting}>
          <LetterGridSkeleton />
        </View>
      }
    >
      {({ release }) => <LetterGrid releaseId={release.id} />}
    </BeginnerVillagePage>
  );
}

function LetterGrid({ releaseId }: { releaseId: string }) {
  const router = useAppRouter();
  const tileSize = useTileSize();
  const alphabet = useBeginnerVillageSection(releaseId, 'alphabet');
  const letters = sortLetters(alphabet.items);
  return (
    <>
      <TopBar title={TITLE} subtitle={`${letters.length} 个俄文字母`} />
      <InfiniteFlatList
        {...alphabet.listProps}
        data={letters}
        keyExtractor={({ id }) => id}
        numColumns={COLUMNS}
        columnWrapperStyle={[styles.row, { width: getRowWidth(tileSize) }]}
        renderItem={({ item, index }) => {
          const pair = getLetterPair(item);
          return (
            <Pressable
              role="button"
              aria-label={`${pair}，第 ${index + 1} 个字母`}
              accessibilityHint="打开字母详情"
              onPress={() => router.push({ pathname: '/beginner-alphabet-detail', params: { id: item.id } })}
              style={({ pressed }) => [
                styles.tile,
                { width: tileSize, height: tileSize },
                pressed && styles.pressed,
              ]}
            >
              <Text
                numberOfLines={1}
                maxFontSizeMultiplier={1.3}
                style={[styles.letter, { fontSize: tileSize * LETTER_SHARE }]}
              >
                {pair}
              </Text>
            </Pressable>
          );
        }}
        initialLoadingComponent={<LetterGridSkeleton />}
        emptyTitle="当前版本还没有可学习的字母。"
        errorTitle="字母加载失败"
        errorBody="请检查网络后重试。"
        noMoreText=""
      />
    </>
  );
}

function LetterGridSkeleton() {
  const tileSize = useTileSize();
  return (
    <View
      accessible
      role="progressbar"
      aria-label="正在加载字母列表"
      style={[styles.skeleton, { width: getRowWidth(tileSize) }]}
    >
      {Array.from({ length: 7 * COLUMNS }, (_, place) => (
        <SkeletonBlock key={place} width={tileSize} height={tileSize} rounded={12} />
      ))}
    </View>
  );
}

/** Five tiles fill a phone's width; in wider windows they stay together. */
function useTileSize(): number {
  const { width } = useWindowDimensions();
  const room = width - 2 * spacing.page - (COLUMNS - 1) * spacing.group;
  return Math.max(controlSizes.primary, Math.min(MAX_TILE_SIZE, Math.floor(room / COLUMNS)));
}

const getRowWidth = (tileSize: number) => COLUMNS * tileSize + (COLUMNS - 1) * spacing.group;

const styles = StyleSheet.create({
  // Where the list will begin.
  waiting: { paddingTop: spacing.page },
  row: { gap: spacing.group, marginBottom: spacing.group, alignSelf: 'center' },
  tile: { ...cardFrame, alignItems: 'center', justifyContent: 'center' },
  pressed: pressedLooks.shrunk,
  letter: { fontWeight: '700', color: colors.greenHouse },
  skeleton: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.group, alignSelf: 'center' },
});
