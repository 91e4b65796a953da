import Hourglass from 'lucide-react-native/icons/hourglass';
import { StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import { CopyButton } from './CopyButton';

type Result = { translatedText: string } | undefined;

type ResultCardProps = {
  result: Result;
  /** Why nothing can be translated yet. */
  wait: string | undefined;
};

export function ResultCard({ result, wait }: ResultCardProps) {
  return (
    <View aria-live="polite" style={styles.card}>
      <ResultContent result={result} wait={wait} />
      <View style={styles.footer}>
        <CopyButton accessibilityLabel="复制译文" value={result?.translatedText ?? ''} />
      </View>
    </View>
  );
}

function ResultContent({ result, wait }: ResultCardProps) {
  if (!result) {
    return (
      <View style={styles.empty}>
        <Icon glyph={Hourglass} size={28} color={colors.greenQuiet} />
        <Text style={styles.emptyTitle}>译文将出现在这里</Text>
        <Text style={styles.emptyHint}>{wait ?? '输入原文后点击底部「翻译」'}</Text>
      </View>
    );
  }
  return (
    <View style={styles.result}>
      <Heading style={styles.heading}>译文</Heading>
      <StaticSelectableText text={result.translatedText} style={styles.text} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...cardFrame, flexGrow: 1, minHeight: 156, padding: spacing.card },
  empty: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.inline,
    paddingTop: spacing.section,
  },
  emptyTitle: {
    ...typography.cardTitle,
    marginTop: spacing.group,
    color: colors.greenHouse,
    fontWeight: '700',
  },
  emptyHint: { ...typography.label, color: colors.espressoSoft, textAlign: 'center' },
  result: { flexGrow: 1, gap: spacing.group, paddingHorizontal: spacing.inline },
  heading: { ...typography.label, color: colors.greenQuiet, fontWeight: '700' },
  text: { fontSize: 18, lineHeight: 28, color: colors.espresso },
  footer: { flexDirection: 'row', justifyContent: 'flex-end' },
});
