import { StyleSheet, Text, View } from 'react-native';
import { colors, spacing, typography } from '@/ui/designTokens';

export function FatalErrorFallback() {
  return (
    <View role="alert" style={styles.page}>
      <Text style={styles.title}>应用暂时无法继续运行</Text>
      <Text style={styles.text}>请重新启动 App 后再试。</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    gap: 8,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.page,
    backgroundColor: colors.cream,
  },
  title: { ...typography.sectionTitle, fontWeight: 'bold', color: colors.espresso },
  text: { ...typography.body, color: colors.espressoSoft },
});
