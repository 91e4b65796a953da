import { isMemberOf } from './isMemberOf';
import { isRecord } from './isRecord';
import { refuse, type ValidationResult } from './validationResult';

/** The documents that the server serves. The texts built into the application have keys of their own. */
export const LEGAL_DOCUMENT_SLUGS = [
  'user-agreement',
  'privacy-policy',
  'account-deletion',
  'third-party-sdk-list',
  'children-privacy',
  'personal-information-list',
] as const;

export type LegalDocumentSlug = (typeof LEGAL_DOCUMENT_SLUGS)[number];

export const LEGAL_DOCUMENT_TITLES: Record<LegalDocumentSlug, string> = {
  'user-agreement': '用户协议',
  'privacy-policy': '隐私政策',
  'account-deletion': '账号注销与个人信息删除说明',
  'third-party-sdk-list': '权限与第三方 SDK 清单',
  'children-privacy': '儿童个人信息保护规则',
  'personal-information-list': '个人信息收集清单',
};

const MAX_LEGAL_DOCUMENT_LENGTH = 200_000;

export type LegalDocumentUpdate = { markdown: string; reason: string };

export function isLegalDocumentSlug(value: unknown): value is LegalDocumentSlug {
  return isMemberOf(LEGAL_DOCUMENT_SLUGS, value);
}

export function validateLegalDocumentUpdate(payload: unknown): ValidationResult<LegalDocumentUpdate> {
  if (!isRecord(payload) || typeof payload.markdown !== 'string') {
    return refuse('legal_document_invalid_payload', '协议文档格式不正确。');
  }
  const markdown = payload.markdown.trim();
  const reason = typeof payload.reason === 'string' ? payload.reason.trim() : '';

  if (markdown === '') return refuse('legal_document_empty', '协议文档正文不能为空。');
  if (markdown.length > MAX_LEGAL_DOCUMENT_LENGTH) {
    return refuse('legal_document_too_large', '协议文档正文不能超过 20 万字符。');
  }
  if (reason === '') return refuse('legal_document_reason_required', '请填写协议文档修改原因。');
  return { ok: true, value: { markdown, reason } };
}
