import { useSegments } from 'expo-router';
import { StyleSheet } from 'react-native';
import { AppButton } from '@/ui/AppButton';
import { spacing } from '@/ui/designTokens';
import { useGoBack } from '@/ui/useGoBack';

/** The way out of a page that has nothing else to offer. */
export function BackButton() {
  const goBack = useGoBack();
  // On a tab, the tab bar is the way on.
  if (useSegments()[0] === '(tabs)') return null;
  return <AppButton label="返回" tone="outline" onPress={goBack} style={styles.button} />;
}

const styles = StyleSheet.create({ button: { minWidth: 144, marginTop: spacing.page } });
