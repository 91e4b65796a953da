export { GrammarGuideDetailScreen as default } from '@/dictionary/grammar/GrammarGuideDetailScreen';
