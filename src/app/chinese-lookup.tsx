export { ChineseLookupScreen as default } from '@/dictionary/ChineseLookupScreen';
