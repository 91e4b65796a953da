import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PlatformStatusBar } from '@/platform/statusBar';
import { CatalogFilterPanel, type CatalogFilterPanelProps } from './CatalogFilterPanel';
import { colors } from '../designTokens';
import { SearchHeaderBackButton } from '../SearchHeaderBackButton';

type CatalogHeaderProps = Omit<
  CatalogFilterPanelProps,
  'collapsedTitle' | 'collapseToSearchButton' | 'leftAccessory'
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
        leftAccessory={isTab ? undefined : <SearchHeaderBackButton />}
      />
    </View>
  );
}

const styles = StyleSheet.create({ header: { zIndex: 1, backgroundColor: colors.foam } });
