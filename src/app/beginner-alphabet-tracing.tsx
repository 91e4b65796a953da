export { BeginnerAlphabetTracingScreen as default } from '@/beginner/alphabet/BeginnerAlphabetTracingScreen';
