export { BeginnerChallengeScreen as default } from '@/beginner/BeginnerChallengeScreen';
