import type { ComponentType, Ref } from 'react';

export type PlatformPicture = { uri: string; width: number; height: number; base64?: string };

export type PlatformCamera = {
  takePictureAsync: (options?: {
    base64?: boolean;
    quality?: number;
    skipProcessing?: boolean;
  }) => Promise<PlatformPicture>;
  pausePreview: () => Promise<void>;
  resumePreview: () => Promise<void>;
};

/** Fills its parent, cut to the parent's shape. */
export type PlatformCameraViewComponent = ComponentType<{
  ref?: Ref<PlatformCamera>;
  facing: 'back' | 'front';
  /** Pictures can be taken now. */
  onCameraReady?: () => void;
  /** It may be used, but can't be opened: another application holds it, say. */
  onMountError?: () => void;
}>;

export type PlatformCameraPermission = { granted: boolean };

/** The permission, null until it is known, and the question to the learner. */
export type UsePlatformCameraPermissions = () => readonly [
  permission: PlatformCameraPermission | null,
  request: () => Promise<PlatformCameraPermission>,
  ...rest: unknown[],
];
