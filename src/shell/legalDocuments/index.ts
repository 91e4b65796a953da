import type { BundledLegalDocumentSlug, LegalDocument } from './buildLegalDocument';
import { permissionsAndSdks } from './permissionsAndSdks';
import { personalInformation } from './personalInformation';
import { privacyPolicy } from './privacyPolicy';
import { userAgreement } from './userAgreement';

export type { BundledLegalDocumentSlug, LegalDocument } from './buildLegalDocument';

/** The documents that can be read before consent and without a network. */
export const BUNDLED_LEGAL_DOCUMENTS: { [Slug in BundledLegalDocumentSlug]: LegalDocument<Slug> } = {
  'privacy-policy': privacyPolicy,
  'user-agreement': userAgreement,
  'personal-information': personalInformation,
  'permissions-and-sdks': permissionsAndSdks,
};

/** A new version of the privacy policy or of the user agreement asks everyone for consent again. */
export const LEGAL_DOCUMENT_VERSIONS: Record<BundledLegalDocumentSlug, string> = {
  'privacy-policy': privacyPolicy.version,
  'user-agreement': userAgreement.version,
  'personal-information': personalInformation.version,
  'permissions-and-sdks': permissionsAndSdks.version,
};
