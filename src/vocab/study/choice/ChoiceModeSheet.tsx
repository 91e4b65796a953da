/*
 * Offers the study directions in a bottom sheet and reports the chosen one. The rows come from
 * `CHOICE_STUDY_MODES`, their names from `CHOICE_STUDY_MODE_META` and their explanations from
 * `HINTS`, tied together by the mode. Nothing is stored here: the parent passes the current mode
 * and the visibility, and gets the choice through `onSelect`.
 */
import Check from 'lucide-react-native/icons/check';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { describeSelection } from '@/ui/describeSelection';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { CHOICE_STUDY_MODE_META, CHOICE_STUDY_MODES, type ChoiceStudyMode } from './choiceRules';

type ChoiceModeSheetProps = {
  visible: boolean;
  currentMode: ChoiceStudyMode;
  /**
   * Called for the current mode as well, and without `onClose`, so whoever handles it has to close
   * the sheet.
   */
  onSelect: (mode: ChoiceStudyMode) => void;
  onClose: () => void;
};

/**
 * Being a Record over the mode type, it fails to compile when a mode is added without a hint.
 */
const HINTS: Record<ChoiceStudyMode, string> = {
  'russian-to-chinese': '题干显示俄文，选项显示中文释义',
  'chinese-to-russian': '题干显示中文释义，选项显示俄文',
};

export function ChoiceModeSheet({ visible, currentMode, onSelect, onClose }: ChoiceModeSheetProps) {
  return (
    <AppBottomSheet
      label="切换模式"
      visible={visible}
      onClose={onClose}
      scroll={false}
      backgroundColor={colors.cream}
    >
      <Heading style={styles.title}>切换模式</Heading>
      <View style={styles.rows}>
        {CHOICE_STUDY_MODES.map((mode) => {
          // Decides the border, the label's colour, the check mark and what `describeSelection` is
          // told, so the current mode doesn't rest on colour alone.
          const isCurrent = mode === currentMode;
          return (
            <Pressable
              key={mode}
              role="button"
              {...describeSelection(isCurrent)}
              onPress={() => onSelect(mode)}
              style={({ pressed }) => [styles.row, isCurrent && styles.current, pressed && styles.pressed]}
            >
              <View style={styles.texts}>
                <Text style={[styles.label, isCurrent && styles.currentLabel]}>
                  {CHOICE_STUDY_MODE_META[mode].label}
                </Text>
                <Text style={styles.hint}>{HINTS[mode]}</Text>
              </View>
              {isCurrent && (
                <View style={styles.check}>
                  <Icon glyph={Check} size={16} color={colors.foam} strokeWidth={3} />
                </View>
              )}
            </Pressable>
          );
        })}
      </View>
    </AppBottomSheet>
  );
}

/**
 * The border is 1.5 wide in both states and `current` changes only its colour, so a row doesn't
 * shift when it is chosen. `current` has to follow `row` in the style array to override it.
 */
const styles = StyleSheet.create({
  title: {
    ...typography.sectionTitle,
    paddingBottom: spacing.card,
    color: colors.greenHouse,
    fontWeight: '700',
  },
  rows: { gap: spacing.card },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    minHeight: 68,
    paddingHorizontal: spacing.page,
    paddingVertical: spacing.card,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
    borderWidth: 1.5,
  },
  current: { borderColor: colors.greenQuiet },
  pressed: pressedLooks.dimmed,
  texts: { flex: 1, gap: 2 },
  label: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '700' },
  currentLabel: { color: colors.greenQuiet },
  hint: { ...typography.label, color: colors.espressoSoft },
  check: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 26,
    height: 26,
    backgroundColor: colors.greenQuiet,
    borderRadius: radii.full,
  },
});
