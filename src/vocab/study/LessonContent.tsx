import { QueryContent, type QueryContentProps } from '@/ui/status/QueryContent';
import { describeOutdatedLesson } from './describeOutdatedLesson';
import type { LessonAddress } from './lessonAddress';

/** What is learned in a lesson, or why there is nothing to learn. */
export function LessonContent<Data>({
  address: { source },
  ...content
}: QueryContentProps<Data> & { address: LessonAddress }) {
  const outdated = describeOutdatedLesson(source, content.query.error);
  return <QueryContent {...content} {...(outdated && { failure: outdated, failureHidesContent: true })} />;
}
