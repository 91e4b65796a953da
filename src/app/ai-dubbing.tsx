export { AiDubbingScreen as default } from '@/dubbing/AiDubbingScreen';
