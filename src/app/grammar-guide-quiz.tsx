export { GrammarGuideQuizScreen as default } from '@/dictionary/grammar/GrammarGuideQuizScreen';
