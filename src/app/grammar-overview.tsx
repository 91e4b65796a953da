export { GrammarOverviewScreen as default } from '@/dictionary/grammar/GrammarOverviewScreen';
