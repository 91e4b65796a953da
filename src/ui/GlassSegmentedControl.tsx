import { Pressable, StyleSheet, Text, View } from 'react-native';

import { describeSelection } from './describeSelection';
import { colors, controlSizes, radii, spacing, typography } from './designTokens';

export type SegmentedControlItem = { label: string; value: string };

type GlassSegmentedControlProps<Item extends SegmentedControlItem> = {
  items: readonly Item[];
  selectedValue: Item['value'];
  onChange: (value: Item['value']) => void;
};

export function GlassSegmentedControl<Item extends SegmentedControlItem>({
  items,
  selectedValue,
  onChange,
}: GlassSegmentedControlProps<Item>) {
  return (
    <View style={styles.control}>
      {items.map(({ label, value }) => {
        const isSelected = value === selectedValue;
        return (
          <Pressable
            key={value}
            role="button"
            {...describeSelection(isSelected)}
            hitSlop={{ top: 2, bottom: 2 }}
            onPress={() => onChange(value)}
            style={({ pressed }) => [
              styles.option,
              isSelected && styles.selectedOption,
              pressed && styles.pressedOption,
            ]}
          >
            <Text style={[styles.label, isSelected && styles.selectedLabel]}>{label}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  control: {
    flexDirection: 'row',
    gap: spacing.inline,
    overflow: 'hidden',
    padding: spacing.inline,
    backgroundColor: colors.ceramic,
    borderColor: colors.foam,
    borderRadius: radii.full,
    borderWidth: 1,
  },
  option: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: controlSizes.secondary,
    borderColor: 'transparent',
    borderRadius: radii.full,
    borderWidth: 1,
  },
  selectedOption: { backgroundColor: colors.greenQuiet, borderColor: colors.foam },
  pressedOption: { transform: [{ scale: 0.98 }] },
  label: { ...typography.label, color: 'rgba(30,57,50,0.66)', fontWeight: '600', textAlign: 'center' },
  selectedLabel: { color: colors.foam },
});
