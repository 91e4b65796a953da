import { type ComponentProps, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppFocusEffect } from '@/platform/router';
import { spacing } from '@/ui/designTokens';
import { pageStyles, wideColumn } from '@/ui/pageStyles';
import { SearchHeaderBackButton } from '@/ui/SearchHeaderBackButton';
import { DictionarySearchInput } from './DictionarySearchInput';
import { SearchHistoryPlace } from './SearchHistoryPlace';

type DictionarySearchPageProps = { field: ComponentProps<typeof DictionarySearchInput>; children: ReactNode };

/** The way back and the search field, above what the dictionary found. */
export function DictionarySearchPage({ field, children }: DictionarySearchPageProps) {
  const { top } = useSafeAreaInsets();
  const autoFocus = useFieldFocus(field.value.trim() === '');
  return (
    <View style={pageStyles.page}>
      <View style={styles.column}>
        <SearchHistoryPlace
          header={
            <View style={[styles.header, { paddingTop: top + spacing.group }]}>
              <SearchHeaderBackButton />
              <DictionarySearchInput
                variant="hero"
                autoFocus={autoFocus}
                searchIconPosition="trailing"
                {...field}
              />
            </View>
          }
        >
          {children}
        </SearchHistoryPlace>
      </View>
    </View>
  );
}

/** On arrival, and for whoever comes back to a blank field: the search history shows only while it is in use. */
function useFieldFocus(isBlank: boolean): boolean {
  const [isWanted, setIsWanted] = useState(true);
  useAppFocusEffect(() => {
    if (isBlank) setIsWanted(true);
    return () => setIsWanted(false);
  });
  return isWanted;
}

const styles = StyleSheet.create({
  // Readable on a wide screen, too.
  column: { flex: 1, ...wideColumn },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.inline,
    paddingBottom: spacing.group,
    paddingLeft: spacing.group,
    paddingRight: spacing.page,
  },
});
