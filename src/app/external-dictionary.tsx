export { ExternalDictionaryScreen as default } from '@/dictionary/externalDictionaries/ExternalDictionaryScreen';
