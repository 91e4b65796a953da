import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors, spacing } from '@/ui/designTokens';
import { SearchHeaderBackButton } from '@/ui/SearchHeaderBackButton';
import { DictionarySearchInput } from './DictionarySearchInput';

/** The way back and the search field, above what the dictionary found. */
export function DictionarySearchHeader(field: ComponentProps<typeof DictionarySearchInput>) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.header, { paddingTop: top + spacing.group }]}>
      <SearchHeaderBackButton />
      <DictionarySearchInput variant="hero" autoFocus searchIconPosition="trailing" {...field} />
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    // The search history hangs from the field over what follows.
    zIndex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.inline,
    paddingBottom: spacing.group,
    paddingLeft: spacing.group,
    paddingRight: spacing.page,
    backgroundColor: colors.cream,
  },
});
