import { useEffect, useState } from 'react';

import { useSingleFlightGuard } from '@/ui/writes/useSingleFlight';
import type { CapturedImage } from './capturedImage';
import { holdPictures, whileHoldingPictures } from './pictureUse';
import { useCamera } from './useCamera';

type CapturePhase =
  'opening' | 'camera' | 'capturing' | 'entry-error' | 'cropping' | 'confirming' | 'submitting';

type CaptureOptions = {
  /** What to say when the learner doesn't let the camera be used, and when it can't be opened. */
  texts: { refused: string; closed: string };
  /** What to say of any other failure. */
  errorMessage: (failure: unknown) => string;
  onTaken: (image: CapturedImage) => void;
  onSubmit: (image: CapturedImage) => Promise<unknown>;
};

/** The way of a picture from the camera to whoever wants it. */
export function useCapture({ texts, errorMessage, onTaken, onSubmit }: CaptureOptions) {
  const [{ phase, message }, setStep] = useState<{ phase: CapturePhase; message: string }>({
    phase: 'opening',
    message: '',
  });
  const enter = (next: CapturePhase, reason = '') => setStep({ phase: next, message: reason });
  const reportClosedCamera = () => enter('entry-error', texts.closed);
  const camera = useCamera({ onFailure: reportClosedCamera });
  const submission = useSingleFlightGuard();
  useEffect(holdPictures, []);

  async function takePicture() {
    if (phase !== 'camera' || !camera.isReady) return;
    enter('capturing');
    try {
      const image = await whileHoldingPictures(camera.takePicture);
      if (image) onTaken(image);
      else enter('camera');
    } catch (failure) {
      camera.resumePreview();
      enter('camera', errorMessage(failure));
    }
  }

  return {
    phase,
    /** Why the last step has failed, if it has. */
    message,
    /** A message that isn't given again is forgotten. */
    enter,
    openCamera() {
      camera.expectNewPreview();
      enter('opening');
      camera
        .requestUse()
        .then(
          (isGranted) => (isGranted ? enter('camera') : enter('entry-error', texts.refused)),
          reportClosedCamera,
        );
    },
    /** For the `CameraStage`. */
    stage: {
      preview: camera.preview,
      isReady: camera.isReady,
      isCapturing: phase === 'capturing',
      message,
      onCapture: takePicture,
    },
    submit: (image: CapturedImage) =>
      submission.run(async () => {
        enter('submitting');
        const reason = await whileHoldingPictures(() => onSubmit(image)).then(() => '', errorMessage);
        enter('confirming', reason);
      }),
  };
}
