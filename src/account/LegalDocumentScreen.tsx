import { queryOptions, useQuery } from '@tanstack/react-query';
import { View } from 'react-native';
import { isLegalDocumentSlug, LEGAL_DOCUMENT_TITLES, type LegalDocumentSlug } from '@/contracts';
import { useAppLocalSearchParams } from '@/platform/router';
import { PageStatus } from '@/ui/status/PageStatus';
import { pageStyles } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/status/QueryContent';
import { TopBar } from '@/ui/TopBar';
import { accountQueryKeys } from './accountQueryKeys';
import { AnnouncementMarkdownRenderer } from './announcements/AnnouncementMarkdownRenderer';
import { DocumentCard } from './DocumentCard';
import { fetchLegalDocument } from './legalDocumentsApi';

/** A legal document as the server has it now; the copies that came with the application are for consent. */
export function LegalDocumentScreen() {
  const { slug } = useAppLocalSearchParams();
  if (isLegalDocumentSlug(slug)) return <LegalDocumentPage slug={slug} />;
  return (
    <View style={pageStyles.page}>
      <TopBar title="协议文档" />
      <PageStatus title="协议文档不存在。" />
    </View>
  );
}

function buildLegalDocumentQuery(slug: LegalDocumentSlug) {
  return queryOptions({
    queryKey: accountQueryKeys.legalDocument(slug),
    queryFn: async ({ signal }) => (await fetchLegalDocument(slug, signal)).document,
  });
}

const LOADING_FAILURE = { title: '文档加载失败，请检查网络后重试。', retryLabel: '重新加载' };

function LegalDocumentPage({ slug }: { slug: LegalDocumentSlug }) {
  const document = useQuery(buildLegalDocumentQuery(slug));
  // The cache forgets a failure once it tries again; here it stays until there is an answer.
  const isTryingAgain = document.isPending && document.isFetchedAfterMount;
  const error = isTryingAgain ? new Error('still without an answer') : document.error;

  return (
    <View style={pageStyles.page}>
      <TopBar title={document.data?.title ?? LEGAL_DOCUMENT_TITLES[slug]} />
      <QueryContent
        query={{ ...document, error }}
        waiting={{ title: '正在加载文档' }}
        failure={LOADING_FAILURE}
      >
        {({ markdown }) => (
          <DocumentCard>
            <AnnouncementMarkdownRenderer markdown={markdown} />
          </DocumentCard>
        )}
      </QueryContent>
    </View>
  );
}
