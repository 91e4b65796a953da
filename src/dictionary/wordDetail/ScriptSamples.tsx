import { StyleSheet, Text, View } from 'react-native';

import { colors, fontFamilies } from '@/ui/designTokens';
import { FittedWords } from './FittedWords';

/** The entry in print and in handwriting, side by side. */
export function ScriptSamples({ text }: { text: string }) {
  return (
    <View style={styles.row}>
      <View style={styles.block}>
        <Text style={styles.label}>印刷体</Text>
        <FittedWords text={text} style={[styles.sample, styles.print]} />
      </View>
      <View style={styles.divider} />
      <View style={styles.block}>
        <Text style={styles.label}>手写体</Text>
        <FittedWords text={text} style={[styles.sample, styles.handwriting]} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  block: { flex: 1, gap: 4 },
  divider: { width: StyleSheet.hairlineWidth, backgroundColor: colors.clayLine },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '700', color: colors.espressoSoft },
  sample: { fontSize: 21, lineHeight: 30, color: colors.gold },
  print: { fontWeight: '700' },
  handwriting: { fontFamily: fontFamilies.russianHandwriting, fontWeight: '400' },
});
