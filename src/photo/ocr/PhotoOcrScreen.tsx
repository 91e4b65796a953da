import History from 'lucide-react-native/icons/history';
import { useEffect, useEffectEvent, useState } from 'react';

import { useActInFront, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { colors } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { useGoBack } from '@/ui/useGoBack';
import { useSingleFlightGuard } from '@/ui/useSingleFlight';
import { CameraStage } from '../capture/CameraStage';
import type { CapturedImage } from '../capture/capturedImage';
import { CaptureEntry } from '../capture/CaptureEntry';
import { PictureConfirmation } from '../capture/PictureConfirmation';
import { useCamera } from '../capture/useCamera';
import { ocrErrorMessage, recognizePhoto } from './recognizePhoto';

type Phase = 'opening-camera' | 'camera' | 'capturing' | 'confirming' | 'submitting' | 'entry-error';

/** The camera at once: one photo, whole, becomes words. */
export function PhotoOcrScreen() {
  const router = useAppRouter();
  const goBack = useGoBack();
  const actInFront = useActInFront();
  const { accessToken } = useAsker();
  const camera = useCamera({ onFailure: reportClosedCamera });
  const recognition = useSingleFlightGuard();
  const [phase, setPhase] = useState<Phase>('opening-camera');
  const [shot, setShot] = useState<CapturedImage>();
  const [message, setMessage] = useState('');
  const openHistory = () => router.push('/photo-ocr-history');

  function stopAtEntry(reason: string) {
    setMessage(reason);
    setPhase('entry-error');
  }

  function reportClosedCamera() {
    stopAtEntry('无法打开相机，请稍后重试。');
  }

  const openCamera = useEffectEvent(() => {
    camera
      .requestUse()
      .then(
        (isGranted) => (isGranted ? setPhase('camera') : stopAtEntry('需要开启摄像头权限后才能拍照识词。')),
        reportClosedCamera,
      );
  });
  const isSignedIn = Boolean(accessToken);
  useEffect(() => {
    if (isSignedIn) openCamera();
  }, [isSignedIn]);

  async function capturePhoto() {
    setPhase('capturing');
    setMessage('');
    try {
      const picture = await camera.takePicture();
      setShot(picture);
      setPhase(picture ? 'confirming' : 'camera');
    } catch (failure) {
      camera.resumePreview();
      setMessage(ocrErrorMessage(failure));
      setPhase('camera');
    }
  }

  function retakePhoto() {
    camera.expectNewPreview();
    setShot(undefined);
    setMessage('');
    setPhase('camera');
  }

  const recognizeConfirmedPhoto = (image: CapturedImage) =>
    recognition.run(async () => {
      setPhase('submitting');
      setMessage('');
      try {
        const params = await recognizePhoto(accessToken, image);
        actInFront(() => router.replace({ pathname: '/photo-ocr-result', params }));
      } catch (failure) {
        setMessage(ocrErrorMessage(failure));
      }
      setPhase('confirming');
    });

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
        onRetake={retakePhoto}
        onSubmit={() => recognizeConfirmedPhoto(shot)}
      />
    );
  }
  if (phase === 'camera' || phase === 'capturing') {
    return (
      <CameraStage
        preview={camera.preview}
        isReady={camera.isReady}
        isCapturing={phase === 'capturing'}
        captureLabel="拍照识字"
        message={message}
        onCapture={capturePhoto}
        onClose={goBack}
        onHistoryPress={openHistory}
      />
    );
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
