import History from 'lucide-react-native/icons/history';
import { useEffect, useEffectEvent, useState } from 'react';

import { turnPictureUpright } from '@/platform/pictures/cropPicture';
import { useActInFront, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { colors } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { useGoBack } from '@/ui/useGoBack';
import { CameraStage } from '../capture/CameraStage';
import type { CapturedImage } from '../capture/capturedImage';
import { CaptureEntry } from '../capture/CaptureEntry';
import { PictureConfirmation } from '../capture/PictureConfirmation';
import { useCapture } from '../capture/useCapture';
import { ocrErrorMessage, recognizePhoto } from './recognizePhoto';

/** The camera at once: one photo, whole, becomes words. */
export function PhotoOcrScreen() {
  const router = useAppRouter();
  const goBack = useGoBack();
  const actInFront = useActInFront();
  const { accessToken } = useAsker();
  const [shot, setShot] = useState<CapturedImage>();
  const { phase, message, enter, openCamera, stage, submit } = useCapture({
    texts: { refused: '需要开启摄像头权限后才能拍照识词。', closed: '无法打开相机，请稍后重试。' },
    errorMessage: ocrErrorMessage,
    onTaken(image) {
      setShot(image);
      enter('confirming');
    },
    async onSubmit(image) {
      const params = await recognizePhoto(accessToken, await turnPictureUpright(image));
      actInFront(() => router.replace({ pathname: '/photo-ocr-result', params }));
    },
  });
  const openHistory = () => router.push('/photo-ocr-history');

  const start = useEffectEvent(openCamera);
  const isSignedIn = Boolean(accessToken);
  useEffect(() => {
    if (isSignedIn) start();
  }, [isSignedIn]);

  if (shot && (phase === 'confirming' || phase === 'submitting')) {
    const isSubmitting = phase === 'submitting';
    return (
      <PictureConfirmation
        image={shot}
        imageLabel="待确认的拍照识词照片"
        closeLabel="关闭照片确认"
        submit={{ label: isSubmitting ? '识别中' : '使用照片' }}
        isSubmitting={isSubmitting}
        message={message}
        onClose={goBack}
        onRetake={openCamera}
        onSubmit={() => submit(shot)}
      />
    );
  }
  if (phase === 'camera' || phase === 'capturing') {
    return <CameraStage {...stage} captureLabel="拍照识字" onClose={goBack} onHistoryPress={openHistory} />;
  }
  return (
    <CaptureEntry message={message} onBack={goBack}>
      <AppButton
        tone="outline"
        label="识别历史"
        leftIcon={<Icon glyph={History} size={18} color={colors.greenQuiet} />}
        onPress={openHistory}
      />
    </CaptureEntry>
  );
}
