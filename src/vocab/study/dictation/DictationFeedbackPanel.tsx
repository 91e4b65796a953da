/*
 * Shows the right spelling after a wrong answer, together with what was typed beyond it. The
 * comparison supplies both the letters and their marks, while the word only decides how
 * AnswerSlots breaks them into rows.
 */
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { StyleSheet, Text, View } from 'react-native';

import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import type { VocabStudyItem } from '../../vocabRecords';
import { AnswerSlots } from './AnswerSlots';
import type { DictationAnswerComparison } from './dictationRules';

type DictationFeedbackPanelProps = {
  word: VocabStudyItem;
  /**
   * Its segments must follow the slots of the word one for one, since both are read by the same
   * index.
   */
  comparison: DictationAnswerComparison;
  /** The word is in the vocabulary book now. */
  isKept: boolean;
};

/** The right spelling, with the letters marked that were elsewhere. */
export function DictationFeedbackPanel({ word, comparison, isKept }: DictationFeedbackPanelProps) {
  const { segments, extraInput } = comparison;
  // These are the expected letters, not the typed ones: if the second of three segments is wrong,
  // its right letter stands there in the colour of a mistake.
  const letters = segments.map(({ expected }) => expected);
  // The label reads out the whole spelling, as the slots themselves are hidden from screen
  // readers. A slot without a segment is drawn as incorrect.
  return (
    <View style={styles.panel}>
      <View aria-live="polite" style={styles.head}>
        <Icon glyph={TriangleAlert} size={18} color={colors.danger} />
        <Text style={styles.title}>{isKept ? '拼写有误，已加入生词本' : '拼写有误'}</Text>
      </View>
      <View style={styles.divider} />
      <View accessible role="img" aria-label={`正确拼写：${letters.join('')}`}>
        <AnswerSlots
          word={word}
          letters={letters}
          getLook={(index) => (segments[index]?.status === 'correct' ? 'correct' : 'incorrect')}
        />
      </View>
      {extraInput.length > 0 && <Text style={styles.extra}>{`多输入：${extraInput.join('')}`}</Text>}
    </View>
  );
}

/**
 * The title takes the width left by the icon, so its longer wording wraps instead of running out
 * of the panel.
 */
const styles = StyleSheet.create({
  panel: {
    gap: spacing.card,
    padding: spacing.card,
    backgroundColor: colors.dangerWash,
    borderColor: colors.dangerLine,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  title: { ...typography.cardTitle, flex: 1, color: colors.danger, fontWeight: '700' },
  divider: { height: 1, backgroundColor: colors.dangerLine },
  extra: { ...typography.label, color: colors.danger },
});
