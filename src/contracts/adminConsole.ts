/*
 * Holds the fixed word lists of the admin console and derives the types from them, so that a value
 * added to a list is at once known to the compiler and to checks at run time.
 */
import { isMemberOf } from './isMemberOf';

/** The pages that an administrator may be allowed to open. */
export const ADMIN_PAGE_PERMISSIONS = [
  'dashboard',
  'dictionary',
  'dictionaryPhrases',
  'lexicalLookup',
  'dictionaryCorrections',
  'wordbooks',
  'questionBanks',
  'examPapers',
  'beginnerVillage',
  'grammarGuide',
  'dailyFollowReading',
  'announcements',
  'reading',
  'russianNews',
  'podcast',
  'users',
  'supportTickets',
  'translation',
  'imageRecognition',
  'deepseek',
  'storage',
  'aliyunSms',
  'aliyunRealtime',
  'scenarioDialogue',
  'aiDubbing',
  'readingArticleTts',
  'systemMaintenance',
  'appVersion',
  'legalDocuments',
  'providerCost',
  'telemetry',
  'apiRequestMonitoring',
] as const;
export type AdminPagePermission = (typeof ADMIN_PAGE_PERMISSIONS)[number];

/**
 * Narrows a value of unknown type, such as text read from outside, to a permission by looking it
 * up in the list above.
 */
export function isAdminPagePermission(text: unknown): text is AdminPagePermission {
  return isMemberOf(ADMIN_PAGE_PERMISSIONS, text);
}

/** What an import has changed, before it has changed anything. */
export const EMPTY_ADMIN_IMPORT_CHANGE_SUMMARY = { created: 0, updated: 0, unchanged: 0, removed: 0 };
/**
 * The object isn't "as const", so its fields are plain numbers and the type fits later counts too,
 * not just the zeros.
 */
export type AdminImportChangeSummary = typeof EMPTY_ADMIN_IMPORT_CHANGE_SUMMARY;

export const API_REQUEST_METRICS_WINDOWS = ['5m', '1h', '24h', '7d', '30d'] as const;
export const API_REQUEST_METRICS_STATUS_CLASSES = ['2xx', '3xx', '4xx', '5xx'] as const;
export const API_REQUEST_METRICS_SORTS = ['requestCount', 'averageDurationMs', 'lastRequestAt'] as const;
