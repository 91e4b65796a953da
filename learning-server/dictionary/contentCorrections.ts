/*
 * Takes a learner's report about a piece of content, checks it and keeps it in the dictionary's
 * list of corrections. A fault in the body is answered with 400 and a dictionary word that isn't
 * found with 404, both before anything is stored.
 */
import type { FastifyInstance } from 'fastify';
import {
  CONTENT_CORRECTION_ENTRY_MODE_LABELS,
  isContentCorrectionErrorTypeForTarget,
} from '../../src/contracts';
import { ApiError } from '../apiError';
import type { World } from '../world';

const DETAIL_LIMIT = 500;

/** What names the content that a report is about. */
const TARGET_FIELDS: Record<string, string[]> = {
  dictionaryWord: ['wordStableKey'],
  wordCollectionItem: ['collectionId', 'collectionItemId'],
  beginnerVillageVocabularyItem: ['releaseId', 'topicId', 'vocabularyItemId'],
  examPaperGroup: ['sessionId', 'paperGroupId'],
};

/**
 * Describes the body to the compiler only; the route has no schema, so `findFault` allows for
 * missing fields.
 */
export type ContentCorrection = {
  target: { type: string } & Record<string, string>;
  entryMode: string;
  contentMode?: string;
  errorTypes: string[];
  detail: string;
  idempotencyKey: string;
};

/** Reports of errors in words, wordbooks, the beginner village and exam papers. */
export function registerContentCorrections(
  api: FastifyInstance,
  { dictionary, learners, writes }: World,
): void {
  api.post<{ Body: ContentCorrection }>('/content-corrections', async (request) => {
    const learner = learners.require(request);
    const correction = request.body;
    const fault = findFault(correction);
    if (fault) throw new ApiError(400, fault, 'content-correction-invalid');
    const { type, wordStableKey = '' } = correction.target;
    // Only dictionary words are looked up; for other targets it is enough that their fields are
    // filled.
    if (type === 'dictionaryWord' && !dictionary.words.findByKey(wordStableKey)) {
      throw new ApiError(404, '纠错内容已更新或不存在，请返回后重试。', 'content-correction-target-missing');
    }
    // Comes after the checks, so a refused report doesn't hand in its key.
    return writes.answerOnce(learner, correction.idempotencyKey, () => {
      dictionary.corrections.push(correction);
      return { status: 'pending' };
    });
  });
}

function findFault({ target, entryMode, errorTypes, detail, idempotencyKey }: ContentCorrection) {
  // Stays undefined for a missing target or an unlisted type such as "song", which the next line
  // refuses.
  const fields = TARGET_FIELDS[target?.type];
  if (!fields?.every((field) => target[field]?.trim())) return '缺少纠错对象。';
  if (!(entryMode in CONTENT_CORRECTION_ENTRY_MODE_LABELS)) return '纠错入口无效。';
  // Has to precede the check of each type, since `every` is true of an empty list.
  if (!errorTypes?.length) return '请至少选择一种错误类型。';
  if (!errorTypes.every((type) => isContentCorrectionErrorTypeForTarget(target, type)))
    return '错误类型无效。';
  // Blank text is refused, but the length counts outer spaces too: 500 pass, 501 don't.
  if (!detail?.trim() || detail.length > DETAIL_LIMIT) return `详细说明应为 1 至 ${DETAIL_LIMIT} 个字符。`;
  return idempotencyKey?.trim() ? undefined : '缺少纠错提交身份。';
}
