import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PlatformImagePickerPermissionError } from '@/platform/pictures/imagePicker';
import { useAppPathname, useBackSwipeLock } from '@/platform/router';
import { AppButton } from '@/ui/AppButton';
import { spacing } from '@/ui/designTokens';
import { CameraStage } from './CameraStage';
import type { CapturedImage, CaptureSource } from './capturedImage';
import { CaptureEntry } from './CaptureEntry';
import { ImageCropEditor } from './ImageCropEditor';
import { pickPicture } from './pickedPicture';
import { PictureConfirmation } from './PictureConfirmation';
import { useCapture } from './useCapture';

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
  const path = useAppPathname();
  const [cropRequest, setCropRequest] = useState<CropRequest>();
  const [confirmedImage, setConfirmedImage] = useState<CapturedImage>();
  const { phase, message, enter, openCamera, stage, submit } = useCapture({
    texts: {
      refused: '需要开启摄像头权限后才能拍照，也可以从相册选择图片。',
      closed: '无法打开相机，请稍后重试或从相册选择图片。',
    },
    errorMessage,
    onTaken: (image) => beginCropping({ image, cancelTo: 'camera' }),
    async onSubmit(image) {
      await onSubmit(image);
      if (closeAfterSubmit) onClose();
    },
  });
  // It covers a page of which a swipe would take away what was typed. But a server may take minutes, with all controls
  // off: nobody is held here until it answers. The crop editor has a lock of its own.
  useBackSwipeLock(phase !== 'submitting' && phase !== 'cropping');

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
        enter('entry-error', isRefused ? refusal : errorMessage(failure));
        return true;
      },
    );

  /**
   * Where there is something to return to. An iPhone's gallery closes before a picture from the cloud has come: until
   * then the learner sees that it is awaited, and begins nothing that it would replace.
   */
  async function chooseInstead() {
    enter('opening');
    if (await chooseImage()) return;
    if (phase === 'camera') openCamera();
    else enter(phase, message);
  }

  function beginCropping(request: CropRequest) {
    setCropRequest(request);
    // Why there is no camera is still worth knowing afterwards.
    enter('cropping', request.cancelTo === 'entry-error' ? message : '');
  }

  function cancelCropping({ cancelTo }: CropRequest) {
    if (cancelTo === 'close') onClose();
    else if (cancelTo === 'camera') openCamera();
    else enter(cancelTo, message);
  }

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
          enter('confirming');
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
        message={message}
        onClose={onClose}
        onCrop={() => beginCropping({ image: confirmedImage, cancelTo: 'confirming' })}
        onRetake={openCamera}
        onSubmit={() => submit(confirmedImage)}
      />
    );
  }
  if (phase === 'camera' || phase === 'capturing') {
    return (
      <CameraStage
        {...stage}
        captureLabel={cameraActionLabel}
        onClose={onClose}
        onHistoryPress={onHistoryPress}
        onLibraryPress={chooseInstead}
      />
    );
  }
  return (
    <CaptureEntry message={message} onBack={onClose}>
      {phase === 'entry-error' && (
        <View style={styles.buttons}>
          <AppButton flex tone="outline" label="重新拍照" onPress={openCamera} />
          <AppButton flex label="选择图片" accessibilityLabel="选择其他图片" onPress={chooseInstead} />
        </View>
      )}
    </CaptureEntry>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', alignSelf: 'stretch', gap: spacing.card },
});
