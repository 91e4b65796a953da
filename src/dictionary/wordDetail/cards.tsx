/*
 * Draws the building blocks for the cards of a word's page: a framed shell, a shell headed by an
 * icon and title, a text for an empty tab, a smaller heading and a hairline. The headed card and
 * the empty tab both wrap their content in the plain shell, so frame, padding and spacing are set
 * in one place. Nothing here holds state; what is drawn depends on the props.
 */
import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { colors, radii } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { SelectableBodyText } from '@/ui/text/StaticSelectableText';
import { cardFrame } from '@/ui/pageStyles';

/**
 * The style's gap sets direct children 14 apart, so they need no margins between them.
 */
export function CardShell({ children }: { children: ReactNode }) {
  return <View style={styles.shell}>{children}</View>;
}

type CardSurfaceProps = { icon: LucideIcon; title: string; children: ReactNode };

/**
 * The head row is itself a child of the shell, so the same gap parts it from the content.
 */
export function CardSurface({ icon, title, children }: CardSurfaceProps) {
  return (
    <CardShell>
      <View style={styles.head}>
        <View style={styles.badge}>
          <Icon glyph={icon} size={18} color={colors.greenQuiet} />
        </View>
        <Heading style={styles.title}>{title}</Heading>
      </View>
      {children}
    </CardShell>
  );
}

/** Stands in place of a tab's content when there is none. */
export function EmptyTabContent({ text }: { text: string }) {
  return (
    <CardShell>
      <SelectableBodyText text={text} style={styles.empty} />
    </CardShell>
  );
}

/** A heading within a card. */
export function Subtitle({ text }: { text: string }) {
  return (
    <Heading level={3} style={styles.subtitle}>
      {text}
    </Heading>
  );
}

/**
 * Only a height is set: as a child of a column it stretches to the full width by default.
 */
export function ThinDivider() {
  return <View style={styles.divider} />;
}

/**
 * The gap and padding of the shell come after the spread frame, so they win over any that it
 * brings. The title may shrink, which lets a long one wrap beside the badge instead of running out
 * of the row.
 */
const styles = StyleSheet.create({
  shell: {
    ...cardFrame,
    gap: 14,
    padding: 14,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 34,
    height: 34,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  title: { flexShrink: 1, fontSize: 18, lineHeight: 25, fontWeight: '900', color: colors.greenHouse },
  subtitle: { fontSize: 14, lineHeight: 20, fontWeight: '800', color: colors.greenHouse },
  empty: { fontSize: 15, lineHeight: 23, color: colors.espressoSoft },
  divider: { height: StyleSheet.hairlineWidth, backgroundColor: colors.clayLine },
});
