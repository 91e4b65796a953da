export type PlatformAudioSource =
  | string
  | {
      uri: string;
      /** Sent with the request for the audio. */
      headers?: Record<string, string>;
      name?: string;
      /** Fetch the whole file before playing: see `resolvePlatformAudioSourceForPlaybackAsync`. */
      downloadFirst?: boolean;
    };
