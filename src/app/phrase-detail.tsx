export { PhraseDetailScreen as default } from '@/dictionary/phraseDetail/PhraseDetailScreen';
