import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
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
        <Heading style={styles.title}>{title}</Heading>
        {accessory}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { ...cardFrame, gap: spacing.page, padding: spacing.page },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.group, minHeight: 28 },
  title: { ...typography.cardTitle, flex: 1, color: colors.greenHouse, fontWeight: '700' },
});
