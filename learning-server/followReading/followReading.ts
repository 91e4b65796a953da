import { randomUUID } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import type {
  FollowReadingAssessment,
  FollowReadingAssessmentSubmission,
  FollowReadingConfig,
  FollowReadingUploadTokenRequest,
} from '../../src/reading/followReading/followReadingRecords';
import { ApiError } from '../apiError';
import type { World } from '../world';
import { assessReading } from './assessReading';

declare module '../world' {
  interface World {
    followReading: ReturnType<typeof createFollowReading>;
  }
}

type Assessment = { learnerId: string; reads: number; scores: Promise<Omit<FollowReadingAssessment, 'id'>> };

export function createFollowReading() {
  const config: FollowReadingConfig = { enabled: true, maxRecordingMs: 60_000 };
  return { config, assessments: new Map<string, Assessment>() };
}

export function registerFollowReadingConfig(api: FastifyInstance, { followReading }: World): void {
  api.get('/follow-reading/config', async () => followReading.config);
}

type SegmentNumber = { segmentIndex?: number; cueIndex?: number };
type ItemParams = { Params: { id: string } };

type FollowReadingOptions = {
  /** What the sentence belongs to, with ":id" in it. */
  itemPath: string;
  findSentence: (id: string, segmentIndex: number) => string | undefined;
};

/** Uploads and assessments are the same for whatever has sentences. */
export function registerFollowReading(
  api: FastifyInstance,
  { learners, objects, writes, followReading }: World,
  { itemPath, findSentence }: FollowReadingOptions,
): void {
  const basePath = `${itemPath}/follow-reading`;
  const requireSentence = (id: string, { segmentIndex, cueIndex }: SegmentNumber): string => {
    const sentence = findSentence(id, segmentIndex ?? cueIndex ?? -1);
    if (sentence === undefined) throw new ApiError(404, '跟读句子不存在或已下线。', 'sentence-not-found');
    return sentence;
  };

  api.post<ItemParams & { Body: FollowReadingUploadTokenRequest }>(
    `${basePath}/upload-token`,
    async (request) => {
      learners.require(request);
      requireSentence(request.params.id, request.body);
      const { mimeType, byteSize } = request.body;
      return objects.offerUpload(request, `follow-reading/recording.${mimeType.split('/')[1]}`, {
        mimeType,
        byteSize,
      });
    },
  );

  api.post<ItemParams & { Body: FollowReadingAssessmentSubmission }>(
    `${basePath}/assessments`,
    async (request) => {
      const learner = learners.require(request);
      const sentence = requireSentence(request.params.id, request.body);
      const { objectKey, idempotencyKey } = request.body;
      const recording = objects.read(objectKey);
      if (!recording) throw new ApiError(409, '录音还没有上传，请重新录制。', 'recording-missing');
      return writes.answerOnce(learner, idempotencyKey, () => {
        const id = randomUUID();
        const scores = assessReading(recording.bytes, sentence);
        followReading.assessments.set(id, { learnerId: learner.id, reads: 0, scores });
        return { assessment: { id, status: 'queued' } };
      });
    },
  );

  api.get<{ Params: { id: string; assessmentId: string } }>(
    `${basePath}/assessments/:assessmentId`,
    async (request) => {
      const id = request.params.assessmentId;
      const assessment = followReading.assessments.get(id);
      if (assessment?.learnerId !== learners.require(request).id) {
        throw new ApiError(404, '评估任务不存在。', 'assessment-not-found');
      }
      // A real assessment takes its time too.
      assessment.reads += 1;
      const waiting = ['queued', 'processing'][assessment.reads - 1];
      return { assessment: { id, ...(waiting ? { status: waiting } : await assessment.scores) } };
    },
  );
}
