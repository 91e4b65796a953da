import { useRef, useState } from 'react';

import { PlatformCameraView, usePlatformCameraPermissions } from '@/platform/pictures/camera';
import type { PlatformCamera } from '@/platform/pictures/camera.types';
import { useAppFocusEffect } from '@/platform/router';
import type { CapturedImage } from './capturedImage';

const PICTURE_QUALITY = 0.35;

/**
 * The back camera: whether it may be used, its preview, and pictures of what it sees. `onFailure` hears of a camera that
 * may be used but doesn't open.
 */
export function useCamera({ onFailure }: { onFailure: () => void }) {
  const camera = useRef<PlatformCamera>(null);
  const [isReady, setIsReady] = useState(false);
  const [isInFront, setIsInFront] = useState(true);
  const [permission, requestPermission] = usePlatformCameraPermissions();

  // Another page may open over this one: nobody's camera stays on under it.
  useAppFocusEffect(() => {
    setIsInFront(true);
    return () => {
      setIsInFront(false);
      setIsReady(false);
    };
  });

  return {
    isReady,
    /** Asks the learner, unless that has been settled. */
    requestUse: async () => (permission?.granted ? permission : await requestPermission()).granted,
    /** The next preview must report anew that it is ready. */
    expectNewPreview: () => setIsReady(false),
    async takePicture(): Promise<CapturedImage | undefined> {
      if (!camera.current) return undefined;
      const picture = await captureAndFreezeCameraPreview(camera.current);
      if (!picture.uri) throw new Error('EMPTY_IMAGE');
      return picture;
    },
    resumePreview: () => void camera.current?.resumePreview().catch(() => {}),
    preview: isInFront && (
      <PlatformCameraView
        ref={camera}
        facing="back"
        onCameraReady={() => setIsReady(true)}
        onMountError={onFailure}
      />
    ),
  };
}

/** The picture stays in sight, so that the learner sees at once what was taken. */
export async function captureAndFreezeCameraPreview(camera: PlatformCamera): Promise<CapturedImage> {
  const { uri, width, height } = await camera.takePictureAsync({
    base64: false,
    quality: PICTURE_QUALITY,
    skipProcessing: false,
  });
  await camera.pausePreview().catch(() => {});
  return { uri, width, height };
}
