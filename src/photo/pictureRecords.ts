import * as v from 'valibot';
import { textsByName } from '@/session/answers';

/** What the server is told of a picture before it comes. */
export type ImageUploadTokenRequest = { imageMimeType: string; imageSizeBytes: number; requestId?: string };

export type ImageUploadToken = v.InferOutput<typeof ImageUploadToken>;
export const ImageUploadToken = v.object({
  uploadUrl: v.string(),
  uploadHeaders: textsByName,
  objectKey: v.string(),
});

/** How a job names the picture that it is about. */
export type UploadedImageReference = {
  imageObjectKey: string;
  imageMimeType: string;
  imageSizeBytes: number;
};
