/** What the server is told of a picture before it comes. */
export type ImageUploadTokenRequest = { imageMimeType: string; imageSizeBytes: number; requestId?: string };

export type ImageUploadToken = {
  uploadUrl: string;
  uploadHeaders: Record<string, string>;
  objectKey: string;
};

/** How a job names the picture that it is about. */
export type UploadedImageReference = {
  imageObjectKey: string;
  imageMimeType: string;
  imageSizeBytes: number;
};
