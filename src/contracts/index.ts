/** The one way into the library that the application and its server share. */
export * from './appVersion';
export * from './legalDocuments';
export * from './stableKeys';
export * from './systemMaintenance';
export type { ValidationResult } from './validationResult';
