/*
 * Shows how many generations are used today and how long the text is against the limit of one
 * request. It calculates neither: the quota comes with the settings, and the character count
 * arrives with its verdict isOver. That one flag colours the row and the count and brings up the
 * warning.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { colors, radii, spacing, typography } from '@/ui/designTokens';
import type { AiDubbingConfig } from './aiDubbingRecords';
import { type CharacterCount, formatCharacters } from './CharacterCounter';

type QuotaSummaryProps = {
  /**
   * Undefined until the settings are read. The row then shows 今日 0/-; with 3 used of 20 it shows
   * 今日 3/20.
   */
  quota: AiDubbingConfig['quota'] | undefined;
  /**
   * Adds a spinner beside the numbers, which stay visible meanwhile.
   */
  isLoading: boolean;
  characters: CharacterCount;
};

/** What is left for today, and whether the text fits into one request. */
export function QuotaSummary({ quota, isLoading, characters }: QuotaSummaryProps) {
  const { isOver, limit } = characters;
  return (
    <>
      <View style={[styles.row, isOver && styles.overRow]}>
        <Text style={styles.text}>
          {`今日 ${quota?.usedGenerationCount ?? 0}/${quota?.dailyGenerationLimit ?? '-'}`}
        </Text>
        {isLoading && (
          <ActivityIndicator size="small" color={colors.greenQuiet} aria-label="正在读取配音设置" />
        )}
        <Text style={[styles.text, isOver && styles.over]}>{`字符 ${formatCharacters(characters)}`}</Text>
      </View>
      {isOver && (
        <Text aria-live="polite" style={styles.warning}>
          {`超过单次 ${limit} 字限制`}
        </Text>
      )}
    </>
  );
}

/**
 * The border is there from the start in the background's colour, so that overRow only recolours it
 * and the row doesn't change its size.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: spacing.card,
    paddingHorizontal: spacing.page,
    paddingVertical: spacing.group,
    backgroundColor: colors.goldLightest,
    borderColor: colors.goldLightest,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  overRow: { backgroundColor: colors.dangerMist, borderColor: colors.danger },
  text: {
    ...typography.label,
    color: colors.espressoSoft,
    fontVariant: ['tabular-nums'],
    fontWeight: '600',
  },
  over: { color: colors.danger },
  warning: {
    ...typography.label,
    paddingHorizontal: spacing.inline,
    color: colors.danger,
    fontWeight: '600',
  },
});
