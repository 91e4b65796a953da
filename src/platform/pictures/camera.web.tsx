import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import type {
  PlatformCameraPermission,
  PlatformCameraViewComponent,
  PlatformPicture,
  UsePlatformCameraPermissions,
} from './camera.types';
import { logDevError } from '../devLog';
import { readFileAsBase64 } from '../files/fileStore';

export const usePlatformCameraPermissions: UsePlatformCameraPermissions = () => {
  const [permission, setPermission] = useState<PlatformCameraPermission | null>(null);
  useEffect(() => {
    navigator.permissions
      .query({ name: 'camera' as PermissionName })
      .then(({ state }) => setPermission({ granted: state === 'granted' }))
      .catch(() => setPermission({ granted: false })); // Not every browser can tell without asking.
  }, []);

  const request = async () => {
    const answer = await openCamera('back').then(
      (stream) => (closeCamera(stream), { granted: true }),
      // A camera that is missing, or taken by another application, may be used all the same.
      (failure: Error) => ({ granted: failure.name !== 'NotAllowedError' }),
    );
    setPermission(answer);
    return answer;
  };
  return [permission, request];
};

/**
 * expo-camera's view for browsers shows a computer's camera mirrored, so that a text in front of it can't be
 * read, and takes small pictures.
 */
export const PlatformCameraView: PlatformCameraViewComponent = ({
  ref,
  facing,
  onCameraReady,
  onMountError,
}) => {
  const video = useRef<HTMLVideoElement>(null);
  const reportFailure = useEffectEvent((failure: unknown) => {
    logDevError('camera', failure);
    onMountError?.();
  });

  useEffect(() => {
    let isOpen = true;
    const opening = openCamera(facing);
    opening
      .then((stream) => {
        if (isOpen && video.current) video.current.srcObject = stream;
      })
      .catch((failure: unknown) => isOpen && reportFailure(failure));
    return () => {
      isOpen = false;
      opening.then(closeCamera).catch(() => {});
    };
  }, [facing]);

  useImperativeHandle(
    ref,
    () => ({
      takePictureAsync: async (options) => {
        const picture = await takePicture(video.current!, options?.quality);
        return options?.base64 ? { ...picture, base64: await readFileAsBase64(picture.uri) } : picture;
      },
      pausePreview: async () => video.current?.pause(),
      resumePreview: async () => video.current?.play(),
    }),
    [],
  );

  return (
    <video
      ref={video}
      autoPlay
      muted
      playsInline
      onLoadedData={onCameraReady}
      style={{
        position: 'absolute',
        width: '100%',
        height: '100%',
        objectFit: 'cover',
        transform: facing === 'front' ? 'scaleX(-1)' : undefined,
      }}
    />
  );
};

const openCamera = (facing: 'back' | 'front') =>
  navigator.mediaDevices.getUserMedia({
    video: {
      facingMode: { ideal: facing === 'back' ? 'environment' : 'user' },
      width: { ideal: 1920 },
      height: { ideal: 1440 },
    },
  });

const closeCamera = (stream: MediaStream) => stream.getTracks().forEach((track) => track.stop());

async function takePicture(video: HTMLVideoElement, quality?: number): Promise<PlatformPicture> {
  const canvas = document.createElement('canvas');
  canvas.width = video.videoWidth;
  canvas.height = video.videoHeight;
  canvas.getContext('2d')!.drawImage(video, 0, 0);
  const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality));
  if (!picture) throw new Error('The camera gave no picture yet');
  return { uri: URL.createObjectURL(picture), width: canvas.width, height: canvas.height };
}
