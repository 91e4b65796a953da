import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PlatformImagePickerPermissionError } from '@/platform/imagePicker';
import { useAppPathname, useBackSwipeLock } from '@/platform/router';
import { AppButton } from '@/ui/AppButton';
import { spacing } from '@/ui/designTokens';
import { useSingleFlightGuard } from '@/ui/useSingleFlight';
import { CameraStage } from './CameraStage';
import type { CapturedImage, CaptureSource } from './capturedImage';
import { CaptureEntry } from './CaptureEntry';
import { ImageCropEditor } from './ImageCropEditor';
import { pickPicture } from './pickedPicture';
import { PictureConfirmation } from './PictureConfirmation';
import { useCamera } from './useCamera';

type CaptureFlowPhase =
  'opening' | 'camera' | 'capturing' | 'entry-error' | 'cropping' | 'confirming' | 'submitting';

/** The picture to crop, and where the learner who doesn't crop it gets back to. */
type CropRequest = { image: CapturedImage; cancelTo: 'close' | 'camera' | 'entry-error' | 'confirming' };

type PhotoImageCaptureFlowProps = {
  /** Where it begins. */
  initialSource: CaptureSource;
  cameraActionLabel: string;
  submitLabel: string;
  submittingLabel: string;
  previewAccessibilityLabel: string;
  /** Gets a cropped picture. Where it fails, the learner is told and may try again. */
  onSubmit: (image: CapturedImage) => Promise<void>;
  /** What to say of any failure of taking, picking or submitting a picture. */
  errorMessage: (failure: unknown) => string;
  onClose: () => void;
  /** The camera has a history button only with it. */
  onHistoryPress?: () => void;
  /** False for an owner that leaves the screen itself. */
  closeAfterSubmit?: boolean;
};

/** Takes or picks a picture, crops it and has it confirmed. A screen shows it in place of its own content. */
export function PhotoImageCaptureFlow({
  initialSource,
  cameraActionLabel,
  submitLabel,
  submittingLabel,
  previewAccessibilityLabel,
  onSubmit,
  errorMessage,
  onClose,
  onHistoryPress,
  closeAfterSubmit = true,
}: PhotoImageCaptureFlowProps) {
  const camera = useCamera({ onFailure: reportClosedCamera });
  const path = useAppPathname();
  const submission = useSingleFlightGuard();
  // It covers a page of which a swipe would take away what was typed, and drags a frame to crop.
  useBackSwipeLock();
  const [phase, setPhase] = useState<CaptureFlowPhase>('opening');
  const [cropRequest, setCropRequest] = useState<CropRequest>();
  const [confirmedImage, setConfirmedImage] = useState<CapturedImage>();
  const [errorText, setErrorText] = useState('');

  function fail(text: string, nextPhase: CaptureFlowPhase) {
    setErrorText(text);
    setPhase(nextPhase);
  }

  function reportClosedCamera() {
    fail('无法打开相机，请稍后重试或从相册选择图片。', 'entry-error');
  }

  function reopenCamera() {
    camera.expectNewPreview();
    setConfirmedImage(undefined);
    setPhase('opening');
    setErrorText('');
    void openCamera();
  }

  const openCamera = () =>
    camera
      .requestUse()
      .then(
        (isGranted) =>
          isGranted
            ? setPhase('camera')
            : fail('需要开启摄像头权限后才能拍照，也可以从相册选择图片。', 'entry-error'),
        reportClosedCamera,
      );

  async function capturePhoto() {
    if (phase !== 'camera' || !camera.isReady) return;
    setPhase('capturing');
    setErrorText('');
    try {
      const image = await camera.takePicture();
      if (image) beginCropping({ image, cancelTo: 'camera' });
      else setPhase('camera');
    } catch (failure) {
      camera.resumePreview();
      fail(errorMessage(failure), 'camera');
    }
  }

  /** Gives false when the learner has changed their mind. */
  const chooseImage = () =>
    pickPicture(path).then(
      (picked) => {
        if (picked.canceled) return false;
        const cancelTo = phase === 'camera' || phase === 'entry-error' ? phase : 'close';
        beginCropping({ image: picked.image, cancelTo });
        return true;
      },
      (failure: unknown) => {
        const isRefused = failure instanceof PlatformImagePickerPermissionError;
        const refusal = '需要允许访问相册后才能选择图片，也可以使用相机拍照。';
        fail(isRefused ? refusal : errorMessage(failure), 'entry-error');
        return true;
      },
    );

  function beginCropping(request: CropRequest) {
    setCropRequest(request);
    setPhase('cropping');
  }

  function cancelCropping({ cancelTo }: CropRequest) {
    if (cancelTo === 'close') return onClose();
    // Why there is no camera is still worth knowing.
    if (cancelTo !== 'entry-error') setErrorText('');
    if (cancelTo === 'camera') camera.expectNewPreview();
    setPhase(cancelTo);
  }

  const submitPhoto = (image: CapturedImage) =>
    submission.run(async () => {
      setPhase('submitting');
      setErrorText('');
      try {
        await onSubmit(image);
        if (closeAfterSubmit) onClose();
      } catch (failure) {
        setErrorText(errorMessage(failure));
      }
      setPhase('confirming');
    });

  const start = useEffectEvent(() =>
    initialSource === 'camera' ? openCamera() : chooseImage().then((isChosen) => isChosen || onClose()),
  );
  useEffect(() => {
    void start();
  }, []);

  if (phase === 'cropping' && cropRequest) {
    return (
      <ImageCropEditor
        key={cropRequest.image.uri}
        image={cropRequest.image}
        onCancel={() => cancelCropping(cropRequest)}
        onComplete={(image) => {
          setConfirmedImage(image);
          setErrorText('');
          setPhase('confirming');
        }}
      />
    );
  }
  if ((phase === 'confirming' || phase === 'submitting') && confirmedImage) {
    const isSubmitting = phase === 'submitting';
    return (
      <PictureConfirmation
        image={confirmedImage}
        imageLabel={previewAccessibilityLabel}
        closeLabel="关闭图片确认"
        submit={{ label: isSubmitting ? submittingLabel : submitLabel, accessibilityLabel: '使用图片' }}
        isSubmitting={isSubmitting}
        message={errorText}
        onClose={onClose}
        onCrop={() => beginCropping({ image: confirmedImage, cancelTo: 'confirming' })}
        onRetake={reopenCamera}
        onSubmit={() => submitPhoto(confirmedImage)}
      />
    );
  }
  if (phase === 'camera' || phase === 'capturing') {
    return (
      <CameraStage
        preview={camera.preview}
        isReady={camera.isReady}
        isCapturing={phase === 'capturing'}
        captureLabel={cameraActionLabel}
        message={errorText}
        onCapture={capturePhoto}
        onClose={onClose}
        onHistoryPress={onHistoryPress}
        onLibraryPress={chooseImage}
      />
    );
  }
  return (
    <CaptureEntry message={errorText} onBack={onClose}>
      {phase === 'entry-error' && (
        <View style={styles.buttons}>
          <AppButton flex tone="outline" label="重新拍照" onPress={reopenCamera} />
          <AppButton flex label="选择图片" accessibilityLabel="选择其他图片" onPress={chooseImage} />
        </View>
      )}
    </CaptureEntry>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', alignSelf: 'stretch', gap: spacing.card },
});
