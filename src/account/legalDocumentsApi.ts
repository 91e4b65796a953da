import { isLegalDocumentSlug, isRecord, type LegalDocumentSlug } from '@/contracts';
import { buildMobileApiUrl } from '@/platform/network/apiBaseUrl';
import type { ServerAnswer } from '@/platform/network/serverAnswer';
import { MobileApiError } from '@/session/apiClient';
import { mobileApiFetch } from '@/session/mobileApiFetch';

export type MobileLegalDocument = {
  slug: LegalDocumentSlug;
  title: string;
  markdown: string;
  updatedAt?: string | null;
};

export class MobileLegalDocumentApiError extends MobileApiError {
  override readonly name = 'MobileLegalDocumentApiError';
}

/** Open to everyone. Unlike other clients it never shows what a refusal says: the texts are its own. */
export async function fetchLegalDocument(
  slug: LegalDocumentSlug,
  signal?: AbortSignal,
): Promise<{ document: MobileLegalDocument }> {
  let response: ServerAnswer;
  try {
    const url = buildMobileApiUrl(`/legal-documents/${encodeURIComponent(slug)}`);
    response = await mobileApiFetch(url, { signal });
  } catch (cause) {
    const particulars = { status: 0, code: 'network-error', cause };
    throw new MobileLegalDocumentApiError('无法连接协议文档服务，请稍后重试。', particulars);
  }
  const { ok, status } = response;
  if (!ok) {
    const particulars = { status, code: 'legal-document-load-failed' };
    throw new MobileLegalDocumentApiError('协议文档加载失败，请稍后重试。', particulars);
  }
  const body: unknown = await response.json();
  if (!isRecord(body) || !isLegalDocument(body.document)) {
    const particulars = { status, code: 'legal-document-invalid-response' };
    throw new MobileLegalDocumentApiError('协议文档数据格式异常。', particulars);
  }
  return { document: body.document };
}

function isLegalDocument(value: unknown): value is MobileLegalDocument {
  if (!isRecord(value)) return false;
  const { slug, title, markdown, updatedAt } = value;
  return (
    isLegalDocumentSlug(slug) &&
    typeof title === 'string' &&
    typeof markdown === 'string' &&
    (updatedAt == null || typeof updatedAt === 'string')
  );
}
