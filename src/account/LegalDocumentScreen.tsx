import { queryOptions, useQuery } from '@tanstack/react-query';
import { View } from 'react-native';
import { isLegalDocumentSlug, LEGAL_DOCUMENT_TITLES, type LegalDocumentSlug } from '@/contracts';
import { useAppLocalSearchParams } from '@/platform/router';
import { AppButton } from '@/ui/AppButton';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { AnnouncementMarkdownRenderer } from './announcements/AnnouncementMarkdownRenderer';
import { DocumentCard } from './DocumentCard';
import { fetchLegalDocument } from './legalDocumentsApi';
import { PageLoadingNotice, PageNotice, PageNoticeText } from './PageNotice';

/** A legal document as the server has it now; the copies that came with the application are for consent. */
export function LegalDocumentScreen() {
  const { slug } = useAppLocalSearchParams();
  if (isLegalDocumentSlug(slug)) return <LegalDocumentPage slug={slug} />;
  return (
    <View style={pageStyles.page}>
      <TopBar title="协议文档" />
      <PageNotice>
        <PageNoticeText text="协议文档不存在。" />
      </PageNotice>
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
    <View style={pageStyles.page}>
      <TopBar title={document.data?.title ?? LEGAL_DOCUMENT_TITLES[slug]} />
      {document.isPending && !isTryingAgain && <PageLoadingNotice text="正在加载文档" />}
      {(document.isError || isTryingAgain) && (
        <PageNotice>
          <PageNoticeText text="文档加载失败，请检查网络后重试。" />
          <AppButton label="重新加载" loading={document.isFetching} onPress={() => void document.refetch()} />
        </PageNotice>
      )}
      {document.data && (
        <DocumentCard>
          <AnnouncementMarkdownRenderer markdown={document.data.markdown} />
        </DocumentCard>
      )}
    </View>
  );
}
