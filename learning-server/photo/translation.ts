/*
 * Serves translation of typed text and of pictures, and keeps count of the characters each learner
 * uses in a day. A request starts a job through writes.answerOnce and is answered by describeJob,
 * either with the result or with "processing"; after that the learner asks for the job by its id.
 * Pictures are first turned into lines by readPicture, then handled by the function that the route
 * passes to startPictureJob. The quota, the limits and the jobs live in the object from
 * createTranslation, which the routes reach through the world.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { ImageUploadTokenRequest, UploadedImageReference } from '../../src/photo/pictureRecords';
import type {
  TranslateImageRequest,
  TranslateTextRequest,
  TranslationJob,
  TranslationLanguageList,
  TranslationQuota,
  TranslationResult,
} from '../../src/photo/translationRecords';
import { ApiError } from '../apiError';
import { createJobs } from '../jobs';
import type { Learner } from '../learners';
import type { World } from '../world';
import { recognizeSamplePicture } from './samplePictures';
import { translate } from './translate';

declare module '../world' {
  interface World {
    translation: ReturnType<typeof createTranslation>;
  }
}

type LanguageCode = 'ru' | 'zh';
type PictureJob = TranslateImageRequest & UploadedImageReference;

const LANGUAGES: TranslationLanguageList = {
  languages: [
    { code: 'ru', name: '俄语', type: 'both', enabled: true },
    { code: 'zh', name: '中文', type: 'both', enabled: true },
  ],
  defaultSourceLanguage: 'zh',
  defaultTargetLanguage: 'ru',
};

export function createTranslation() {
  // Held in memory only, so a restart gives everyone the full quota again.
  const charactersByDay = new Map<string, number>();
  // The day is part of the key, in the server's time zone. A new day thus starts at zero without
  // any reset.
  const nameDay = (learner: Learner) => `${learner.id} ${new Date().toDateString()}`;
  return {
    jobs: createJobs<TranslationResult>(1),
    dailyCharacterLimit: 5_000,
    perRequestCharacterLimit: 1_000,
    /** What tests let it read on a picture that is none of the samples. Empty: a picture without text. */
    unknownPictureText: undefined as string | undefined,

    // Reads the limits through this, so it must be called as a method of the object; a limit
    // changed at run time counts at once.
    describeQuota(learner: Learner): TranslationQuota {
      const used = charactersByDay.get(nameDay(learner)) ?? 0;
      // The limit may have been lowered below what is already used, which would otherwise give a
      // negative number.
      return {
        remainingCharacterCount: Math.max(0, this.dailyCharacterLimit - used),
        perRequestCharacterLimit: this.perRequestCharacterLimit,
      };
    },
    // Throws before it counts, so a refused request costs nothing. With 4,800 of 5,000 used, 200
    // more characters pass and leave 0, while 201 are refused with 429.
    useCharacters(learner: Learner, count: number) {
      const { remainingCharacterCount = 0 } = this.describeQuota(learner);
      if (count > remainingCharacterCount) {
        throw new ApiError(429, '今日翻译字符额度不足。', 'TRANSLATION_QUOTA_EXHAUSTED');
      }
      charactersByDay.set(nameDay(learner), (charactersByDay.get(nameDay(learner)) ?? 0) + count);
    },
  };
}

