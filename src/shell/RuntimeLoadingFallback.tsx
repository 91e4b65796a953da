import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { colors } from '@/ui/designTokens';

export function RuntimeLoadingFallback() {
  return (
    <View style={styles.page}>
      <ActivityIndicator color={colors.greenQuiet} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.cream },
});
