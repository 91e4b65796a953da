import { AppTabs } from '@/platform/router';
import { appTabs } from './appTabs';
import { FallbackTabBar } from './FallbackTabBar';

export function FallbackTabs() {
  return (
    <AppTabs
      backBehavior="history"
      screenOptions={{ headerShown: false }}
      tabBar={(props) => <FallbackTabBar {...props} />}
    >
      {appTabs.map(({ name, title }) => (
        <AppTabs.Screen key={name} name={name} options={{ title }} />
      ))}
    </AppTabs>
  );
}
