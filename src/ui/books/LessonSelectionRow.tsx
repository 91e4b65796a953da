import ChevronRight from 'lucide-react-native/icons/chevron-right';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, controlSizes, radii, spacing } from '../designTokens';
import { Icon } from '../Icon';

export type LessonRowTrailingAction = {
  label: string;
  accessibilityLabel: string;
  disabled: boolean;
  onPress: () => void;
};

export type LessonSelectionRowProps = {
  /** The number in the badge, counted from 1. */
  index: number;
  title: string;
  progressLabel: string;
  progressPercent: number;
  completed?: boolean;
  /** The row that the learner entered last. */
  resume?: boolean;
  disabled?: boolean;
  /** Place in the list, counted from 0: the rows of one list form one card. */
  itemIndex: number;
  itemCount: number;
  accessibilityLabel: string;
  onPress: () => void;
  trailingAction?: LessonRowTrailingAction;
};

const LOOKS = {
  open: {
    row: colors.foam,
    badge: colors.greenMist,
    number: colors.greenHouse,
    title: colors.greenHouse,
    track: 'rgba(0,117,74,0.12)',
    bar: colors.greenQuiet,
    chevron: 'rgba(0,98,65,0.28)',
  },
  completed: {
    row: colors.ceramic,
    badge: colors.clayLine,
    number: colors.espresso,
    title: colors.espresso,
    track: 'rgba(0,0,0,0.12)',
    bar: colors.espressoSoft,
    chevron: colors.espressoSoft,
  },
};
const RESUME_LOOK = { ...LOOKS.open, row: colors.greenSoft, badge: colors.foam };

export function LessonSelectionRow({
  index,
  title,
  progressLabel,
  progressPercent,
  completed = false,
  resume = false,
  disabled = false,
  itemIndex,
  itemCount,
  accessibilityLabel,
  onPress,
  trailingAction,
}: LessonSelectionRowProps) {
  const isResumed = resume && !completed;
  const look = completed ? LOOKS.completed : isResumed ? RESUME_LOOK : LOOKS.open;
  const percent = completed ? 100 : Math.min(Math.max(progressPercent, 0), 100);

  return (
    <View
      style={[
        styles.row,
        { backgroundColor: look.row },
        itemIndex === 0 ? styles.firstRow : styles.laterRow,
        itemIndex === itemCount - 1 && styles.lastRow,
        disabled && styles.disabled,
      ]}
    >
      <Pressable
        role="button"
        aria-label={accessibilityLabel}
        disabled={disabled}
        onPress={onPress}
        style={({ pressed }) => [styles.lesson, pressed && styles.pressed]}
      >
        <View style={[styles.badge, { backgroundColor: look.badge }]}>
          <Text maxFontSizeMultiplier={1.4} style={[styles.number, { color: look.number }]}>
            {index}
          </Text>
        </View>
        <View style={styles.texts}>
          <View style={styles.titleLine}>
            <Text numberOfLines={2} style={[styles.title, { color: look.title }]}>
              {title}
            </Text>
            {isResumed && <Text style={styles.resumeMark}>学到这里</Text>}
          </View>
          <View style={styles.progressLine}>
            <Text numberOfLines={2} style={styles.progressLabel}>
              {progressLabel}
            </Text>
            <Text style={styles.percent}>{percent}%</Text>
          </View>
          <View style={[styles.track, { backgroundColor: look.track }]}>
            <View style={[styles.bar, { backgroundColor: look.bar, width: `${percent}%` }]} />
          </View>
        </View>
        <Icon glyph={ChevronRight} size={20} color={look.chevron} />
      </Pressable>
      {trailingAction && <TrailingAction {...trailingAction} />}
    </View>
  );
}

function TrailingAction({ label, accessibilityLabel, disabled, onPress }: LessonRowTrailingAction) {
  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.trailingAction, disabled && styles.disabled, pressed && styles.pressed]}
    >
      <Icon glyph={RotateCcw} size={15} color={colors.danger} />
      <Text style={styles.trailingLabel}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 68,
    paddingHorizontal: spacing.card,
    borderColor: colors.clayLine,
    borderLeftWidth: 1,
    borderRightWidth: 1,
  },
  firstRow: { borderTopLeftRadius: radii.card, borderTopRightRadius: radii.card, borderTopWidth: 1 },
  laterRow: { borderTopWidth: StyleSheet.hairlineWidth },
  lastRow: { borderBottomLeftRadius: radii.card, borderBottomRightRadius: radii.card, borderBottomWidth: 1 },
  disabled: { opacity: 0.64 },
  pressed: { opacity: 0.82 },
  lesson: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    paddingVertical: spacing.card,
  },
  badge: { alignItems: 'center', justifyContent: 'center', width: 36, height: 36, borderRadius: radii.card },
  number: { fontSize: 16, fontWeight: '900' },
  texts: { flex: 1, gap: spacing.inline },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  title: { flexShrink: 1, fontSize: 15, fontWeight: '900', lineHeight: 20 },
  resumeMark: {
    flexShrink: 0,
    overflow: 'hidden',
    paddingHorizontal: 6,
    paddingVertical: 2,
    backgroundColor: colors.foam,
    borderRadius: radii.full,
    color: colors.greenDeep,
    fontSize: 10,
  },
  progressLine: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  progressLabel: { flex: 1, color: colors.espressoSoft, fontSize: 12, fontWeight: '700' },
  percent: { color: colors.espressoSoft, fontSize: 11, fontWeight: '800' },
  track: { height: 4, overflow: 'hidden', borderRadius: radii.full },
  bar: { height: '100%', borderRadius: radii.full },
  trailingAction: {
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: 50,
    minHeight: controlSizes.primary,
    marginLeft: spacing.group,
    borderColor: colors.danger,
    borderRadius: radii.control,
    borderWidth: 1,
  },
  trailingLabel: { color: colors.danger, fontSize: 10, fontWeight: '800' },
});
