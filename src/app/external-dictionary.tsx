export { ExternalDictionaryScreen as default } from '@/dictionary/ExternalDictionaryScreen';
