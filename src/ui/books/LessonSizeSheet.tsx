import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from '../layers/AppBottomSheet';
import { AppButton } from '../AppButton';
import { colors, spacing, typography } from '../designTokens';
import { PillChoice } from '../PillChoice';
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
        <PillChoice values={sizes} current={picked} onSelect={setPicked} />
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
  sizes: { paddingVertical: spacing.group },
  actions: { flexDirection: 'row', gap: spacing.group },
});
