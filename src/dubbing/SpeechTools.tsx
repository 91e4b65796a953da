/*
 * Offers two buttons that step the draft's rate and pause through fixed lists of options. A press
 * works out the next option from the current value and hands it to the editor; the new draft then
 * comes back as the button's text. The current value is thus the only position that is kept, and
 * no index has to be held in step with it.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { AI_DUBBING_PAUSE_OPTIONS_MS, AI_DUBBING_RATE_OPTIONS, getNextOption } from './dubbingDraft';
import type { DubbingEditor } from './useDubbingEditor';

/** How fast the voices speak, and how long they pause. Each press takes the next value. */
export function SpeechTools({ editor }: { editor: DubbingEditor }) {
  // A rate of 1.25 is shown as 1.25x and a pause of 300 as 300ms. The units belong to the display;
  // getNextOption and the setters work with the bare numbers.
  const { rate, pauseMs } = editor.draft;
  return (
    <View style={styles.tools}>
      <ToolButton
        label="语速"
        value={`${rate}x`}
        onPress={() => editor.setRate(getNextOption(AI_DUBBING_RATE_OPTIONS, rate))}
      />
      <ToolButton
        label="停顿"
        value={`${pauseMs}ms`}
        icon={<Icon glyph={ChevronDown} size={16} color={colors.espressoSoft} />}
        onPress={() => editor.setPause(getNextOption(AI_DUBBING_PAUSE_OPTIONS_MS, pauseMs))}
      />
    </View>
  );
}

/**
 * The value is finished text with its unit, since the button both shows it and reads it out.
 */
type ToolButtonProps = { label: string; value: string; icon?: ReactNode; onPress: () => void };

/**
 * Label and value are joined in the aria-label, so a screen reader says what the button sets and
 * where it stands, such as 语速，1x.
 */
function ToolButton({ label, value, icon, onPress }: ToolButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={`${label}，${value}`}
      onPress={onPress}
      style={({ pressed }) => [styles.tool, pressed && styles.pressed]}
    >
      <Text style={styles.label}>{label}</Text>
      <View style={styles.pill}>
        <Text style={styles.value}>{value}</Text>
        {icon}
      </View>
    </Pressable>
  );
}

/**
 * A tool may wrap: with large type the pill moves below its label instead of being squeezed.
 * Tabular figures keep digits equally wide as the value changes.
 */
const styles = StyleSheet.create({
  tools: { flexDirection: 'row', gap: spacing.card },
  tool: {
    ...cardFrame,
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.inline,
    minHeight: 52,
    paddingHorizontal: spacing.card,
    paddingVertical: spacing.group,
  },
  pressed: pressedLooks.faded,
  label: { ...typography.label, color: colors.greenHouse, fontWeight: '700' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingHorizontal: spacing.group,
    paddingVertical: 5,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  value: {
    ...typography.label,
    color: colors.greenQuiet,
    fontVariant: ['tabular-nums'],
    fontWeight: '700',
  },
});
