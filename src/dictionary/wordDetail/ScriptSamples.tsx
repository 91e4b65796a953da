import { StyleSheet, Text, View } from 'react-native';

import { removeRussianAccents } from '@/contracts';
import { colors, fontFamilies } from '@/ui/designTokens';
import { ThinDivider } from './cards';
import { FittedWords } from './FittedWords';

/** Longer ones would be too small to read in half a card. */
const MAX_SIDE_BY_SIDE = 18;

/** The entry in print and in handwriting: side by side, or one below the other. */
export function ScriptSamples({ text }: { text: string }) {
  const isLong = text.length > MAX_SIDE_BY_SIDE;
  return (
    <View style={isLong ? styles.column : styles.row}>
      <View style={[styles.block, !isLong && styles.half]}>
        <Text style={styles.label}>印刷体</Text>
        <FittedWords text={text} style={[styles.sample, styles.print]} />
      </View>
      {isLong ? <ThinDivider /> : <View style={styles.divider} />}
      <View style={[styles.block, !isLong && styles.half]}>
        <Text style={styles.label}>手写体</Text>
        {/* This font has no stress mark. */}
        <FittedWords text={removeRussianAccents(text)} style={[styles.sample, styles.handwriting]} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  column: { gap: 12 },
  block: { gap: 4 },
  half: { flex: 1 },
  divider: { width: StyleSheet.hairlineWidth, backgroundColor: colors.clayLine },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '700', color: colors.espressoSoft },
  sample: { fontSize: 21, lineHeight: 30, color: colors.gold },
  print: { fontWeight: '700' },
  handwriting: { fontFamily: fontFamilies.russianHandwriting, fontWeight: '400' },
});
