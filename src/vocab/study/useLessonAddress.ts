import { useAppLocalSearchParams } from '@/platform/router';
import { type LessonAddress, readLessonAddress } from './lessonAddress';

/** The lesson that this screen's route leads to. */
export const useLessonAddress = (): LessonAddress => readLessonAddress(useAppLocalSearchParams());
