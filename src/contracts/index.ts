/** The one way into the library that the application and its server share. */
export * from './appVersion';
export * from './legalDocuments';
export * from './podcastGloss';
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
export * from './russianLookup';
export * from './russianSentences';
export * from './stableKeys';
export * from './systemMaintenance';
export type { ValidationResult } from './validationResult';
