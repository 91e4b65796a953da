import type { LucideIcon } from 'lucide-react-native';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleDashed from 'lucide-react-native/icons/circle-dashed';
import CircleX from 'lucide-react-native/icons/circle-x';
import Clock from 'lucide-react-native/icons/clock';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import type { AttemptOutcome } from './attemptOutcome';
import { exerciseStyles } from './exerciseStyles';

const LOOKS: Record<AttemptOutcome, { icon: LucideIcon; color: string }> = {
  pending: { icon: Clock, color: '#8a6a1f' },
  failed: { icon: CircleAlert, color: colors.danger },
  incorrect: { icon: CircleX, color: colors.danger },
  ungraded: { icon: CircleDashed, color: colors.espressoSoft },
  unanswered: { icon: CircleDashed, color: colors.espressoSoft },
  correct: { icon: CircleCheck, color: colors.greenQuiet },
};

type ResultCardProps = { outcome: AttemptOutcome; title: string; children?: ReactNode };

/** What came of an answer, or of all answers to an article. */
export function ResultCard({ outcome, title, children }: ResultCardProps) {
  const { icon, color } = LOOKS[outcome];
  return (
    <View style={exerciseStyles.card}>
      <View aria-live="polite" style={styles.head}>
        <Icon glyph={icon} size={20} color={color} />
        <Text style={[styles.title, { color }]}>{title}</Text>
      </View>
      {children}
    </View>
  );
}

type ResultBlockProps = { title: string; children: ReactNode };

/** Something to learn from: a solution, or model answers. */
export function ResultBlock({ title, children }: ResultBlockProps) {
  return (
    <View style={styles.block}>
      <Text style={exerciseStyles.label}>{title}</Text>
      {children}
    </View>
  );
}

export function ResultNote({ text }: { text: string }) {
  return <StaticSelectableText text={text} style={exerciseStyles.note} />;
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  title: { ...typography.cardTitle, flex: 1, fontWeight: '700' },
  block: {
    gap: spacing.group,
    paddingTop: spacing.card,
    borderTopColor: colors.clayLine,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
