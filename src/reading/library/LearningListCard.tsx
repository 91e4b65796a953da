/*
 * Draws one row of a learning list, whatever the kind of item. The library supplies the look and
 * turns the item into plain content, so the card knows nothing about articles, news or episodes.
 * The content then decides which parts appear: a missing summary, meta line, position or tag list
 * leaves no empty row behind. A press hands the item back, and the caller decides where it leads.
 */
import Bookmark from 'lucide-react-native/icons/bookmark';
import Check from 'lucide-react-native/icons/check';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { isMemberOf, READING_ARTICLE_DIFFICULTY_TAGS } from '@/contracts';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import type { LearningCardLook, LearningLibrary } from './learningLibrary';

type LearningListCardProps<Item extends { id: string }> = {
  /**
   * Only these two members are needed, so a caller can pass a whole library or just this part of
   * one.
   */
  library: Pick<LearningLibrary<Item>, 'cardLook' | 'describe'>;
  item: Item;
  /** When it was saved or opened. */
  label?: string;
  /**
   * Not drawn directly: it goes to describe, whose isRead then decides whether the title is
   * dimmed.
   */
  isOpened: boolean;
  /**
   * Enough to show the meta row even when the item has no meta text.
   */
  isSaved: boolean;
  /**
   * Gets the whole item and not just its id, so a list can record it as well as open it.
   */
  onPress: (item: Item) => void;
};

/**
 * Further tags are dropped without a hint: of six, the first four are shown.
 */
const MAX_TAGS = 4;
const LEVELS = READING_ARTICLE_DIFFICULTY_TAGS;

/** An article, a news item or an episode in any list. */
export function LearningListCard<Item extends { id: string }>({
  library: { cardLook: look, describe },
  item,
  label,
  isOpened,
  isSaved,
  onPress,
}: LearningListCardProps<Item>) {
  // Called at each render, so it should stay cheap and free of side effects. A label that is left
  // out reaches it as undefined.
  const content = describe(item, { isOpened, label });
  const { title, isRead, summary, summaryLines, meta, tags = [], position } = content;
  // Texts that may be '' are tested with a ternary that ends in null, because React Native refuses
  // a bare string, even an empty one, inside a View. The meta row can use && since its test ends
  // in the boolean isSaved: '' || false is false. Tags serve as React keys, so an item should not
  // repeat one among those shown.
  return (
    <Pressable
      role="button"
      onPress={() => onPress(item)}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <View style={styles.frame}>
        <Icon glyph={look.glyph} size={21} color={colors.greenQuiet} />
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={[styles.title, isRead && styles.readTitle]}>
          {title}
        </Text>
        {summary ? (
          <Text numberOfLines={summaryLines} style={styles.summary}>
            {summary}
          </Text>
        ) : null}
        {(meta || isSaved) && (
          <View style={styles.metaRow}>
            {look.metaGlyph && <Icon glyph={look.metaGlyph} size={13} color={colors.espressoSoft} />}
            {meta ? (
              <Text numberOfLines={1} style={styles.meta}>
                {meta}
              </Text>
            ) : null}
            {isSaved && <Pill mark={look.savedMark} label="已收藏" />}
          </View>
        )}
        {position ? (
          <View style={styles.metaRow}>
            <Pill mark="check" label={position} />
          </View>
        ) : null}
        {tags.length > 0 && (
          <View style={styles.tags}>
            {tags.slice(0, MAX_TAGS).map((tag) => (
              <Text key={tag} style={[styles.tag, isMemberOf(LEVELS, tag) && styles.level]}>
                {tag}
              </Text>
            ))}
          </View>
        )}
      </View>
      <Icon glyph={ChevronRight} size={18} color={colors.espressoSoft} />
    </Pressable>
  );
}

/**
 * 'check' gives a green tick and any other mark a filled gold bookmark. The position row passes
 * 'check' itself, so its look does not depend on the library.
 */
function Pill({ mark, label }: { mark: LearningCardLook['savedMark']; label: string }) {
  return (
    <View style={styles.pill}>
      {mark === 'check' ? (
        <Icon glyph={Check} size={12} color={colors.greenQuiet} />
      ) : (
        <Icon glyph={Bookmark} size={12} color={colors.gold} fill={colors.gold} />
      )}
      <Text style={styles.pillLabel}>{label}</Text>
    </View>
  );
}

/**
 * Later styles win where two are combined, so readTitle changes only the color of title, and level
 * replaces the colors of tag but keeps its shape. In card, cardFrame is spread last and overrides
 * any key it shares with those above. minWidth: 0 lets the text column shrink beside the icons, so
 * that long titles wrap or are cut.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    marginHorizontal: spacing.page,
    marginBottom: spacing.card,
    padding: spacing.card,
    ...cardFrame,
  },
  pressed: pressedLooks.tintedCard,
  frame: {
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'flex-start',
    width: 46,
    height: 46,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  texts: { flex: 1, gap: spacing.inline, minWidth: 0 },
  title: { ...typography.cardTitle, fontWeight: '600', color: colors.greenHouse },
  readTitle: { color: colors.espressoSoft },
  summary: { ...typography.label, color: colors.espressoSoft },
  metaRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6, rowGap: 2 },
  meta: { ...typography.meta, flexShrink: 1, color: colors.espressoSoft },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingHorizontal: 6,
    paddingVertical: 1,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  pillLabel: { ...typography.meta, fontWeight: '600', color: colors.greenQuiet },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, marginTop: spacing.inline },
  tag: {
    ...typography.micro,
    paddingHorizontal: spacing.group,
    paddingVertical: 2,
    borderRadius: radii.full,
    backgroundColor: colors.ceramic,
    color: colors.greenUplift,
  },
  /** Stands out, as the first thing that a learner looks for. */
  level: { backgroundColor: colors.greenSoft, color: colors.greenDeep, fontWeight: '700' },
});
