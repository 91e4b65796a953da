export { DictionaryDetailScreen as default } from '@/dictionary/wordDetail/DictionaryDetailScreen';
