import type { ContentCorrectionEntryMode, ContentCorrectionErrorType } from '@/contracts';
import { createIdempotencyKey } from '@/ui/writes/idempotencyKeys';

/** What a report is about. */
export type ContentCorrectionTarget =
  | { type: 'dictionaryWord'; wordStableKey: string }
  | { type: 'wordCollectionItem'; collectionId: string; collectionItemId: string; questionId?: string }
  | {
      type: 'beginnerVillageVocabularyItem';
      releaseId: string;
      topicId: string;
      vocabularyItemId: string;
      questionVariantId?: string;
    }
  | { type: 'examPaperGroup'; sessionId: string; paperGroupId: string; paperQuestionId?: string };

/** What a screen opens the form with. */
export type ContentCorrectionRequest = {
  target: ContentCorrectionTarget;
  entryMode: ContentCorrectionEntryMode;
  /** The screen's own mode, such as "spelling" in the dictation. */
  contentMode?: string;
  /** Reminds the learner of what the report is about. */
  preview?: string;
};

/** The report as it is sent. */
export type ContentCorrectionSubmission = Omit<ContentCorrectionRequest, 'preview'> & {
  /** As the learner chose them, one after another. */
  errorTypes: ContentCorrectionErrorType[];
  detail: string;
  idempotencyKey: string;
};

export const CONTENT_CORRECTION_DETAIL_LIMIT = 500;

type StudiedItem = {
  /** "beginnerVillage", or any other source of wordbooks. */
  sourceType?: string;
  collectionId: string;
  collectionItemId: string;
  releaseId?: string;
  topicId?: string;
  questionId?: string;
};

/** Names a studied word; nothing when its parts are missing, and then there is nothing to report. */
export function buildVocabCorrectionTarget(item: StudiedItem): ContentCorrectionTarget | undefined {
  const collectionItemId = item.collectionItemId.trim();
  const questionId = item.questionId?.trim();
  if (item.sourceType === 'beginnerVillage') {
    const releaseId = item.releaseId?.trim();
    const topicId = item.topicId?.trim();
    if (!releaseId || !topicId || !collectionItemId) return undefined;
    return {
      type: 'beginnerVillageVocabularyItem',
      releaseId,
      topicId,
      vocabularyItemId: collectionItemId,
      ...(questionId && { questionVariantId: questionId }),
    };
  }
  const collectionId = item.collectionId.trim();
  if (!collectionId || !collectionItemId) return undefined;
  return { type: 'wordCollectionItem', collectionId, collectionItemId, ...(questionId && { questionId }) };
}

type PractisedGroup = {
  sessionId: string;
  paperGroupId: string;
  paperQuestionIds: string[];
  /** Names one question of several. */
  forcePaperQuestionId?: string;
};

/** Names a group of questions, and the question where it is the only one. */
export function buildExamPaperCorrectionTarget(group: PractisedGroup): ContentCorrectionTarget | undefined {
  const sessionId = group.sessionId.trim();
  const paperGroupId = group.paperGroupId.trim();
  if (!sessionId || !paperGroupId) return undefined;
  const [onlyId, ...otherIds] = group.paperQuestionIds;
  const paperQuestionId =
    group.forcePaperQuestionId?.trim() || (otherIds.length === 0 && onlyId?.trim()) || undefined;
  return { type: 'examPaperGroup', sessionId, paperGroupId, ...(paperQuestionId && { paperQuestionId }) };
}

/** One opened form has one key, by which the server knows a report that it has already. */
export function createContentCorrectionIdempotencyKey(target: ContentCorrectionTarget): string {
  return createIdempotencyKey('content-correction', target.type, ...identifyTarget(target));
}

function identifyTarget(target: ContentCorrectionTarget): string[] {
  switch (target.type) {
    case 'dictionaryWord':
      return [target.wordStableKey];
    case 'wordCollectionItem':
      return [target.collectionId, target.collectionItemId, target.questionId ?? 'item'];
    case 'beginnerVillageVocabularyItem':
      return [target.releaseId, target.topicId, target.vocabularyItemId, target.questionVariantId ?? 'item'];
    case 'examPaperGroup':
      return [target.sessionId, target.paperGroupId, target.paperQuestionId ?? 'group'];
  }
}

/** The first thing that is missing or wrong, in words for the learner. */
export function validateContentCorrectionForm(
  errorTypes: readonly ContentCorrectionErrorType[],
  detailText: string,
  idempotencyKey: string,
): string | undefined {
  const detail = detailText.trim();
  if (errorTypes.length === 0) return '请至少选择一种错误类型。';
  if (!detail) return '请填写详细说明。';
  if (detail.length > CONTENT_CORRECTION_DETAIL_LIMIT) return '详细说明不能超过 500 个字符。';
  if (!idempotencyKey.trim()) return '缺少纠错提交身份，请关闭后重试。';
  return undefined;
}
