import { Modal, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaProvider, useSafeAreaInsets } from 'react-native-safe-area-context';
import { BUNDLED_LEGAL_DOCUMENTS, type BundledLegalDocumentSlug } from '@/shell/legalDocuments';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { PrivacyLegalMarkdown } from '@/ui/markdown/PrivacyLegalMarkdown';

type Props = { slug: BundledLegalDocumentSlug | null; onClose: () => void };

/** Shows a document that came with the application: no network is needed. */
export function LegalDocumentModal({ slug, onClose }: Props) {
  return (
    <Modal
      visible={slug !== null}
      animationType="slide"
      presentationStyle="pageSheet"
      onRequestClose={onClose}
    >
      {/* The sheet may leave the status bar free, or lie under it: it has insets of its own. */}
      <SafeAreaProvider>{slug && <DocumentSheet slug={slug} onClose={onClose} />}</SafeAreaProvider>
    </Modal>
  );
}

function DocumentSheet({ slug, onClose }: { slug: BundledLegalDocumentSlug; onClose: () => void }) {
  const insets = useSafeAreaInsets();
  const { title, markdown } = BUNDLED_LEGAL_DOCUMENTS[slug];
  return (
    <View style={[styles.sheet, { paddingTop: insets.top }]}>
      <View style={styles.header}>
        <Heading level={1} numberOfLines={1} style={styles.title}>
          {title}
        </Heading>
        <Pressable role="button" aria-label="关闭协议" onPress={onClose} style={styles.close}>
          <Text style={styles.closeLabel}>完成</Text>
        </Pressable>
      </View>
      <ScrollView
        contentContainerStyle={{ padding: spacing.page, paddingBottom: 2 * spacing.major + insets.bottom }}
      >
        <PrivacyLegalMarkdown markdown={markdown} />
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: { flex: 1, backgroundColor: colors.foam },
  header: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    paddingHorizontal: spacing.page,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.clayLine,
  },
  title: { ...typography.sectionTitle, flex: 1, fontWeight: 'bold', color: colors.espresso },
  close: { minHeight: 44, justifyContent: 'center', paddingLeft: spacing.card },
  closeLabel: { ...typography.label, fontWeight: 'bold', color: colors.greenQuiet },
});
