/*
 * Shows a spinner with a title and a text above grey placeholder lines, which are also exported
 * for use on their own.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { colors, radii } from '@/ui/designTokens';
import { SkeletonBlock } from '@/ui/lists/SkeletonBlock';
import { CardShell } from './cards';

/** Holds the place of content that is on its way. */
export function LoadingCard({ title, text }: { title: string; text: string }) {
  // The polite live region covers the title and text but not the skeleton, so screen readers
  // announce a change of wording without interrupting.
  return (
    <CardShell>
      <View aria-live="polite" style={styles.head}>
        <View style={styles.badge}>
          <ActivityIndicator size="small" color={colors.greenQuiet} />
        </View>
        <View style={styles.texts}>
          <Text style={styles.title}>{title}</Text>
          <Text style={styles.text}>{text}</Text>
        </View>
      </View>
      <SkeletonLines widths={['92%', '78%', '54%']} />
    </CardShell>
  );
}

/** Lines of text that are still to come, each fainter than the one before. */
export function SkeletonLines({ widths }: { widths: `${number}%`[] }) {
  // Opacity falls by 0.18 a line: 0.9, 0.72, 0.54. A sixth line would reach about 0 and be
  // invisible, so lists should stay shorter. The widths are also the keys and must differ within
  // one call.
  return (
    <View style={styles.lines}>
      {widths.map((width, place) => (
        <SkeletonBlock
          key={width}
          height={8}
          width={width}
          rounded={radii.full}
          style={{ opacity: 0.9 - 0.18 * place }}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 38,
    height: 38,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '900', color: colors.greenHouse },
  text: { fontSize: 13, lineHeight: 19, color: colors.espressoSoft },
  lines: { gap: 10, paddingVertical: 4 },
});
