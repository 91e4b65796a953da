import { StyleSheet, Text, View } from 'react-native';
import { hideSpeechProviderDetails } from '@/audio/hideSpeechProviderDetails';
import { AppButton } from '@/ui/AppButton';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Notice } from '@/ui/status/Notice';
import { cardFrame } from '@/ui/pageStyles';
import type { FollowReadingAssessment } from './followReadingRecords';
import type { FollowReadingState } from './followReadingState';

type FollowReadingOutcomeProps = { state: FollowReadingState; onRefresh: () => void };

/** What came of the last attempt: the score, a failure, or a server that still works on it. */
export function FollowReadingOutcome({ state, onRefresh }: FollowReadingOutcomeProps) {
  const { status, assessment, errorText } = state;
  if (status === 'complete' && assessment) return <ScoreCard assessment={assessment} />;
  if (status === 'failed') {
    return (
      <Notice
        text={errorText ?? hideSpeechProviderDetails(assessment?.errorMessage, '跟读评估失败，请重试。')}
      />
    );
  }
  if (status !== 'delayed') return null;
  return (
    <Notice tone="info" text="评估时间较长，任务仍在后台处理中。">
      <AppButton label="刷新结果" size="compact" onPress={onRefresh} />
    </Notice>
  );
}

function ScoreCard({ assessment }: { assessment: FollowReadingAssessment }) {
  const { pronScore, accuracyScore, completenessScore, fluencyScore, feedback } = assessment;
  const parts = [
    `准确度 ${formatScore(accuracyScore)}`,
    `完整度 ${formatScore(completenessScore)}`,
    `流利度 ${formatScore(fluencyScore)}`,
  ];
  return (
    <View role="status" style={[styles.card, styles.score]}>
      <View style={styles.overall}>
        <Text style={styles.overallText}>{formatScore(pronScore)}</Text>
      </View>
      <View style={styles.details}>
        <Text style={styles.title}>{feedback || '跟读评估完成'}</Text>
        <Text style={styles.text}>{parts.join(' · ')}</Text>
      </View>
    </View>
  );
}

function formatScore(score: unknown): string {
  return typeof score === 'number' && Number.isFinite(score) ? String(Math.round(score)) : '--';
}

const styles = StyleSheet.create({
  card: {
    ...cardFrame,
    gap: spacing.card,
    padding: spacing.page,
  },
  text: { ...typography.body, color: colors.espressoSoft },
  score: { flexDirection: 'row', alignItems: 'center' },
  overall: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 76,
    height: 76,
    borderRadius: radii.full,
    backgroundColor: colors.greenQuiet,
  },
  overallText: { fontSize: 32, lineHeight: 40, fontWeight: '800', color: colors.foam },
  details: { flex: 1, gap: spacing.inline },
  title: { ...typography.cardTitle, fontWeight: '700', color: colors.greenHouse },
});
