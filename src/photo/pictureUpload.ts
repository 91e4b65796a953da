import { base64ByteLength } from '@/platform/files/base64ByteLength';
import { uploadBase64AsBinaryFile } from '@/platform/files/fileStore';
import type { UploadAnswer } from '@/platform/files/fileStore.types';
import type { ImageUploadToken, ImageUploadTokenRequest, UploadedImageReference } from './pictureRecords';

export type PictureService = {
  requestToken: (request: ImageUploadTokenRequest) => Promise<ImageUploadToken>;
  /** The failure for a store that refuses the picture. */
  createRefusal: (status: number) => Error;
};

/**
 * A picture never travels in a request: its bytes go to the object store, under an address that is signed for exactly
 * the given headers and knows nothing of the learner's token.
 */
export async function uploadPicture(
  { requestToken, createRefusal }: PictureService,
  picture: ImageUploadTokenRequest,
  put: (target: { url: string; headers: Record<string, string> }) => Promise<UploadAnswer>,
): Promise<UploadedImageReference> {
  const { uploadUrl, uploadHeaders, objectKey } = await requestToken(picture);
  const { status } = await put({ url: uploadUrl, headers: uploadHeaders });
  if (status < 200 || status > 299) throw createRefusal(status);
  const { imageMimeType, imageSizeBytes } = picture;
  return { imageObjectKey: objectKey, imageMimeType, imageSizeBytes };
}

/** `name` begins the temporary file's name on the phone. */
export function uploadBase64Picture(
  service: PictureService,
  given: { base64: string; imageMimeType?: string; requestId?: string; name: string },
): Promise<UploadedImageReference> {
  const { requestId, name } = given;
  const base64 = stripDataUrlPrefix(given.base64);
  const imageMimeType = normalizeImageMimeType(given.imageMimeType);
  const tempFileName = `${name}-${requestId || Date.now()}${imageExtension(imageMimeType)}`;
  return uploadPicture(
    service,
    { imageMimeType, imageSizeBytes: base64ByteLength(base64), requestId },
    (target) => uploadBase64AsBinaryFile({ ...target, base64, tempFileName }),
  );
}

/** "data:image/jpeg;base64,/9j/…" begins with what is no part of the picture. */
export function stripDataUrlPrefix(text: string): string {
  return text.slice(text.indexOf(',') + 1).replace(/\s/g, '');
}

/** The server reads three kinds of pictures; what names itself otherwise is taken for the commonest. */
export function normalizeImageMimeType(mimeType = ''): string {
  const type = mimeType.trim().toLowerCase();
  return type === 'image/png' || type === 'image/webp' ? type : 'image/jpeg';
}

export function mimeTypeFromUri(uri: string): string {
  const [, extension] = /\.(png|webp)$/i.exec(uri) ?? [];
  return normalizeImageMimeType(`image/${extension}`);
}

function imageExtension(mimeType: string): string {
  return { 'image/png': '.png', 'image/webp': '.webp' }[mimeType] ?? '.jpg';
}
