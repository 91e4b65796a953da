/*
 * Shows the chosen voice on a button and opens a sheet to choose another. The choice belongs to
 * the parent, which passes value in and hears of a new one through onChange; only whether the
 * sheet is open is kept here. Button and sheet get their names from getVoiceLabel, so a voice is
 * called the same in both.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { ChoiceSheet } from '@/ui/layers/ChoiceSheet';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import type { AiDubbingVoice } from './aiDubbingRecords';
import { getVoiceLabel } from './dubbingVoices';

type VoiceSelectProps = {
  /** Stands above the button; a compact one has no room for it. */
  label?: string;
  /** What a screen reader calls the button. */
  accessibilityLabel: string;
  /**
   * The voice field of an option, not the name on show.
   */
  value: string;
  options: readonly AiDubbingVoice[];
  onChange: (voice: string) => void;
  /**
   * Fills the width left in a row and uses smaller type, as in a dialogue line; otherwise the
   * picker is a field of its own.
   */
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
  // Set to false only through the sheet's onClose. Choosing a voice calls the parent's onChange
  // directly and doesn't touch this state.
  const [isOpen, setIsOpen] = useState(false);
  // Looked up on each render, so the label follows when the options arrive or change.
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
      <ChoiceSheet
        title="选择音色"
        visible={isOpen}
        onClose={() => setIsOpen(false)}
        options={options.map(({ voice }) => ({ value: voice, label: getVoiceLabel(voice, options) }))}
        value={value}
        onChange={onChange}
      />
    </View>
  );
}

/**
 * compactVoice comes after voice in the style list and overrides its type, while colour and flex
 * stay as they are.
 */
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
  pressed: pressedLooks.faded,
});
