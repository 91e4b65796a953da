import type { CapturedImage } from '../capture/capturedImage';
import { normalizeOcrText } from '../normalizeOcrText';
import { translateImageBase64, translateImageFromUri } from '../translationApi';
import type { TranslateImageResponse } from '../translationRecords';
import { createTranslationSignature, type createTranslationKeys, fingerprintString } from './translationKeys';

type Languages = { sourceLanguage: string; targetLanguage: string };

/** Has a picture read and translated. Fails with "EMPTY_RECOGNIZED_TEXT" where there is nothing to translate. */
export function translatePicture(
  keys: ReturnType<typeof createTranslationKeys>,
  accessToken: string,
  { uri, base64 }: CapturedImage,
  languages: Languages,
): Promise<TranslateImageResponse> {
  const signature = createTranslationSignature('image-translation', [
    languages.sourceLanguage,
    languages.targetLanguage,
    base64 ? fingerprintString(base64) : uri,
  ]);
  return keys.send('image-translation', signature, async (idempotencyKey) => {
    const options = { ...languages, idempotencyKey };
    const answer = await (base64
      ? translateImageBase64(accessToken, base64, options)
      : translateImageFromUri(accessToken, uri, options));
    const recognizedText = normalizeOcrText(answer.recognizedText);
    // A failure of the request: under the same key the server would find nothing again.
    if (!recognizedText) throw new Error('EMPTY_RECOGNIZED_TEXT');
    return { ...answer, recognizedText };
  });
}
