export { ChineseLookupScreen as default } from '@/dictionary/chineseLookup/ChineseLookupScreen';
