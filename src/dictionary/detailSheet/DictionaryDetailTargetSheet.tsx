import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import type { DictionaryDetailTarget } from './dictionaryDetailSheet';

type DictionaryDetailTargetSheetProps = {
  /** Nothing while there is no choice to make. */
  targets: DictionaryDetailTarget[] | undefined;
  onSelectTarget: (target: DictionaryDetailTarget) => void;
  onClose: () => void;
};

/** Asks which of several words is meant. */
export function DictionaryDetailTargetSheet({
  targets,
  onSelectTarget,
  onClose,
}: DictionaryDetailTargetSheetProps) {
  return (
    <AppBottomSheet
      label="选择要查看的单词"
      visible={targets !== undefined}
      contentBottomPadding={20}
      onClose={onClose}
    >
      <View style={styles.head}>
        <Heading style={styles.title}>选择要查看的单词</Heading>
        <Text style={styles.subtitle}>这个词组包含多个可查询单词</Text>
      </View>
      <View style={styles.targets}>
        {targets?.map((target, place) => (
          <Pressable
            key={place}
            role="button"
            onPress={() => onSelectTarget(target)}
            style={({ pressed }) => [styles.target, pressed && styles.pressed]}
          >
            <Text numberOfLines={1} style={styles.label}>
              {target.label || target.q}
            </Text>
          </Pressable>
        ))}
      </View>
    </AppBottomSheet>
  );
}

const styles = StyleSheet.create({
  /** The sheet's close button stands at its right. */
  head: { gap: 2, paddingRight: 44 },
  title: { ...typography.sectionTitle, fontWeight: '800', color: colors.greenHouse },
  subtitle: { ...typography.label, color: colors.espressoSoft },
  targets: { gap: spacing.group, marginTop: spacing.page },
  target: {
    justifyContent: 'center',
    minHeight: controlSizes.primary + spacing.group,
    paddingHorizontal: spacing.page,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
    backgroundColor: colors.foam,
  },
  pressed: pressedLooks.tinted,
  label: { fontSize: 20, lineHeight: 28, fontWeight: '800', color: colors.greenDeep },
});
