import { Platform } from 'react-native';
import { FallbackTabs } from './FallbackTabs';
import { LiquidGlassTabs } from './LiquidGlassTabs.ios';
import { supportsLiquidGlassTabBar } from './supportsLiquidGlassTabBar';

export function TabsLayout() {
  return supportsLiquidGlassTabBar(Platform.OS, Platform.Version) ? <LiquidGlassTabs /> : <FallbackTabs />;
}
