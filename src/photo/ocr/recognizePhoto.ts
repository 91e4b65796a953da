import type { AskerToken } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import type { CapturedImage } from '../capture/capturedImage';
import { normalizeOcrText } from '../normalizeOcrText';
import { recognizeImageTextBase64, recognizeImageTextFromUri } from '../translationApi';

/** The parameters of "/photo-ocr-result". Fails where the picture has no text. Each attempt is one of its own. */
export async function recognizePhoto(
  accessToken: AskerToken,
  { uri, base64 }: CapturedImage,
): Promise<{ text: string; sourceLanguage: string }> {
  if (!accessToken) throw new Error('AUTH_REQUIRED');
  const request = {
    sourceLanguage: 'ru',
    targetLanguage: 'ru',
    idempotencyKey: `photo-ocr:${Date.now()}`,
  };
  const { recognizedText, sourceLanguage = 'ru' } = await (base64
    ? recognizeImageTextBase64(accessToken, base64, request)
    : recognizeImageTextFromUri(accessToken, uri, request));
  const text = normalizeOcrText(recognizedText);
  if (!text) throw new Error('EMPTY_RECOGNIZED_TEXT');
  return { text, sourceLanguage };
}

const TEXTS_BY_CODE: Record<string, string> = {
  TRANSLATION_OCR_PROVIDER_NOT_CONFIGURED: '图片文字识别服务暂未配置，请联系管理员。',
  TRANSLATION_IMAGE_STORAGE_NOT_CONFIGURED: '拍照识别图片临时存储暂未配置，请联系管理员。',
  TRANSLATION_IMAGE_UPLOAD_FAILED: '拍照图片上传失败，请稍后重试。',
  TRANSLATION_PROVIDER_ERROR: '图片文字识别服务暂不可用，请稍后重试。',
};
const TEXTS_BY_MESSAGE: Record<string, string> = {
  EMPTY_IMAGE: '未获取到照片，请重试。',
  EMPTY_RECOGNIZED_TEXT: '未识别到文字，请重新拍摄清晰的文本区域。',
};

export function ocrErrorMessage(failure: unknown): string {
  const { code = '', message = '' } = (failure ?? {}) as { code?: string; message?: string };
  const fallback =
    code === 'network-error' ? '网络连接失败，请检查网络后重试。' : '图片识别失败，请稍后重试。';
  return TEXTS_BY_CODE[code] ?? TEXTS_BY_MESSAGE[message] ?? (readLearnerMessage(failure) || fallback);
}
