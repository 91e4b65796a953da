export { BeginnerAlphabetDetailScreen as default } from '@/beginner/alphabet/BeginnerAlphabetDetailScreen';
