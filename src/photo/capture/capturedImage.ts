/** A picture as the camera, the photo library or the crop editor gives it. Only cropped ones carry their `base64`, as JPEG. */
export type CapturedImage = { uri: string; width: number; height: number; base64?: string };

export type CaptureSource = 'camera' | 'library';
