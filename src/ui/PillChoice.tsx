import { Pressable, StyleSheet, Text, View } from 'react-native';

import { describeSelection } from './describeSelection';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from './designTokens';

type PillChoiceProps<Value> = {
  values: readonly Value[];
  current: Value;
  describe?: (value: Value) => string;
  onSelect: (value: Value) => void;
};

/** A few figures to choose from, side by side. */
export function PillChoice<Value extends number>({
  values,
  current,
  describe = String,
  onSelect,
}: PillChoiceProps<Value>) {
  return (
    <View style={styles.pills}>
      {values.map((value) => {
        const isCurrent = value === current;
        return (
          <Pressable
            key={value}
            role="button"
            {...describeSelection(isCurrent)}
            onPress={() => onSelect(value)}
            style={({ pressed }) => [styles.pill, isCurrent && styles.currentPill, pressed && styles.pressed]}
          >
            <Text style={[styles.label, isCurrent && styles.currentLabel]}>{describe(value)}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.group },
  pill: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: 56,
    minHeight: controlSizes.primary,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.full,
    borderWidth: 1,
  },
  currentPill: { backgroundColor: colors.greenQuiet, borderColor: colors.greenQuiet },
  pressed: pressedLooks.sunk,
  label: { ...typography.body, color: colors.greenHouse, fontVariant: ['tabular-nums'], fontWeight: '600' },
  currentLabel: { color: colors.foam },
});
