/**
 * The one way into the library that the application and its server share. A module whose names are listed here
 * runs when one of them is first used; all others run at every start.
 */
export {
  ADMIN_PAGE_PERMISSIONS,
  API_REQUEST_METRICS_SORTS,
  API_REQUEST_METRICS_STATUS_CLASSES,
  API_REQUEST_METRICS_WINDOWS,
  EMPTY_ADMIN_IMPORT_CHANGE_SUMMARY,
  isAdminPagePermission,
  type AdminImportChangeSummary,
  type AdminPagePermission,
} from './adminConsole';
export * from './aiDubbing';
export {
  ANNOUNCEMENT_BODY_IMAGE_PREFIX,
  ANNOUNCEMENT_CAROUSEL_IMAGE_PREFIX,
  ANNOUNCEMENT_INTERNAL_IMAGE_SCHEME,
  ANNOUNCEMENT_MARKDOWN_IMAGE_TTL_SECONDS,
  ANNOUNCEMENT_PLATFORMS,
  ANNOUNCEMENT_STATUSES,
  extractAnnouncementInternalImagePaths,
  isAnnouncementInternalImagePath,
  isSafeAnnouncementLink,
  normalizeAnnouncementMarkdownUrl,
  stripAnnouncementInternalImageScheme,
  toAnnouncementInternalImagePath,
  validateAnnouncementMarkdown,
  type AnnouncementPlatform,
  type AnnouncementValidation,
} from './announcements';
export { APP_ROUTES, appTabs, isAppRouteName, type AppRouteName, type AppTabDefinition } from './appRoutes';
export * from './appVersion';
export {
  BEGINNER_VILLAGE_EXPECTED_COUNTS,
  BEGINNER_VILLAGE_TTS_PLAN_VERSION,
  BEGINNER_VILLAGE_TTS_QUEUE_NAME,
  BEGINNER_VILLAGE_WORKSHEETS,
} from './beginnerVillageReleases';
export * from './contentCorrections';
export * from './dictionaryEntries';
export * from './examPapers';
export * from './isHttpsUrl';
export * from './isMemberOf';
export * from './isRecord';
export * from './legalDocuments';
export * from './measureEditDistance';
export { nowIso } from './nowIso';
export * from './onDemandTts';
export {
  PHOTO_QUESTION_SOLVING_PROMPT_VERSION,
  PHOTO_QUESTION_SOLVING_SCHEMA_VERSION,
} from './photoQuestionSolving';
export * from './podcastGloss';
export * from './questionBank';
export * from './readingArticleTags';
export {
  assertReadingRichTextDocument,
  createEmptyReadingRichTextDocument,
  extractReadingArticlePlainText,
  readRichTextDocument,
  type ReadingRichTextDocument,
  type ReadingRichTextMark,
  type ReadingRichTextNode,
  type ReadingRichTextNodeType,
  type ReadingRichTextValidation,
  validateReadingRichTextDocument,
} from './readingRichText';
export * from './readingSourceSegments';
export * from './readingTranslations';
export { removeRussianAccents } from './russianAccents';
export * from './russianLookup';
export * from './russianSentences';
export * from './russianTextTokens';
export * from './scenarioDialogue';
export * from './scenarioDialogueFixedReplies';
export * from './scenarioDialogueVoices';
export {
  ACCOUNT_DELETION_CLEANUP_ITEM_JOB_NAME,
  ACCOUNT_DELETION_CLEANUP_QUEUE_NAME,
  ACCOUNT_DELETION_CLEANUP_SCAN_JOB_NAME,
  AI_PROVIDER_JOB_QUEUE_NAME,
  decideWorkerRecovery,
  HELLO_QUEUE_NAME,
  type WorkerRecovery,
} from './serverJobs';
export * from './speechProviders';
export * from './stableKeys';
export {
  SUPPORT_TICKET_CATEGORIES,
  SUPPORT_TICKET_CATEGORY_LABELS,
  SUPPORT_TICKET_CONTENT_MAX_LENGTH,
  SUPPORT_TICKET_IMAGE_MAX_BYTES,
  SUPPORT_TICKET_IMAGE_MIME_TYPE,
  SUPPORT_TICKET_IMAGE_PREFIX,
  SUPPORT_TICKET_MAX_IMAGES,
  SUPPORT_TICKET_STATUS_LABELS,
  SUPPORT_TICKET_STATUSES,
  type SupportTicketCategory,
  type SupportTicketStatus,
} from './supportTickets';
export * from './systemMaintenance';
export { normalizeTelemetryErrorMessage, sanitizeTelemetryStack } from './telemetryErrors';
export {
  isAllowedTelemetryEventName,
  isAllowedTelemetryScreenName,
  isTelemetryErrorEventType,
  isTelemetryEventName,
  isValidTelemetryActionName,
  normalizeTelemetryDateRange,
  normalizeTelemetryScreenName,
  sanitizeTelemetryProperties,
  TELEMETRY_EVENT_PROPERTY_ALLOWLIST,
  TELEMETRY_EVENT_TYPES,
  TELEMETRY_LIMITS,
  TELEMETRY_SCREEN_NAMES,
  type TelemetryEventType,
  type TelemetryScreenName,
} from './telemetryEvents';
export {
  decodeBase64UrlAscii,
  isTelemetryJwt,
  safelyDecodeTelemetryKey,
  sanitizeTelemetryString,
} from './telemetryRedaction';
export { replaceEnclosed } from './replaceEnclosed';
export { toOneLine } from './toOneLine';
export type { ValidationResult } from './validationResult';
export * from './vocabPracticeModes';
export {
  effectiveWordbookImportStress,
  importRowError,
  inferWordbookImportItemType,
  normalizeWordbookImportDisplayText,
  validateWordbookImportSourceRow,
  VOCAB_CHOICE_GENERATION_QUEUE_NAME,
  VOCAB_CHOICE_OPTION_KEYS,
  WORDBOOK_FAVORITES_STUDY_BOOK_ID,
  WORDBOOK_IMPORT_CLEANUP_QUEUE_NAME,
  WORDBOOK_IMPORT_COMMIT_QUEUE_NAME,
  WORDBOOK_IMPORT_LOOKUP_BATCH_SIZE,
  WORDBOOK_IMPORT_MAX_ROWS,
  WORDBOOK_IMPORT_PREVIEW_BATCH_SIZE,
  WORDBOOK_IMPORT_PREVIEW_LEASE_MS,
  WORDBOOK_IMPORT_PREVIEW_QUEUE_NAME,
  wordbookImportChunks,
  wordbookImportCommitJobId,
  wordbookImportInspectionErrors,
  wordbookImportPreviewJobId,
  wordbookImportSourceStress,
  wordbookLessonIdentity,
  type WordbookImportItemType,
  type WordbookImportRowIssue,
  type WordbookImportSourceRow,
} from './wordbookImport';
