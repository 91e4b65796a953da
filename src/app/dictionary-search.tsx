export { DictionarySearchScreen as default } from '@/dictionary/search/DictionarySearchScreen';
