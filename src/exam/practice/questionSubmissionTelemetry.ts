import type { ExamPaperAttempt } from '../examPaperRecords';

type AnsweredGroup = { attempts: ExamPaperAttempt[]; durationMs: number; questionTypes: string[] };

/** Says how a group went, without a word of what was asked or answered. */
export function buildQuestionSubmissionTelemetry({ attempts, durationMs, questionTypes }: AnsweredGroup) {
  const [questionType = 'unknown', ...otherTypes] = new Set(questionTypes);
  const isComplete = questionTypes.length > 0 && attempts.length === questionTypes.length;
  return {
    actionName: 'question.answer.submit',
    screenName: 'question-practice',
    properties: {
      questionType: otherTypes.length > 0 ? 'mixed' : questionType,
      correct: isComplete && attempts.every(({ correctness }) => correctness === 'correct'),
      durationBucket: getDurationBucket(durationMs),
    },
  };
}

function getDurationBucket(durationMs: number): string {
  if (durationMs < 30_000) return 'lt_30s';
  if (durationMs < 60_000) return '30_59s';
  return durationMs < 180_000 ? '1_2m' : 'gte_3m';
}
