import { StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '../designTokens';
import { ProgressBar } from '../ProgressBar';

type BookProgressProps = {
  title: string;
  percent: number;
  /** Stand below the bar, from its beginning to its end. */
  facts: string[];
};

/** How far the learner is, on the page of a book. */
export function BookProgress({ title, percent, facts }: BookProgressProps) {
  return (
    <View style={styles.progress}>
      <View style={styles.line}>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.percent}>{percent}%</Text>
      </View>
      <ProgressBar percent={percent} height={8} />
      <View style={styles.line}>
        {facts.map((fact) => (
          <Text key={fact} style={styles.fact}>
            {fact}
          </Text>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  progress: { gap: spacing.group },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { ...typography.body, color: colors.greenHouse, fontWeight: '700' },
  percent: {
    ...typography.body,
    color: colors.greenQuiet,
    fontVariant: ['tabular-nums'],
    fontWeight: '700',
  },
  fact: { ...typography.meta, color: colors.espressoSoft, fontVariant: ['tabular-nums'] },
});
