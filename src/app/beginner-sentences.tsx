export { BeginnerSentencesScreen as default } from '@/beginner/sentences/BeginnerSentencesScreen';
