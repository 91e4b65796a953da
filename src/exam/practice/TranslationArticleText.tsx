import { StyleSheet, Text } from 'react-native';

import { colors } from '@/ui/designTokens';
import { exerciseStyles } from './exerciseStyles';
import { indentExerciseParagraphs, parseTranslationArticleSegments } from './inlineTemplate';

type TranslationArticleTextProps = { text: string; indentFirstLine: boolean };

/** A text of which the passages in bold are to be translated. */
export function TranslationArticleText({ text, indentFirstLine }: TranslationArticleTextProps) {
  const segments = parseTranslationArticleSegments(indentFirstLine ? indentExerciseParagraphs(text) : text);
  return (
    <Text selectable style={exerciseStyles.text}>
      {segments.map((segment, place) => (
        <Text key={place} style={segment.bold && styles.asked}>
          {segment.text}
        </Text>
      ))}
    </Text>
  );
}

const styles = StyleSheet.create({ asked: { color: colors.greenHouse, fontWeight: '800' } });
