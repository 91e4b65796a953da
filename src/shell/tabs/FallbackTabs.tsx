import { appTabs } from '@/contracts';
import { AppTabs } from '@/platform/router';
import { colors } from '@/ui/designTokens';
import { FallbackTabBar } from './FallbackTabBar';

export function FallbackTabs() {
  return (
    <AppTabs
      backBehavior="history"
      screenOptions={{ headerShown: false, sceneStyle: { backgroundColor: colors.cream } }}
      tabBar={(props) => <FallbackTabBar {...props} />}
    >
      {appTabs.map(({ name, title }) => (
        <AppTabs.Screen key={name} name={name} options={{ title }} />
      ))}
    </AppTabs>
  );
}
