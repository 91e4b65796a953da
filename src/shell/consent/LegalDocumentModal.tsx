import { Modal, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BUNDLED_LEGAL_DOCUMENTS, type BundledLegalDocumentSlug } from '@/shell/legalDocuments';
import { colors, spacing, typography } from '@/ui/designTokens';
import { PrivacyLegalMarkdown } from '@/ui/markdown/PrivacyLegalMarkdown';

type Props = { slug: BundledLegalDocumentSlug | null; onClose: () => void };

/** Shows a document that came with the application: no network is needed. */
export function LegalDocumentModal({ slug, onClose }: Props) {
  const insets = useSafeAreaInsets();
  const document = slug && BUNDLED_LEGAL_DOCUMENTS[slug];
  return (
    <Modal
      visible={Boolean(document)}
      animationType="slide"
      presentationStyle="pageSheet"
      onRequestClose={onClose}
    >
      {document && (
        <View style={styles.sheet}>
          <View style={styles.header}>
            <Text role="heading" numberOfLines={1} style={styles.title}>
              {document.title}
            </Text>
            <Pressable role="button" aria-label="关闭协议" onPress={onClose} style={styles.close}>
              <Text style={styles.closeLabel}>完成</Text>
            </Pressable>
          </View>
          <ScrollView
            contentContainerStyle={{
              padding: spacing.page,
              paddingBottom: 2 * spacing.major + insets.bottom,
            }}
          >
            <PrivacyLegalMarkdown markdown={document.markdown} />
          </ScrollView>
        </View>
      )}
    </Modal>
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
