/*
 * Takes questions as a picture or as text and solves them as jobs that the application polls. Both
 * ways end in `submit`, which starts a job or finds the earlier one under the same idempotency
 * key, and `describe` words every answer about a job. Pictures are uploaded first, with an address
 * from the token route, and are then named by their object key. Jobs and feedback stay in memory.
 */
import type { FastifyInstance } from 'fastify';
import type { ImageUploadTokenRequest, UploadedImageReference } from '../../src/photo/pictureRecords';
import type {
  PhotoQuestionImageRequest,
  PhotoQuestionTask,
  PhotoQuestionTextRequest,
} from '../../src/photo/solver/photoQuestionRecords';
import { ApiError } from '../apiError';
import { createJobs } from '../jobs';
import type { Learner } from '../learners';
import type { World } from '../world';
import { solveQuestion } from './solveQuestion';
import { offerPictureUpload, readPicture } from './translation';

declare module '../world' {
  interface World {
    photoQuestions: ReturnType<typeof createPhotoQuestions>;
  }
}

type Submission = Pick<PhotoQuestionTask, 'inputType' | 'imageMimeType'> & {
  text: string;
  idempotencyKey: string;
};

export function createPhotoQuestions() {
  // The answer to the submission does not count as a read: the first two polls say processing, the
  // third brings the result.
  return {
    jobs: createJobs<PhotoQuestionTask>(3),
    /** What learners have said of their results. */
    feedback: [] as { jobId: string; body: unknown }[],
  };
}

export function registerPhotoQuestions(api: FastifyInstance, world: World): void {
  const { photoQuestions, learners, writes, exams } = world;
  const { jobs, feedback } = photoQuestions;
  const path = '/photo-question-solving';

  api.post<{ Body: ImageUploadTokenRequest }>(`${path}/image-upload-token`, async (request) => {
    learners.require(request);
    return offerPictureUpload(world, request, request.body);
  });
  api.post<{ Body: PhotoQuestionImageRequest & UploadedImageReference }>(path, async (request) => {
    const { idempotencyKey, imageObjectKey, imageMimeType } = request.body;
    const learner = learners.require(request);
    // The picture's lines become one text, so from here on it is handled like a typed question.
    const text = readPicture(world, imageObjectKey).join('\n');
    return submit(learner, { inputType: 'image', imageMimeType, text, idempotencyKey });
  });
  api.post<{ Body: PhotoQuestionTextRequest }>(`${path}/text`, async (request) => {
    const { text, idempotencyKey } = request.body;
    return submit(learners.require(request), { inputType: 'text', text, idempotencyKey });
  });
  api.get<{ Params: { jobId: string } }>(`${path}/:jobId`, async (request) =>
    describe(learners.require(request), request.params.jobId),
  );
  api.post<{ Params: { jobId: string } }>(`${path}/:jobId/feedback`, async (request) => {
    learners.require(request);
    feedback.push({ jobId: request.params.jobId, body: request.body });
    return {};
  });

  function submit(learner: Learner, { text, idempotencyKey, ...input }: Submission) {
    // Checked before the key is used, so an empty question leaves no job behind and the same key
    // can be sent again.
    if (!text.trim()) throw new ApiError(400, '没有读到题目，请重新拍摄清晰题目。', 'PHOTO_QUESTION_EMPTY');
    const createdAt = new Date().toISOString();
    // Being async, it turns an error while solving into a rejected promise, which reaches the
    // learner with the read that would have brought the result.
    const solve = async (): Promise<PhotoQuestionTask> => ({
      ...input,
      jobId: '',
      status: 'completed',
      recognizedText: text,
      createdAt,
      completedAt: new Date().toISOString(),
      result: solveQuestion(text, exams.listPapers()),
    });
    // A repeated key returns the first job's id and solves nothing anew, even if the text differs.
    // `jobs.start` makes the id only after `solve()` was called, hence the empty `jobId` above,
    // which `describe` fills in.
    const jobId = writes.answerOnce(learner, idempotencyKey, () => jobs.start(learner, solve()));
    return describe(learner, jobId, true);
  }

  // A job of another learner is refused by `jobs.read` with the same 404 as an unknown one.
  async function describe(learner: Learner, jobId: string, isFirstAnswer = false) {
    const task = await jobs.read(learner, jobId, { isFirstAnswer });
    return task ? { ...task, jobId } : { jobId, status: 'processing' };
  }
}
