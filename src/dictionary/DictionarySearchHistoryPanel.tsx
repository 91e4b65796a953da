/*
 * Lists earlier searches under the search field, either as a popover at the field or as a sheet
 * over the rest of the window. Both draw the same rows and hang from an absolutely placed anchor.
 * The popover takes its width from that anchor, whereas the screen form must first measure where
 * the anchor stands in the window and then undo that offset. Presses and focus changes of the rows
 * go straight to the caller.
 */
import History from 'lucide-react-native/icons/history';
import { useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { DictionarySearchHistoryItem } from '@/storage/dictionarySearchHistory';
import { colors, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

type RowEvents = {
  onPress: (item: DictionarySearchHistoryItem) => void;
  /** A keyboard, or a mouse press, moves the focus from the field into the panel. */
  onFocus: () => void;
  /**
   * Moving between two rows blurs one and focuses the other, so a blur alone does not mean that
   * the focus has left the panel.
   */
  onBlur: () => void;
};

type DictionarySearchHistoryPanelProps = RowEvents & {
  items: DictionarySearchHistoryItem[];
  presentation: 'popover' | 'screen';
  /** How far the popover goes beyond the field's left edge. */
  reachToLeft: number;
};

/** What was looked up before, hanging under the search field. */
export function DictionarySearchHistoryPanel({
  items,
  presentation,
  reachToLeft,
  ...events
}: DictionarySearchHistoryPanelProps) {
  // The hooks stand above the branch for the popover, since they must run in the same order in
  // either presentation.
  const window = useWindowDimensions();
  const anchor = useRef<View>(null);
  // Undefined until the anchor has been measured; the screen form draws no list before that, as it
  // would stand in the wrong place.
  const [place, setPlace] = useState<{ x: number; y: number }>();

  const rows = items.map((item, index) => (
    <HistoryRow key={item.dedupeKey} item={item} isFirst={index === 0} {...events} />
  ));
  // Only the left edge moves, because `right: 0` of the anchor stays: with a reach of 40 the
  // popover is 40 wider than the box it hangs from.
  if (presentation === 'popover') {
    return (
      <View style={[styles.anchor, { left: -reachToLeft }]}>
        <ScrollView keyboardShouldPersistTaps="handled" style={styles.popover}>
          {rows}
        </ScrollView>
      </View>
    );
  }

  // With the anchor at x 60, y 100 in a window of 390 by 800, the list gets left -60, width 390
  // and height 700: from edge to edge, and down to the bottom. An anchor below the window would
  // give a negative height, hence the floor of 0.
  const measure = () => anchor.current?.measureInWindow((x, y) => setPlace({ x, y }));
  return (
    <View ref={anchor} onLayout={measure} style={styles.anchor}>
      {place && (
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.screenContent}
          style={[
            styles.screen,
            { left: -place.x, width: window.width, height: Math.max(0, window.height - place.y) },
          ]}
        >
          {rows}
        </ScrollView>
      )}
    </View>
  );
}

function HistoryRow({
  item,
  isFirst,
  onPress,
  onFocus,
  onBlur,
}: RowEvents & { item: DictionarySearchHistoryItem; isFirst: boolean }) {
  // The dividing line belongs to the texts and not to the row, so it starts beside the icon. The
  // comparisons with '' yield a boolean; a bare empty string before `&&` would itself be rendered
  // outside a `Text`, which React Native does not allow.
  return (
    <Pressable
      role="button"
      onPress={() => onPress(item)}
      onFocus={onFocus}
      onBlur={onBlur}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <Icon glyph={History} size={18} color={colors.espressoSoft} />
      <View style={[styles.texts, !isFirst && styles.divided]}>
        <View style={styles.titleLine}>
          <Text numberOfLines={1} style={styles.lemma}>
            {item.lemma}
          </Text>
          {item.partOfSpeechLabel !== '' && <Text style={styles.label}>{item.partOfSpeechLabel}</Text>}
        </View>
        {item.subtitle !== '' && (
          <Text numberOfLines={1} style={styles.subtitle}>
            {item.subtitle}
          </Text>
        )}
      </View>
    </Pressable>
  );
}

/**
 * `top: '100%'` puts the anchor at the lower edge of its parent, so the parent has to be the box
 * around the field.
 */
const styles = StyleSheet.create({
  anchor: { position: 'absolute', top: '100%', left: 0, right: 0, marginTop: 8 },
  popover: {
    maxHeight: 280,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.sheet,
    backgroundColor: colors.foam,
    ...shadows.control,
  },
  screen: { position: 'absolute', top: 0, backgroundColor: colors.cream },
  // The keyboard covers the end of the list.
  screenContent: { paddingBottom: 320 },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.card, paddingLeft: spacing.section },
  pressed: { backgroundColor: colors.greenMist },
  texts: { flex: 1, gap: 2, paddingVertical: spacing.card, paddingRight: spacing.section },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.clayLine },
  titleLine: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.group },
  lemma: { ...typography.topBar, flexShrink: 1, fontWeight: '600', color: colors.greenDeep },
  label: { ...typography.meta, color: colors.espressoSoft },
  subtitle: { ...typography.label, color: colors.espressoSoft },
});
