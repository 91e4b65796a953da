import { type ComponentType, memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { colors } from '@/ui/designTokens';
import {
  indentExerciseParagraphs,
  type InlineTemplateToken,
  tokenizeInlineFillBlankTemplate,
} from './inlineTemplate';

/** Text, gaps and their labels stand on one line. */
export const INLINE_HEIGHT = 28;

type InlineTextProps = {
  template: string;
  indentFirstLine: boolean;
  /** Draws a gap. Answers reach it through a context, so that a key press redraws the gaps and not the words. */
  Blank: ComponentType<{ blankKey: string }>;
};

/** A text with gaps in it, as a flow of words. */
export const InlineText = memo(function InlineText({ template, indentFirstLine, Blank }: InlineTextProps) {
  const text = indentFirstLine ? indentExerciseParagraphs(template) : template;
  return (
    <View style={styles.text}>
      {text.split('\n').map((line, place) => (
        <InlineLine key={place} tokens={tokenizeInlineFillBlankTemplate(line)} Blank={Blank} />
      ))}
    </View>
  );
});

function InlineLine({ tokens, Blank }: { tokens: InlineTemplateToken[]; Blank: InlineTextProps['Blank'] }) {
  return (
    <View style={styles.line}>
      {/* Screen readers get whole sentences, and the gaps after them. */}
      <Text style={styles.spoken}>{tokens.map(describeToken).join('')}</Text>
      {joinPunctuation(tokens).map((unit, place) =>
        unit.length === 1 ? (
          <InlineToken key={place} token={unit[0]!} Blank={Blank} />
        ) : (
          <View key={place} style={inlineStyles.unit}>
            {unit.map((token, position) => (
              <InlineToken key={position} token={token} Blank={Blank} />
            ))}
          </View>
        ),
      )}
    </View>
  );
}

const describeToken = (token: InlineTemplateToken) =>
  token.type === 'text' ? token.value : `（${token.key}）`;

/** A comma or a space behind a gap doesn't begin the next line. */
function joinPunctuation(tokens: InlineTemplateToken[]): InlineTemplateToken[][] {
  const units: InlineTemplateToken[][] = [];
  for (const token of tokens) {
    const last = units.at(-1);
    const isBehindGap = last?.at(-1)?.type === 'blank';
    if (isBehindGap && token.type === 'text' && /^[^\p{L}\p{N}]/u.test(token.value)) last?.push(token);
    else units.push([token]);
  }
  return units;
}

function InlineToken({ token, Blank }: { token: InlineTemplateToken; Blank: InlineTextProps['Blank'] }) {
  return token.type === 'blank' ? <Blank blankKey={token.key} /> : <InlineWord>{token.value}</InlineWord>;
}

export function InlineWord({ children }: { children: string }) {
  // Plain blanks at its end would have no width.
  return (
    <Text aria-hidden style={styles.word}>
      {children.replaceAll(' ', '\u00a0')}
    </Text>
  );
}

/** Between two gaps, one above the other. */
const ROW_GAP = 2;

export const inlineStyles = StyleSheet.create({
  /** What stays on one line. */
  unit: { flexDirection: 'row', alignItems: 'baseline', flexShrink: 1, maxWidth: '100%' },
});

const styles = StyleSheet.create({
  text: { gap: ROW_GAP },
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    rowGap: ROW_GAP,
    minHeight: INLINE_HEIGHT,
  },
  spoken: { ...StyleSheet.absoluteFill, overflow: 'hidden', color: 'transparent', pointerEvents: 'none' },
  word: {
    flexShrink: 1,
    maxWidth: '100%',
    minHeight: INLINE_HEIGHT,
    color: colors.espresso,
    fontSize: 15,
    fontWeight: '400',
    lineHeight: 24,
  },
});
