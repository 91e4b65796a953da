export { BeginnerPronunciationScreen as default } from '@/beginner/phonics/BeginnerPronunciationScreen';
