export { DictionarySearchScreen as default } from '@/dictionary/DictionarySearchScreen';
