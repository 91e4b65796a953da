import { Image } from 'expo-image';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { Platform, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PlatformStatusBar } from '@/platform/statusBar';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { IconButton } from '@/ui/IconButton';
import { Layer } from '@/ui/layers/LayerHost';
import { MarkdownBlocks, type MarkdownLook, TableRow } from '@/ui/markdown/MarkdownBlocks';

/** Browsers know no button that is a picture. */
const IMAGE_BUTTON = Platform.OS === 'web' ? 'button' : 'imagebutton';
const MIN_TABLE_WIDTH = 560;
const MIN_COLUMN_WIDTH = 120;

type MarkdownPicture = { alt: string; uri: string };

/** A markdown text from the server; its pictures open in a preview. The caller brings the scrolling. */
export function AnnouncementMarkdownRenderer({ markdown }: { markdown: string }) {
  const [previewed, setPreviewed] = useState<MarkdownPicture | null>(null);
  const look: MarkdownLook = {
    headings: [typography.pageTitle, typography.sectionTitle, { fontSize: 16, lineHeight: 23 }],
    paragraph: styles.body,
    quoteLine: { fontSize: 14, lineHeight: 22 },
    listItem: styles.body,
    renderTable: ({ header, rows }) => {
      const columns = Math.max(header.length, ...rows.map((row) => row.length));
      const width = Math.max(MIN_TABLE_WIDTH, columns * MIN_COLUMN_WIDTH);
      return (
        <ScrollView tabIndex={0} horizontal nestedScrollEnabled showsHorizontalScrollIndicator={false}>
          <View style={[styles.table, { width }]}>
            <TableRow cells={header} isHeader cellStyle={styles.cell} />
            {rows.map((row, rowNumber) => (
              <TableRow key={rowNumber} cells={row} cellStyle={styles.cell} />
            ))}
          </View>
        </ScrollView>
      );
    },
    renderImage: ({ alt, uri }) => (
      <Pressable
        accessibilityRole={IMAGE_BUTTON}
        aria-label={alt || '查看正文图片'}
        onPress={() => setPreviewed({ alt, uri })}
        style={styles.image}
      >
        <Image source={uri} accessibilityLabel="" contentFit="contain" style={styles.picture} />
        {alt ? <Text style={styles.caption}>{alt}</Text> : null}
      </Pressable>
    ),
  };

  return (
    <>
      <MarkdownBlocks markdown={markdown} look={look} />
      {previewed && <ImagePreview {...previewed} onClose={() => setPreviewed(null)} />}
    </>
  );
}

function ImagePreview({ alt, uri, onClose }: MarkdownPicture & { onClose: () => void }) {
  const { top } = useSafeAreaInsets();
  return (
    <Layer kind="dialog" onBack={onClose}>
      <PlatformStatusBar style="light" />
      <View role="dialog" aria-modal aria-label="图片预览" style={styles.preview}>
        <Image
          source={uri}
          accessibilityLabel={alt || '正文图片'}
          contentFit="contain"
          style={styles.previewedPicture}
        />
        <IconButton
          look="light"
          glyph={X}
          icon={{ size: 22 }}
          label="关闭图片预览"
          style={[styles.close, { top: top + spacing.card }]}
          onPress={onClose}
        />
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  body: { fontSize: 15, lineHeight: 25 },
  table: {
    borderTopWidth: StyleSheet.hairlineWidth,
    borderLeftWidth: StyleSheet.hairlineWidth,
    borderColor: colors.clayLine,
  },
  cell: { flex: 1 },
  image: { width: '100%', gap: spacing.group },
  picture: { width: '100%', height: 210, borderRadius: radii.card, backgroundColor: colors.greenWash },
  caption: { ...typography.meta, color: colors.espressoSoft, textAlign: 'center' },
  preview: { flex: 1, justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.86)' },
  previewedPicture: { width: '100%', height: '78%' },
  close: { position: 'absolute', right: spacing.page },
});
