import History from 'lucide-react-native/icons/history';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { DictionarySearchHistoryItem } from '@/storage/dictionarySearchHistory';
import { useKeyboardHeight } from '@/platform/keyboard';
import { colors, radii, shadows, spacing } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { wideColumn } from '@/ui/pageStyles';
import { DictionaryEntryRow } from './DictionaryEntryRow';
import { SearchPageCover } from './SearchHistoryPlace';

type DictionarySearchHistoryPanelProps = {
  items: DictionarySearchHistoryItem[];
  /** As wide as the field, or over everything below it. */
  presentation: 'popover' | 'screen';
  /** How far the popover goes beyond the field's left edge. */
  reachToLeft: number;
  onPress: (item: DictionarySearchHistoryItem) => void;
  /** A keyboard, or a mouse press, moves the focus from the field into the panel. */
  onFocus: () => void;
  onBlur: () => void;
};

/** What was looked up before, hanging under the search field. */
export function DictionarySearchHistoryPanel({
  items,
  presentation,
  reachToLeft,
  onPress,
  onFocus,
  onBlur,
}: DictionarySearchHistoryPanelProps) {
  const keyboardHeight = useKeyboardHeight();
  const rows = items.map((item, index) => (
    <DictionaryEntryRow
      key={item.dedupeKey}
      title={item.lemma}
      label={item.partOfSpeechLabel}
      subtitle={item.subtitle}
      leading={<Icon glyph={History} size={18} color={colors.espressoSoft} />}
      isFirst={index === 0}
      onPress={() => onPress(item)}
      onFocus={onFocus}
      onBlur={onBlur}
    />
  ));
  if (presentation === 'popover') {
    return (
      <View style={[styles.anchor, { left: -reachToLeft }]}>
        <ScrollView keyboardShouldPersistTaps="handled" style={styles.popover}>
          {rows}
        </ScrollView>
      </View>
    );
  }
  return (
    <SearchPageCover>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        // The keyboard, which is up while this is shown, covers the end of the list.
        contentContainerStyle={[styles.screenContent, { paddingBottom: keyboardHeight + spacing.page }]}
        style={styles.screen}
      >
        <View style={styles.card}>{rows}</View>
      </ScrollView>
    </SearchPageCover>
  );
}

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
  screen: { ...StyleSheet.absoluteFill, backgroundColor: colors.cream },
  card: {
    overflow: 'hidden',
    marginHorizontal: spacing.page,
    borderRadius: radii.sheet,
    backgroundColor: colors.foam,
  },
  screenContent: wideColumn,
});
