import type { LucideIcon } from 'lucide-react-native';
import Camera from 'lucide-react-native/icons/camera';
import ImageIcon from 'lucide-react-native/icons/image';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import type { CaptureSource } from '../capture/capturedImage';

type ImageSourcePickerProps = {
  visible: boolean;
  onClose: () => void;
  onSelect: (source: CaptureSource) => void;
};

export function ImageSourcePicker({ visible, onClose, onSelect }: ImageSourcePickerProps) {
  return (
    <AppBottomSheet label="选择图片来源" visible={visible} onClose={onClose} scroll={false}>
      <Heading style={styles.title}>选择图片来源</Heading>
      <View style={styles.sources}>
        <SourceButton
          icon={Camera}
          label="拍照"
          accessibilityLabel="拍照翻译"
          onPress={() => onSelect('camera')}
        />
        <SourceButton
          icon={ImageIcon}
          label="从相册选择"
          accessibilityLabel="从相册选择图片翻译"
          onPress={() => onSelect('library')}
        />
      </View>
    </AppBottomSheet>
  );
}

type SourceButtonProps = { icon: LucideIcon; label: string; accessibilityLabel: string; onPress: () => void };

function SourceButton({ icon, label, accessibilityLabel, onPress }: SourceButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel}
      onPress={onPress}
      style={({ pressed }) => [styles.source, pressed && styles.pressed]}
    >
      <View style={styles.icon}>
        <Icon glyph={icon} size={26} color={colors.greenQuiet} />
      </View>
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  sources: { flexDirection: 'row', gap: spacing.card, marginTop: spacing.page },
  source: {
    flex: 1,
    alignItems: 'center',
    gap: spacing.card,
    paddingHorizontal: spacing.group,
    paddingVertical: spacing.section,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  pressed: pressedLooks.dimmed,
  icon: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 56,
    height: 56,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  label: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '600', textAlign: 'center' },
});
