/*
 * Lays out the actions it is given as a small grid of round buttons with captions, and leaves
 * their meaning to the caller.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';

import { colors } from '@/ui/designTokens';
import { FittedText } from '@/ui/FittedText';
import { RoundIconButton } from './RoundIconButton';

/**
 * The icon size is left out because DockAction fixes it for the whole grid.
 */
export type DockActionProps = Omit<ComponentProps<typeof RoundIconButton>, 'iconSize'> & {
  /** Read out in place of the label. */
  accessibilityLabel?: string;
};

/** What can be done with an entry: four actions in two rows. */
export function ActionGrid({ actions }: { actions: DockActionProps[] }) {
  return (
    <View style={styles.grid}>
      {actions.map((action, place) => (
        <DockAction key={place} {...action} />
      ))}
    </View>
  );
}

/**
 * The button carries the accessible name, so the visible caption is hidden from screen readers and
 * isn't read twice.
 */
function DockAction({ label, accessibilityLabel = label, ...button }: DockActionProps) {
  return (
    <View style={styles.cell}>
      <RoundIconButton {...button} label={accessibilityLabel} iconSize={23} />
      <View aria-hidden>
        <FittedText minimumFontScale={0.5} style={styles.label}>
          {label}
        </FittedText>
      </View>
    </View>
  );
}

/**
 * Two cells and their gap fill the width exactly, 58 + 8 + 58 = 124, so the third cell wraps.
 * Change these numbers together.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, width: 124 },
  cell: { alignItems: 'center', justifyContent: 'center', gap: 4, width: 58, minHeight: 58 },
  label: {
    maxWidth: 58,
    fontSize: 10,
    lineHeight: 14,
    fontWeight: '800',
    textAlign: 'center',
    color: colors.greenHouse,
  },
});
