import { useIsFocused } from 'expo-router';
import { StatusBar } from 'expo-status-bar';

/**
 * `style` names the content: "dark" for light screens, "light" for dark ones. Of all screens that are mounted, only
 * the one in front has a say; one that says nothing has the application's dark content.
 */
export function PlatformStatusBar({ style }: { style: 'dark' | 'light' }) {
  return useIsFocused() && <StatusBar style={style} />;
}
