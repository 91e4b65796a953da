/**
 * Files are named by addresses: those that the directories below begin with, and for reading also what the
 * camera, the picture picker and the recorder give (in a browser: `blob:` and `data:`).
 */
export type FileStore = {
  /** Ends in "/"; empty where the platform has none. */
  getDocumentDirectory: () => string;
  /** What lies here may vanish when the device runs out of space. Ends in "/"; empty where there is none. */
  getCacheDirectory: () => string;
  /** With `intermediates`, missing parents are made too and a directory that exists is no failure. */
  makeDirectory: (uri: string, options?: { intermediates?: boolean }) => Promise<void>;
  /** The addresses of what lies in a directory; none where it doesn't exist. */
  listDirectory: (uri: string) => Promise<string[]>;
  copyFile: (files: { from: string; to: string }) => Promise<void>;
  /** Takes the place of a file that stands there. */
  moveFile: (files: { from: string; to: string }) => Promise<void>;
  /** Deletes a file or a whole directory; one that does not exist is no failure. */
  deleteFile: (uri: string) => Promise<void>;
  getFileInfo: (uri: string) => Promise<FileInfo>;
  readFileAsBase64: (uri: string) => Promise<string>;
  writeFileAsBase64: (uri: string, base64: string) => Promise<void>;

  /**
   * An address under which a view can show the file: the file's own on a phone, a temporary one in a browser.
   * Give it back with `releaseViewUri`. The audio player needs none, it takes file addresses.
   */
  createViewUri: (uri: string) => Promise<string>;
  releaseViewUri: (viewUri: string) => void;

  /**
   * Downloads whatever the server answers: the caller judges the status. Only a complete answer ever stands at
   * `destination`. Fails with DOWNLOAD_CANCELLED_MESSAGE when the signal aborts.
   */
  downloadFile: (download: Download) => Promise<{ uri: string; status: number }>;
  /** One PUT of exactly these bytes and headers, as pre-signed addresses want it. The caller judges the status. */
  uploadFileAsBinaryFile: (upload: {
    url: string;
    fileUri: string;
    headers: Record<string, string>;
  }) => Promise<UploadAnswer>;
  uploadBase64AsBinaryFile: (upload: {
    url: string;
    base64: string;
    headers: Record<string, string>;
    tempFileName: string;
  }) => Promise<UploadAnswer>;
};

export type FileInfo = {
  exists: boolean;
  size?: number;
  /** When it was written last, in milliseconds since 1970. */
  modifiedAt?: number;
};

export type Download = {
  url: string;
  destination: string;
  headers?: Record<string, string>;
  signal?: AbortSignal;
  onProgress?: (progress: { writtenBytes: number; expectedBytes?: number }) => void;
};

export type UploadAnswer = { status: number; body: string };

/** In the cache directory, for what is being sent. An application that is killed meanwhile leaves it there. */
export const UPLOADS_FOLDER = 'uploads/';

export const DOWNLOAD_CANCELLED_MESSAGE = 'AI_DUBBING_LOCAL_DOWNLOAD_CANCELLED';
