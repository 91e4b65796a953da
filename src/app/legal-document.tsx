export { LegalDocumentScreen as default } from '@/account/LegalDocumentScreen';
