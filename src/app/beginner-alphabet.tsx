export { BeginnerAlphabetScreen as default } from '@/beginner/alphabet/BeginnerAlphabetScreen';
