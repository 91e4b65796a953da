/**
 * Defines the categories, statuses and limits of support tickets. Each list is the source of its
 * union type, and the `Record` types make the compiler demand a label for every member, so a new
 * category or status needs an edit in two places.
 */
export const SUPPORT_TICKET_CATEGORIES = ['bug', 'account', 'content', 'suggestion', 'other'] as const;
export type SupportTicketCategory = (typeof SUPPORT_TICKET_CATEGORIES)[number];

export const SUPPORT_TICKET_CATEGORY_LABELS: Record<SupportTicketCategory, string> = {
  bug: 'Bug 上报',
  account: '账号/登录问题',
  content: '学习内容问题',
  suggestion: '功能建议',
  other: '其他问题',
};

export const SUPPORT_TICKET_STATUSES = ['pending', 'handled', 'archived'] as const;
export type SupportTicketStatus = (typeof SUPPORT_TICKET_STATUSES)[number];

export const SUPPORT_TICKET_STATUS_LABELS: Record<SupportTicketStatus, string> = {
  pending: '未处理',
  handled: '已处理',
  archived: '已归档',
};

export const SUPPORT_TICKET_CONTENT_MAX_LENGTH = 2_000;
export const SUPPORT_TICKET_MAX_IMAGES = 6;
/**
 * Comes to 2,097,152 bytes.
 */
export const SUPPORT_TICKET_IMAGE_MAX_BYTES = 2 * 1024 * 1024;
export const SUPPORT_TICKET_IMAGE_MIME_TYPE = 'image/jpeg';
/** Where the object storage keeps them. */
export const SUPPORT_TICKET_IMAGE_PREFIX = 'support-ticket-images/';
