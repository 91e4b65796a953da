/*
 * Lists example sentences with their translations, tinting those made by AI. Only the Russian side
 * goes through the text with word actions; the translation is plain selectable text.
 */
import { StyleSheet, View } from 'react-native';

import { colors, radii } from '@/ui/designTokens';
import { SelectableBodyText } from '@/ui/text/StaticSelectableText';
import type { DictionaryExample } from '../dictionaryRecords';
import { DictionaryWordActionText } from './DictionaryWordActionText';

/**
 * Asks for three fields only, so any object that has them will do, not just a full record.
 */
type ExamplesProps = { examples: Pick<DictionaryExample, 'source' | 'target' | 'sourceType'>[] };

/** Russian sentences, each with its translation. */
export function Examples({ examples }: ExamplesProps) {
  // Returning nothing also avoids the top margin that an empty container would leave under a
  // definition.
  if (examples.length === 0) return null;
  // A missing or blank translation gets no line of its own, and the sentence stands alone.
  return (
    <View style={styles.examples}>
      {examples.map(({ source, target, sourceType }, place) => (
        <View key={place} style={[styles.example, sourceType === 'ai' && styles.madeByAi]}>
          <DictionaryWordActionText text={source} style={styles.source} />
          {target?.trim() ? <SelectableBodyText text={target.trim()} style={styles.target} /> : null}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  examples: { gap: 8, marginTop: 8 },
  example: { gap: 2, paddingLeft: 10, borderLeftWidth: 2, borderLeftColor: colors.greenSoft },
  madeByAi: { borderRadius: radii.small, backgroundColor: colors.greenWash },
  source: { fontSize: 14, lineHeight: 21, fontWeight: '600', color: colors.espresso },
  target: { fontSize: 13, lineHeight: 19, color: colors.espressoSoft },
});
