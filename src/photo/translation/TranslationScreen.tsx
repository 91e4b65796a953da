import { useState } from 'react';

import { TopBar } from '@/ui/TopBar';
import type { CaptureSource } from '../capture/capturedImage';
import { PhotoImageCaptureFlow } from '../capture/PhotoImageCaptureFlow';
import { useCaptureSource } from '../capture/pickedPicture';
import { PinnedActionPage } from '../PinnedActionPage';
import { PinnedButton } from '../PinnedButton';
import { ImageSourcePicker } from './ImageSourcePicker';
import { LanguageBar } from './LanguageBar';
import { OcrHistoryPicker } from './OcrHistoryPicker';
import { ResultCard } from './ResultCard';
import { SourceTextCard } from './SourceTextCard';
import { imageRecognitionErrorMessage } from './translationFailures';
import { TranslationNotices } from './TranslationNotices';
import { useTranslation } from './useTranslation';

export function TranslationScreen() {
  const translation = useTranslation();
  const [captureSource, setCaptureSource] = useCaptureSource();
  const [openSheet, setOpenSheet] = useState<'image-source' | 'history'>();
  const [captureRefusal, setCaptureRefusal] = useState<string>();
  const { status, isTranslating } = translation;
  const captureObstacle = getCaptureObstacle(translation);

  function beginCapture(source: CaptureSource) {
    setOpenSheet(undefined);
    if (!translation.isSignedIn) return;
    translation.forgetFailure();
    setCaptureRefusal(captureObstacle);
    if (!captureObstacle) setCaptureSource(source);
  }

  if (captureSource) {
    return (
      <PhotoImageCaptureFlow
        initialSource={captureSource}
        cameraActionLabel="拍照翻译"
        previewAccessibilityLabel="待确认的翻译图片"
        submitLabel="翻译图片"
        submittingLabel="翻译中"
        errorMessage={imageRecognitionErrorMessage}
        onClose={() => setCaptureSource(undefined)}
        onHistoryPress={() => {
          setCaptureSource(undefined);
          setOpenSheet('history');
        }}
        onSubmit={translation.submitPhoto}
      />
    );
  }
  return (
    <>
      <PinnedActionPage
        topBar={<TopBar title="中俄英翻译" />}
        action={
          <PinnedButton
            label={isTranslating ? '翻译中' : '翻译'}
            isBusy={isTranslating}
            disabled={translation.isSignedIn && !status.canSubmit}
            onPress={translation.submitText}
          />
        }
      >
        <LanguageBar translation={translation} />
        <SourceTextCard translation={translation} onCameraPress={() => setOpenSheet('image-source')} />
        <TranslationNotices
          translation={translation}
          // It goes with its reason: the allowance, say, has been read since.
          captureRefusal={captureRefusal === captureObstacle ? captureRefusal : undefined}
        />
        <ResultCard result={translation.result} wait={status.wait} />
      </PinnedActionPage>
      <ImageSourcePicker
        visible={openSheet === 'image-source'}
        onClose={() => setOpenSheet(undefined)}
        onSelect={beginCapture}
      />
      <OcrHistoryPicker
        visible={openSheet === 'history'}
        onClose={() => setOpenSheet(undefined)}
        onSelect={(entry) => {
          translation.takeRecognized(entry);
          setOpenSheet(undefined);
        }}
      />
    </>
  );
}

/** Why no photo can be translated now. */
function getCaptureObstacle({ languages, quota, status }: ReturnType<typeof useTranslation>) {
  if (languages.names.length === 0) return '语种列表暂不可用，请稍后再试。';
  if (!quota.isKnown) return '翻译额度读取中，请稍后再试。';
  return status.hasCharactersLeft ? undefined : '翻译字符额度不足，无法继续拍照翻译。';
}
