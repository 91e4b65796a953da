import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';

type Props = { glyph: LucideIcon; title: string; text: string; children?: ReactNode };

/** Fills the screen with one thing to say. */
export function PlainNotice({ glyph, title, text, children }: Props) {
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.page, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
      <View style={styles.badge}>
        <Icon glyph={glyph} size={40} strokeWidth={1.6} color={colors.greenQuiet} />
      </View>
      <Heading level={1} style={styles.title}>
        {title}
      </Heading>
      <Text style={styles.text}>{text}</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    gap: spacing.group,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.major,
    backgroundColor: colors.cream,
  },
  badge: {
    width: 88,
    height: 88,
    marginBottom: spacing.group,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radii.full,
    backgroundColor: colors.greenSoft,
  },
  title: { ...typography.sectionTitle, fontWeight: 'bold', color: colors.greenHouse, textAlign: 'center' },
  text: { ...typography.body, color: colors.espressoSoft, textAlign: 'center' },
});
