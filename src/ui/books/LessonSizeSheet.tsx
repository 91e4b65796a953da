import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from '../layers/AppBottomSheet';
import { AppButton } from '../AppButton';
import { describeSelection } from '../describeSelection';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '../designTokens';
import { Heading } from '../text/Heading';

type LessonSizeSheetProps = {
  visible: boolean;
  title: string;
  body: string;
  sizes: readonly number[];
  currentSize: number;
  onClose: () => void;
  onSave: (size: number) => void;
};

/** How much one lesson of a list holds. Nothing changes before it is saved. */
export function LessonSizeSheet({ visible, onClose, ...choice }: LessonSizeSheetProps) {
  return (
    <AppBottomSheet label={choice.title} visible={visible} onClose={onClose} scroll={false}>
      <SizeChoice onClose={onClose} {...choice} />
    </AppBottomSheet>
  );
}

function SizeChoice({
  title,
  body,
  sizes,
  currentSize,
  onClose,
  onSave,
}: Omit<LessonSizeSheetProps, 'visible'>) {
  const [picked, setPicked] = useState(currentSize);
  return (
    <View style={styles.content}>
      <Heading style={styles.title}>{title}</Heading>
      <Text style={styles.body}>{body}</Text>
      <View style={styles.sizes}>
        {sizes.map((size) => (
          <Pressable
            key={size}
            role="button"
            {...describeSelection(size === picked)}
            onPress={() => setPicked(size)}
            style={({ pressed }) => [
              styles.size,
              size === picked && styles.pickedSize,
              pressed && styles.pressed,
            ]}
          >
            <Text style={[styles.sizeLabel, size === picked && styles.pickedLabel]}>{size}</Text>
          </Pressable>
        ))}
      </View>
      <View style={styles.actions}>
        <AppButton flex tone="secondary" label="取消" onPress={onClose} />
        <AppButton flex label="保存" onPress={() => onSave(picked)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.card },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  body: { ...typography.body, color: colors.espressoSoft },
  sizes: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.group, paddingVertical: spacing.group },
  size: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: 56,
    minHeight: controlSizes.primary,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.control,
    borderWidth: 1,
  },
  pickedSize: { backgroundColor: colors.greenQuiet, borderColor: colors.greenQuiet },
  pressed: pressedLooks.sunk,
  sizeLabel: {
    ...typography.cardTitle,
    color: colors.greenHouse,
    fontVariant: ['tabular-nums'],
    fontWeight: '700',
  },
  pickedLabel: { color: colors.foam },
  actions: { flexDirection: 'row', gap: spacing.group },
});
