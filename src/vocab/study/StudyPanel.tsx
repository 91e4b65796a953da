/*
 * Frames a section of a study page as a card: a head row with icon, heading and optional
 * accessory, and the children stacked below it at one common gap.
 */
import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';

type StudyPanelProps = {
  icon: LucideIcon;
  title: string;
  /** At the right of the title. */
  accessory?: ReactNode;
  children: ReactNode;
};

export function StudyPanel({ icon, title, accessory, children }: StudyPanelProps) {
  return (
    <View style={styles.panel}>
      <View style={styles.head}>
        <Icon glyph={icon} size={18} color={colors.greenQuiet} />
        <Text role="heading" aria-level={2} style={styles.title}>
          {title}
        </Text>
        {accessory}
      </View>
      {children}
    </View>
  );
}

/**
 * The title's `flex: 1` takes the free width, which pushes the accessory to the right edge.
 * `cardFrame` is spread first, so the panel's own padding wins.
 */
const styles = StyleSheet.create({
  panel: { ...cardFrame, gap: spacing.page, padding: spacing.page },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.group, minHeight: 28 },
  title: { ...typography.cardTitle, flex: 1, color: colors.greenHouse, fontWeight: '700' },
});
