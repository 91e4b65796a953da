import { readLearnerMessage } from '@/session/requestErrors';

const TEXTS: Record<string, string> = {
  TRANSLATION_QUOTA_EXHAUSTED: '今日翻译次数已用完。',
  TRANSLATION_PROVIDER_NOT_CONFIGURED: '翻译服务暂未配置。',
  TRANSLATION_OCR_PROVIDER_NOT_CONFIGURED: '图片文字识别服务暂未配置。',
  TRANSLATION_IMAGE_STORAGE_NOT_CONFIGURED: '拍照识别图片临时存储暂未配置。',
  TRANSLATION_IMAGE_UPLOAD_FAILED: '拍照图片上传失败，请稍后重试。',
  TRANSLATION_PROVIDER_ERROR: '翻译服务暂不可用。',
};

/** What the translation screen says of a failure. */
export function errorMessage(failure: unknown, fallback = '翻译失败，请稍后重试。'): string {
  const { code, message } = (failure ?? {}) as { code?: string; message?: string };
  if (code && TEXTS[code]) return TEXTS[code];
  if (message === 'EMPTY_IMAGE') return '未获取到照片。';
  return readLearnerMessage(failure) || fallback;
}

export function imageRecognitionErrorMessage(failure: unknown): string {
  const { code, message } = (failure ?? {}) as { code?: string; message?: string };
  if (message === 'EMPTY_RECOGNIZED_TEXT') {
    return '未识别到可翻译文字，请重新拍摄或选择清晰文本。';
  }
  if (code === 'TRANSLATION_PROVIDER_ERROR') return '图片文字识别服务暂不可用，请稍后重试。';
  return errorMessage(failure, '图片文字识别失败，请稍后重试。');
}
