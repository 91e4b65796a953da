/*
 * Answers one route with a legal document as Markdown, found by its slug in a fixed table. Some
 * texts are shared with the application's bundle and others belong to the server.
 */
import type { FastifyInstance } from 'fastify';
import { isLegalDocumentSlug, type LegalDocumentSlug } from '../../src/contracts';
import { BUNDLED_LEGAL_DOCUMENTS } from '../../src/shell/legalDocuments';
import { ApiError } from '../apiError';
import { accountDeletion } from './accountDeletion';
import { childrenPrivacy } from './childrenPrivacy';

/**
 * One date for all documents, so it has to be changed by hand when any of the texts changes.
 */
const UPDATED_AT = '2026-12-25T09:00:00+08:00';

/** Four of them come with the application too, two under other names. */
const DOCUMENTS: Record<LegalDocumentSlug, { title: string; markdown: string }> = {
  'user-agreement': BUNDLED_LEGAL_DOCUMENTS['user-agreement'],
  'privacy-policy': BUNDLED_LEGAL_DOCUMENTS['privacy-policy'],
  'account-deletion': accountDeletion,
  'third-party-sdk-list': BUNDLED_LEGAL_DOCUMENTS['permissions-and-sdks'],
  'children-privacy': childrenPrivacy,
  'personal-information-list': BUNDLED_LEGAL_DOCUMENTS['personal-information'],
};

export function registerLegalDocuments(api: FastifyInstance): void {
  api.get<{ Params: { slug: string } }>('/legal-documents/:slug', async ({ params: { slug } }) => {
    // This also narrows the slug to the keys of `DOCUMENTS`, so the look-up below finds an entry.
    if (!isLegalDocumentSlug(slug)) throw new ApiError(404, '没有这份协议文档。', 'legal-document-not-found');
    const { title, markdown } = DOCUMENTS[slug];
    return { document: { slug, title, markdown, updatedAt: UPDATED_AT } };
  });
}
