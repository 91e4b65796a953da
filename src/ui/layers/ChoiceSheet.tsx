import Check from 'lucide-react-native/icons/check';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from './AppBottomSheet';
import { describeSelection } from '../describeSelection';
import { colors, pressedLooks, radii, spacing, typography } from '../designTokens';
import { Heading } from '../text/Heading';
import { Icon } from '../Icon';

type ChoiceSheetProps = {
  title: string;
  visible: boolean;
  onClose: () => void;
  options: readonly { value: string; label: string }[];
  value: string;
  /** The sheet asks to be closed first. */
  onChange: (value: string) => void;
};

/** One of a few, such as a language or a voice. */
export function ChoiceSheet({ title, visible, onClose, options, value, onChange }: ChoiceSheetProps) {
  return (
    <AppBottomSheet label={title} visible={visible} onClose={onClose}>
      <Heading style={styles.title}>{title}</Heading>
      <View style={styles.options}>
        {options.map((option) => {
          const isCurrent = option.value === value;
          return (
            <Pressable
              key={option.value}
              role="button"
              {...describeSelection(isCurrent)}
              onPress={() => {
                onClose();
                onChange(option.value);
              }}
              style={({ pressed }) => [styles.option, isCurrent && styles.current, pressed && styles.pressed]}
            >
              <Text style={[styles.label, isCurrent && styles.currentLabel]}>{option.label}</Text>
              {isCurrent && <Icon glyph={Check} size={20} color={colors.greenQuiet} />}
            </Pressable>
          );
        })}
      </View>
    </AppBottomSheet>
  );
}

const styles = StyleSheet.create({
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  options: { gap: spacing.group, marginTop: spacing.page },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 52,
    paddingHorizontal: spacing.page,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  current: { backgroundColor: colors.greenMist, borderColor: colors.greenQuiet },
  pressed: pressedLooks.faded,
  label: { ...typography.cardTitle, color: colors.espresso },
  currentLabel: { color: colors.greenDeep, fontWeight: '700' },
});
