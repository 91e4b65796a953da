import { queryOptions, useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { isLegalDocumentSlug, LEGAL_DOCUMENT_TITLES, type LegalDocumentSlug } from '@/contracts';
import { useAppLocalSearchParams } from '@/platform/router';
import { AppButton } from '@/ui/AppButton';
import { colors, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { TopBar } from '@/ui/TopBar';
import { AnnouncementMarkdownRenderer } from './AnnouncementMarkdownRenderer';
import { fetchLegalDocument } from './legalDocumentsApi';

/** A legal document as the server has it now; the copies that came with the application are for consent. */
export function LegalDocumentScreen() {
  const { slug } = useAppLocalSearchParams();
  if (isLegalDocumentSlug(slug)) return <LegalDocumentPage slug={slug} />;
  return (
    <View style={styles.page}>
      <TopBar title="协议文档" />
      <Notice>
        <Text style={styles.noticeText}>协议文档不存在。</Text>
      </Notice>
    </View>
  );
}

function buildLegalDocumentQuery(slug: LegalDocumentSlug) {
  return queryOptions({
    queryKey: ['legal-document', slug],
    queryFn: async ({ signal }) => (await fetchLegalDocument(slug, signal)).document,
  });
}

function LegalDocumentPage({ slug }: { slug: LegalDocumentSlug }) {
  const document = useQuery(buildLegalDocumentQuery(slug));
  // The cache forgets a failure once it tries again; here it stays until there is an answer.
  const isTryingAgain = document.isPending && document.isFetchedAfterMount;

  return (
    <View style={styles.page}>
      <TopBar title={document.data?.title ?? LEGAL_DOCUMENT_TITLES[slug]} />
      {document.isPending && !isTryingAgain && (
        <Notice>
          <ActivityIndicator size="large" color={colors.greenQuiet} />
          <Text style={styles.noticeText}>正在加载文档</Text>
        </Notice>
      )}
      {(document.isError || isTryingAgain) && (
        <Notice>
          <Text style={styles.noticeText}>文档加载失败，请检查网络后重试。</Text>
          <AppButton label="重新加载" loading={document.isFetching} onPress={() => void document.refetch()} />
        </Notice>
      )}
      {document.data && <DocumentCard markdown={document.data.markdown} />}
    </View>
  );
}

/** Alone it fills the page; above a document it takes only its own height. */
function Notice({ children }: { children: ReactNode }) {
  return <View style={styles.notice}>{children}</View>;
}

function DocumentCard({ markdown }: { markdown: string }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[styles.content, { paddingBottom: bottom + spacing.major }]}
    >
      <View style={styles.card}>
        <AnnouncementMarkdownRenderer markdown={markdown} />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.cream },
  notice: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.card,
    padding: spacing.page,
  },
  noticeText: { ...typography.body, color: colors.espressoSoft, textAlign: 'center' },
  content: { padding: spacing.page },
  card: {
    width: '100%',
    maxWidth: 720,
    alignSelf: 'center',
    padding: spacing.page,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
    backgroundColor: colors.foam,
    ...shadows.card,
  },
});
