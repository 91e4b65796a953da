import { randomUUID } from 'node:crypto';
import { ApiError } from './apiError';
import type { Learner } from './learners';

type Job<Result> = { learnerId: string; reads: number; result: Promise<Result> };

/** Work that takes a while: the application asks for its result until that is there. */
export function createJobs<Result>(readsUntilDone: number) {
  const jobs = new Map<string, Job<Result>>();
  return {
    /** With this read the result is there; at 0 it comes with the first answer. Infinity: it never comes. */
    readsUntilDone,
    start(learner: Learner, result: Promise<Result>): string {
      const id = randomUUID();
      result.catch(() => {}); // Whoever reads the job is told.
      jobs.set(id, { learnerId: learner.id, reads: 0, result });
      return id;
    },
    /** Nothing while the work still goes on. */
    async read(learner: Learner, id: string, { isFirstAnswer = false } = {}): Promise<Result | undefined> {
      const job = jobs.get(id);
      if (job?.learnerId !== learner.id) throw new ApiError(404, '没有找到这个任务。', 'job-not-found');
      if (!isFirstAnswer) job.reads += 1;
      return job.reads >= this.readsUntilDone ? job.result : undefined;
    },
  };
}
