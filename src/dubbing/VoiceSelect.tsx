import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from '@/ui/AppBottomSheet';
import { describeSelection } from '@/ui/describeSelection';
import { colors, controlSizes, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/Heading';
import { Icon } from '@/ui/Icon';
import type { AiDubbingVoice } from './aiDubbingRecords';
import { getVoiceLabel } from './dubbingVoices';

type VoiceSelectProps = {
  /** Stands above the button; a compact one has no room for it. */
  label?: string;
  /** What a screen reader calls the button. */
  accessibilityLabel: string;
  value: string;
  options: readonly AiDubbingVoice[];
  onChange: (voice: string) => void;
  compact?: boolean;
};

export function VoiceSelect({
  label,
  accessibilityLabel,
  value,
  options,
  onChange,
  compact,
}: VoiceSelectProps) {
  const [isOpen, setIsOpen] = useState(false);
  const voiceLabel = getVoiceLabel(value, options);
  return (
    <View style={compact ? styles.compact : styles.field}>
      {label && <Heading style={styles.label}>{label}</Heading>}
      <Pressable
        role="button"
        aria-label={`${accessibilityLabel}，${voiceLabel}`}
        onPress={() => setIsOpen(true)}
        style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      >
        <Text numberOfLines={1} style={[styles.voice, compact && styles.compactVoice]}>
          {voiceLabel}
        </Text>
        <Icon glyph={ChevronDown} size={18} color={colors.espressoSoft} />
      </Pressable>
      <AppBottomSheet label="选择音色" visible={isOpen} onClose={() => setIsOpen(false)}>
        <Heading style={styles.title}>选择音色</Heading>
        <View style={styles.options}>
          {options.map(({ voice }) => {
            const isCurrent = voice === value;
            return (
              <Pressable
                key={voice}
                role="button"
                {...describeSelection(isCurrent)}
                onPress={() => {
                  setIsOpen(false);
                  onChange(voice);
                }}
                style={({ pressed }) => [
                  styles.option,
                  isCurrent && styles.current,
                  pressed && styles.pressed,
                ]}
              >
                <Text style={[styles.optionLabel, isCurrent && styles.currentLabel]}>
                  {getVoiceLabel(voice, options)}
                </Text>
                {isCurrent && <Icon glyph={Check} size={20} color={colors.greenQuiet} />}
              </Pressable>
            );
          })}
        </View>
      </AppBottomSheet>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: spacing.group },
  compact: { flex: 1 },
  label: { ...typography.label, color: colors.greenHouse, fontWeight: '700' },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.inline,
    minHeight: controlSizes.primary,
    paddingHorizontal: spacing.card,
    backgroundColor: colors.greenMist,
    borderRadius: radii.control,
  },
  voice: { ...typography.cardTitle, flex: 1, color: colors.greenHouse, fontWeight: '700' },
  compactVoice: { ...typography.body },
  pressed: { opacity: 0.6 },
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
  optionLabel: { ...typography.cardTitle, color: colors.espresso },
  currentLabel: { color: colors.greenDeep, fontWeight: '700' },
});
