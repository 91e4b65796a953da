import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PlatformStatusBar } from '@/platform/statusBar';
import { CatalogFilterPanel, type CatalogFilterPanelProps } from './CatalogFilterPanel';
import { colors, spacing } from '../designTokens';
import { SearchHeaderBackButton } from '../SearchHeaderBackButton';
import { topBarTitle } from '../TopBar';

type CatalogHeaderProps = Omit<
  CatalogFilterPanelProps,
  'collapsedTitle' | 'titleStyle' | 'collapseToSearchButton' | 'leftAccessory'
> & {
  title: string;
  /** A tab has no way back. */
  isTab?: boolean;
};

/** Stands at the top of a catalogue in place of a `TopBar`: the way back, the title, and a search in its place. */
export function CatalogHeader({ title, isTab = false, ...panel }: CatalogHeaderProps) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.header, { paddingTop: top }]}>
      <PlatformStatusBar style="dark" />
      <CatalogFilterPanel
        {...panel}
        collapseToSearchButton
        collapsedTitle={title}
        titleStyle={!isTab && topBarTitle}
        leftAccessory={
          !isTab && (
            <View style={styles.back}>
              <SearchHeaderBackButton />
            </View>
          )
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  header: { zIndex: 1, backgroundColor: colors.foam },
  // With it, back button and title stand where a `TopBar` has them.
  back: { marginLeft: -spacing.group, marginRight: -6 },
});
