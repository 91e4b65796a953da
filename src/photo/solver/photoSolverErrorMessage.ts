import { MobilePhotoQuestionApiError } from './photoQuestionApi';

const TEXTS: Record<string, string> = {
  PHOTO_QUESTION_IMAGE_STORAGE_NOT_CONFIGURED: '拍照图片临时存储暂未配置，请联系管理员。',
  PHOTO_QUESTION_RATE_LIMITED: '今日拍照解题次数已用完。',
  PHOTO_QUESTION_PROVIDER_NOT_CONFIGURED: '拍照解题服务暂未配置，请联系管理员。',
};

export function photoSolverErrorMessage(failure: unknown, input: 'text' | 'photo'): string {
  if (failure instanceof MobilePhotoQuestionApiError) return TEXTS[failure.code ?? ''] ?? failure.message;
  return input === 'text' ? '题目解析失败，请稍后重试。' : '拍照解题失败，请重新拍摄清晰题目。';
}