export function registerTranslation(api: FastifyInstance, world: World): void {
  const { translation, learners, writes, dictionary } = world;
  const { jobs } = translation;

  api.get('/translation/languages', async () => LANGUAGES);
  api.get('/translation/quota', async (request) => ({
    quota: translation.describeQuota(learners.require(request)),
  }));
  api.post<{ Body: ImageUploadTokenRequest }>('/translation/image-upload-token', async (request) => {
    learners.require(request);
    return offerPictureUpload(world, request, request.body);
  });

  api.post<{ Body: TranslateTextRequest }>('/translation/translate', async (request) => {
    const learner = learners.require(request);
    const { text, idempotencyKey } = request.body;
    // The length is that of the untrimmed text, the same number that is charged below.
    if (!text.trim() || text.length > translation.perRequestCharacterLimit) {
      throw new ApiError(400, '请输入不超过字符上限的文本。', 'TRANSLATION_VALIDATION_ERROR');
    }
    // The charge stands inside the callback, so a request for which answerOnce does not run it is
    // not charged. It also comes before the start: when the quota is spent, the error leaves the
    // callback and no job begins.
    const id = writes.answerOnce(learner, idempotencyKey, () => {
      translation.useCharacters(learner, text.length);
      return jobs.start(learner, translateText(request.body));
    });
    return describeJob(learner, id, true);
  });

  api.post<{ Body: PictureJob }>('/translation/image-translate', async (request) => {
    const learner = learners.require(request);
    // The function is async, so a spent quota rejects the promise handed to jobs.start; unlike in
    // the text route, it does not throw inside the answerOnce callback.
    return startPictureJob(learner, request.body, async (lines) => {
      const recognizedText = lines.join('\n');
      translation.useCharacters(learner, recognizedText.length);
      // From zh to ru, the other language is zh; from ru to zh, it is zh as well. Only when both
      // are ru does the text come back as it was read.
      const { sourceLanguage, targetLanguage } = request.body;
      // Whoever translates from Chinese and photographs a Russian text wants to read it in Chinese.
      const other = targetLanguage === 'ru' ? sourceLanguage : targetLanguage;
      // Empty text stays empty without a call to translate. The source is reported as ru, whatever
      // the request named.
      return {
        inputMode: 'image',
        recognizedText,
        translatedText: recognizedText && (await translateInto(recognizedText, 'ru', other)),
        sourceLanguage: 'ru',
      };
    });
  });

  // Only reads the picture, so it uses no characters of the quota.
  api.post<{ Body: PictureJob }>('/translation/image-recognize', async (request) =>
    startPictureJob(learners.require(request), request.body, async (lines) => ({
      inputMode: 'image',
      recognizedText: lines.join('\n'),
      sourceLanguage: 'ru',
    })),
  );

  api.get<{ Params: { id: string } }>('/translation/jobs/:id', async (request) =>
    describeJob(learners.require(request), request.params.id),
  );
  // For a client that has stopped waiting. A job that has finished meanwhile is still returned as
  // completed. The failure is only in this reply: the job is neither stopped nor marked, and
  // asking for it later can still bring the result.
  api.post<{ Params: { id: string } }>('/translation/jobs/:id/timeout', async (request) => {
    const job = await describeJob(learners.require(request), request.params.id);
    if (job.status === 'completed') return job;
    return { ...job, status: 'failed', errorCode: 'TRANSLATION_JOB_TIMEOUT' };
  });

  async function describeJob(learner: Learner, id: string, isFirstAnswer = false): Promise<TranslationJob> {
    const result = await jobs.read(learner, id, { isFirstAnswer });
    if (!result) return { jobId: id, status: 'processing' };
    // What is left now: an answer that is asked for again may be an old one.
    const quota = translation.describeQuota(learner);
    return { jobId: id, status: 'completed', result: { ...result, quota } };
  }

  function startPictureJob(
    learner: Learner,
    { imageObjectKey, idempotencyKey }: PictureJob,
    act: (lines: string[]) => Promise<TranslationResult>,
  ) {
    // Comes before answerOnce, so a picture that is missing or cannot be read fails the request
    // before any job is started.
    const lines = readPicture(world, imageObjectKey);
    const id = writes.answerOnce(learner, idempotencyKey, () => jobs.start(learner, act(lines)));
    return describeJob(learner, id, true);
  }

  async function translateText({
    text,
    sourceLanguage,
    targetLanguage,
  }: TranslateTextRequest): Promise<TranslationResult> {
    return { inputMode: 'text', translatedText: await translateInto(text, sourceLanguage, targetLanguage) };
  }

  // Equal languages give the text back untouched, without a look into the dictionary.
  async function translateInto(text: string, from: string, to: string): Promise<string> {
    return from === to ? text : translate(dictionary.words, text, from as LanguageCode);
  }
}

/** For every feature that is sent pictures. */
export function offerPictureUpload(
  { objects }: World,
  request: FastifyRequest,
  { imageMimeType, imageSizeBytes }: ImageUploadTokenRequest,
) {
  // The file ending is the second half of the type: image/png becomes pictures/picture.png.
  return objects.offerUpload(request, `pictures/picture.${imageMimeType.split('/')[1]}`, {
    mimeType: imageMimeType,
    byteSize: imageSizeBytes,
  });
}

/** The lines that a picture shows; none where it shows no text. */
export function readPicture({ objects, translation }: World, objectKey: string): string[] {
  const picture = objects.read(objectKey);
  if (!picture) throw new ApiError(409, '图片还没有上传，请重新提交。', 'picture-missing');
  const sample = recognizeSamplePicture(picture.bytes);
  if (sample) return sample.lines.map(({ russian }) => russian);
  // Compared with undefined because an empty text is a valid setting: it gives one empty line,
  // which joins back to an empty text instead of ending in the error below.
  if (translation.unknownPictureText !== undefined) return translation.unknownPictureText.split('\n');
  throw new ApiError(422, '这里只能识别自带的示例图片，读不出这张图片上的文字。', 'PICTURE_UNKNOWN');
}
