import { useState } from 'react';

import { useActInFront, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import type { CapturedImage, CaptureSource } from '../capture/capturedImage';
import { PhotoImageCaptureFlow } from '../capture/PhotoImageCaptureFlow';
import { useCaptureSource } from '../capture/pickedPicture';
import { normalizeOcrText } from '../normalizeOcrText';
import { PhotoTextForm } from '../PhotoTextForm';
import { ocrErrorMessage, recognizePhoto } from './recognizePhoto';

const RESULT_PATH = '/photo-ocr-result';

/** From a text, typed or photographed, to its words. */
export function PhotoWordRecognitionScreen() {
  const router = useAppRouter();
  const actInFront = useActInFront();
  const { accessToken } = useAsker();
  const [input, setInput] = useState('');
  const [captureSource, setCaptureSource] = useCaptureSource();
  const beginCapture = useOnceSessionKnown(
    (source: CaptureSource) => accessToken && setCaptureSource(source),
  );
  const openHistory = () => router.push('/photo-ocr-history');

  function startRecognition() {
    const text = normalizeOcrText(input);
    if (text) router.push({ pathname: RESULT_PATH, params: { text, sourceLanguage: 'ru' } });
  }

  async function recognizeConfirmedPhoto(image: CapturedImage) {
    const params = await recognizePhoto(accessToken, image);
    actInFront(() => router.replace({ pathname: RESULT_PATH, params }));
  }

  if (captureSource) {
    return (
      <PhotoImageCaptureFlow
        initialSource={captureSource}
        cameraActionLabel="拍照识词"
        previewAccessibilityLabel="待确认的拍照识词照片"
        submitLabel="使用图片识词"
        submittingLabel="识别中"
        closeAfterSubmit={false}
        errorMessage={ocrErrorMessage}
        onClose={() => setCaptureSource(undefined)}
        onHistoryPress={openHistory}
        onSubmit={recognizeConfirmedPhoto}
      />
    );
  }
  return (
    <PhotoTextForm
      title="拍照识词"
      history={{ label: '识别历史', onPress: openHistory }}
      overline="识词助手"
      heading="粘贴文本，或拍照识词"
      inputTitle="输入要识别的文本"
      placeholder="粘贴或输入俄语文本"
      pastedMessage="已粘贴文本，可以开始识别。"
      text={input}
      onTextChange={setInput}
      onCapture={beginCapture}
      submit={{ label: '开始识别', onPress: startRecognition }}
    />
  );
}
