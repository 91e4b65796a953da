import { NativeTabs, type SFSymbolIcon } from 'expo-router/unstable-native-tabs';
import { appTabs, type AppTabDefinition } from '@/contracts';
import { colors } from '@/ui/designTokens';

const symbols: Record<AppTabDefinition['icon'], SFSymbolIcon['sf']> = {
  home: { default: 'house', selected: 'house.fill' },
  bookMarked: { default: 'books.vertical', selected: 'books.vertical.fill' },
  pencilLine: 'square.and.pencil',
  bookOpenText: { default: 'book.pages', selected: 'book.pages.fill' },
  circleUserRound: { default: 'person.crop.circle', selected: 'person.crop.circle.fill' },
};

/** The system's tab bar on iOS 26 and later. */
export function LiquidGlassTabs() {
  return (
    <NativeTabs
      backBehavior="history"
      labelVisibilityMode="labeled"
      minimizeBehavior="never"
      disableTransparentOnScrollEdge
      tintColor={colors.greenDeep}
      iconColor={{ selected: colors.greenDeep }}
      indicatorColor={colors.greenSoft}
      labelStyle={{
        default: { fontSize: 12, fontWeight: '500' },
        selected: { fontSize: 12, fontWeight: '600', color: colors.greenDeep },
      }}
    >
      {appTabs.map(({ name, title, icon }) => (
        // The pages keep their own distance from the status bar and the tab bar.
        <NativeTabs.Trigger key={name} name={name} disableAutomaticContentInsets>
          <NativeTabs.Trigger.Icon sf={symbols[icon]} />
          <NativeTabs.Trigger.Label>{title}</NativeTabs.Trigger.Label>
        </NativeTabs.Trigger>
      ))}
    </NativeTabs>
  );
}
