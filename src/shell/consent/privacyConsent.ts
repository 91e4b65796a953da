import { LEGAL_DOCUMENT_VERSIONS } from '@/shell/legalDocuments';
import { readPrivacyConsentRecordValue, savePrivacyConsentRecordValue } from '@/storage/secureRecords';

export const PRIVACY_CONSENT_SCHEMA_VERSION = 1;

/** A new version of either document asks every learner again. */
export const REQUIRED_PRIVACY_CONSENT = {
  privacyPolicyVersion: LEGAL_DOCUMENT_VERSIONS['privacy-policy'],
  userAgreementVersion: LEGAL_DOCUMENT_VERSIONS['user-agreement'],
};

export type PrivacyConsentRecord = {
  schemaVersion: typeof PRIVACY_CONSENT_SCHEMA_VERSION;
  privacyPolicyVersion: string;
  userAgreementVersion: string;
  /** ISO 8601, UTC. */
  acceptedAt: string;
};

/** The learner's agreement to the documents in force, or none. */
export async function readPrivacyConsent(): Promise<PrivacyConsentRecord | null> {
  const text = await readPrivacyConsentRecordValue();
  if (!text) return null;
  try {
    const record: unknown = JSON.parse(text);
    return isValidPrivacyConsentRecord(record) ? record : null;
  } catch {
    return null;
  }
}

export async function acceptPrivacyConsent(now = new Date()): Promise<PrivacyConsentRecord> {
  const record: PrivacyConsentRecord = {
    schemaVersion: PRIVACY_CONSENT_SCHEMA_VERSION,
    ...REQUIRED_PRIVACY_CONSENT,
    acceptedAt: now.toISOString(),
  };
  await savePrivacyConsentRecordValue(JSON.stringify(record));
  return record;
}

export function isValidPrivacyConsentRecord(value: unknown): value is PrivacyConsentRecord {
  if (typeof value !== 'object' || value === null) return false;
  const record = value as Partial<Record<keyof PrivacyConsentRecord, unknown>>;
  return (
    record.schemaVersion === PRIVACY_CONSENT_SCHEMA_VERSION &&
    record.privacyPolicyVersion === REQUIRED_PRIVACY_CONSENT.privacyPolicyVersion &&
    record.userAgreementVersion === REQUIRED_PRIVACY_CONSENT.userAgreementVersion &&
    typeof record.acceptedAt === 'string' &&
    Number.isFinite(Date.parse(record.acceptedAt))
  );
}
