import type { ExamPaperSubmissionResult } from '../examPaperRecords';
import { fetchExamPaperPracticeGroup, MobileExamPaperApiError, submitExamPaperGroup } from '../examPapersApi';
import { isSubmissionOf } from './practiceAnswers';

type GroupAnswers = Parameters<typeof submitExamPaperGroup>[1];

/**
 * Submits a group. Where the reply is lost, the group itself tells whether the answers have arrived: the learner would
 * go on changing what is being graded already.
 */
export async function sendAnswers(
  accessToken: string,
  groupId: string,
  answers: GroupAnswers,
): Promise<ExamPaperSubmissionResult> {
  try {
    return await submitExamPaperGroup(accessToken, answers);
  } catch (failure) {
    if (!isReplyLost(failure)) throw failure;
    const view = await fetchExamPaperPracticeGroup(accessToken, answers.sessionId, groupId).catch(() => null);
    const submission = view?.latestSubmission;
    // An earlier attempt may have arrived, whose answers the learner has changed since.
    if (!submission || !isSubmissionOf(submission, answers.answers)) throw failure;
    return { ...view, submission };
  }
}

/** No reply, an unreadable one, or a breakdown on the way. A refusal says plainly that nothing was taken. */
function isReplyLost(failure: unknown): boolean {
  return failure instanceof MobileExamPaperApiError && (failure.status < 400 || failure.status >= 500);
}
