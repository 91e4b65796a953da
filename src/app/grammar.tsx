export { GrammarScreen as default } from '@/dictionary/grammar/GrammarScreen';
