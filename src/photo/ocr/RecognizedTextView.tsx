import { Pressable, StyleSheet, Text, View } from 'react-native';

import { DictionaryDetailTrigger } from '@/dictionary';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { groupRecognizedText } from './recognizedWords';

type RecognizedTextViewProps = { sourceLanguage: string; text: string };

/** Each Russian word is a button that opens its entry. */
export function RecognizedTextView({ sourceLanguage, text }: RecognizedTextViewProps) {
  if (!text.trim()) return <Text style={styles.empty}>暂无识别内容</Text>;
  if (sourceLanguage !== 'ru') {
    return (
      <Text selectable style={styles.paragraph}>
        {text}
      </Text>
    );
  }
  return (
    <View style={styles.groups}>
      {groupRecognizedText(text).map((group, groupPlace) => (
        <View key={groupPlace} style={styles.group}>
          {group.map((token, place) =>
            token.query ? (
              <WordButton key={place} word={token.text} query={token.query} />
            ) : (
              <Text key={place} style={styles.plain}>
                {token.text}
              </Text>
            ),
          )}
        </View>
      ))}
    </View>
  );
}

function WordButton({ word, query }: { word: string; query: string }) {
  return (
    <DictionaryDetailTrigger
      query={query}
      renderTrigger={({ openDetail }) => (
        <Pressable
          role="button"
          accessibilityHint="打开词典详情"
          onPress={openDetail}
          style={({ pressed }) => [styles.word, pressed && styles.pressed]}
        >
          <Text style={styles.wordText}>{word}</Text>
        </Pressable>
      )}
    />
  );
}

const styles = StyleSheet.create({
  empty: {
    ...typography.body,
    paddingVertical: spacing.major,
    color: colors.espressoSoft,
    textAlign: 'center',
  },
  paragraph: { fontSize: 18, lineHeight: 28, color: colors.espresso },
  groups: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  // Dotted lines, addresses and, in large letters, many words are wider than the page.
  group: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 1, maxWidth: '100%' },
  plain: { maxWidth: '100%', fontSize: 18, lineHeight: 26, color: colors.espressoSoft },
  word: {
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: controlSizes.primary,
    maxWidth: '100%',
    minHeight: controlSizes.primary,
    paddingHorizontal: 10,
    backgroundColor: colors.greenMist,
    borderRadius: radii.control,
  },
  wordText: { maxWidth: '100%', fontSize: 18, lineHeight: 26, color: colors.greenDeep, fontWeight: '600' },
  pressed: pressedLooks.shrunk,
});
