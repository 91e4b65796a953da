import { useSegments } from 'expo-router';
import { StyleSheet } from 'react-native';
import { useAppRouter } from '@/platform/router';
import { AppButton } from '@/ui/AppButton';
import { spacing } from '@/ui/designTokens';

/** The way out of a page that has nothing else to offer. */
export function BackButton() {
  const router = useAppRouter();
  // On a tab, the tab bar is the way on.
  if (useSegments()[0] === '(tabs)') return null;
  return (
    <AppButton
      label="返回"
      tone="outline"
      onPress={() => (router.canGoBack() ? router.back() : router.replace('/'))}
      style={styles.button}
    />
  );
}

const styles = StyleSheet.create({ button: { minWidth: 144, marginTop: spacing.page } });
