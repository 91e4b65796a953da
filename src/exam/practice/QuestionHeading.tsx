import { StyleSheet } from 'react-native';

import { colors, radii, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';

export function QuestionHeading({ number }: { number: string }) {
  return <Heading style={styles.heading}>{`题目 ${number}`}</Heading>;
}

const styles = StyleSheet.create({
  heading: {
    ...typography.label,
    alignSelf: 'flex-start',
    overflow: 'hidden',
    paddingHorizontal: 10,
    paddingVertical: 3,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
    color: colors.greenQuiet,
    fontVariant: ['tabular-nums'],
    fontWeight: '700',
  },
});
