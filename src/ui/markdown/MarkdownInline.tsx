import { Linking, Platform, StyleSheet, Text } from 'react-native';

import { colors } from '@/ui/designTokens';
import { PressableText } from '@/ui/text/PressableText';

import type { MarkdownInlineNode } from './parseInline';

export const MONOSPACED_FONT = Platform.select({ ios: 'Menlo', default: 'monospace' });

/** Runs of text, to be placed inside a `Text` that sets their size and colour. Their styles combine. */
export function MarkdownInline({ nodes }: { nodes: MarkdownInlineNode[] }) {
  return nodes.map((node, place) => <MarkdownRun key={place} node={node} />);
}

function MarkdownRun({ node }: { node: MarkdownInlineNode }) {
  if (node.type === 'text') return node.text;
  const content = <MarkdownInline nodes={node.children} />;
  if (node.type !== 'link') return <Text style={styles[node.type]}>{content}</Text>;
  return (
    <PressableText role="link" style={styles.link} onPress={() => openLink(node.href)}>
      {content}
    </PressableText>
  );
}

function openLink(href: string) {
  // Nothing useful can be said to the reader when the system has no browser.
  Linking.openURL(href).catch(() => {});
}

const styles = StyleSheet.create({
  strong: { fontWeight: '700' },
  emphasis: { fontStyle: 'italic' },
  strikethrough: { textDecorationLine: 'line-through' },
  code: {
    fontFamily: MONOSPACED_FONT,
    fontSize: 14,
    color: colors.greenHouse,
    backgroundColor: colors.neutralCool,
  },
  link: { color: colors.greenQuiet, fontWeight: '600', textDecorationLine: 'underline' },
});
