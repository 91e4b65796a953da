/** The one way into the library that the application and its server share. */
export * from './adminConsole';
export * from './aiDubbing';
export * from './announcements';
export * from './appVersion';
export * from './beginnerVillageReleases';
export * from './contentCorrections';
export * from './dictionaryEntries';
export * from './examPapers';
export * from './isHttpsUrl';
export * from './isMemberOf';
export * from './isRecord';
export * from './legalDocuments';
export * from './measureEditDistance';
export * from './nowIso';
export * from './onDemandTts';
export * from './photoQuestionSolving';
export * from './podcastGloss';
export * from './questionBank';
export * from './readingArticleTags';
export {
  assertReadingRichTextDocument,
  createEmptyReadingRichTextDocument,
  extractReadingArticlePlainText,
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
export * from './serverJobs';
export * from './speechProviders';
export * from './stableKeys';
export * from './supportTickets';
export * from './systemMaintenance';
export * from './telemetryErrors';
export * from './telemetryEvents';
export * from './telemetryRedaction';
export { toOneLine } from './toOneLine';
export type { ValidationResult } from './validationResult';
export * from './wordbookImport';
