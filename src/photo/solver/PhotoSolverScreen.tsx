import { useState } from 'react';

import { useActInFront, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { isAnswered } from '@/session/requestErrors';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import { savePhotoSolverHistoryRecord } from '@/storage/photoSolverHistory';
import { useAppToast } from '@/ui/layers/AppToast';
import { createWishKeys } from '@/ui/writes/idempotencyKeys';
import { useSingleFlightAction } from '@/ui/writes/useSingleFlight';
import type { CapturedImage, CaptureSource } from '../capture/capturedImage';
import { PhotoImageCaptureFlow } from '../capture/PhotoImageCaptureFlow';
import { useCaptureSource } from '../capture/pickedPicture';
import { PhotoTextForm } from '../PhotoTextForm';
import { submitPhotoQuestionFromUri, submitPhotoQuestionText } from './photoQuestionApi';
import type { PhotoQuestionTask } from './photoQuestionRecords';
import { photoSolverErrorMessage } from './photoSolverErrorMessage';

const describeResult = (task: PhotoQuestionTask) => ({
  pathname: '/photo-solver-result',
  params: { jobId: task.jobId, result: JSON.stringify(task) },
});

/** Without a result nothing is solved, whatever the task says: the learner keeps the question, and may send it again. */
function requireResult(task: PhotoQuestionTask): PhotoQuestionTask {
  if (task.result) return task;
  throw new Error('EMPTY_RESULT');
}

/** Solves a question that was typed, pasted or photographed. */
export function PhotoSolverScreen() {
  const router = useAppRouter();
  const actInFront = useActInFront();
  const { showToast } = useAppToast();
  const { accessToken, userId } = useAsker();
  const [input, setInput] = useState('');
  const [captureSource, setCaptureSource] = useCaptureSource();
  const analysis = useSingleFlightAction();
  // A question whose answer was lost is solved, and counted, once.
  const [keys] = useState(() => createWishKeys((kind) => `${kind}:${Date.now()}`, isAnswered));

  const startAnalysis = useOnceSessionKnown(() =>
    analysis.run(async () => {
      const text = input.trim();
      if (!text || !accessToken) return;
      try {
        const task = await keys.send('text-question', text, (idempotencyKey) =>
          submitPhotoQuestionText(accessToken, { text, idempotencyKey }).then(requireResult),
        );
        // The learner may have opened another page meanwhile.
        actInFront(() => router.push(describeResult(task)));
      } catch (failure) {
        actInFront(() => showToast(photoSolverErrorMessage(failure, 'text'), { tone: 'error' }));
      }
    }),
  );
  const beginCapture = useOnceSessionKnown(
    (source: CaptureSource) => accessToken && setCaptureSource(source),
  );

  async function solveConfirmedPhoto({ uri }: CapturedImage) {
    if (!accessToken) throw new Error('AUTH_REQUIRED');
    const task = await keys.send('photo-question', uri, (idempotencyKey) =>
      submitPhotoQuestionFromUri(accessToken, uri, { idempotencyKey }).then(requireResult),
    );
    // Kept also for those who have gone on. The result stands, whether or not the phone can keep it.
    await savePhotoSolverHistoryRecord({
      userId,
      imageUri: uri,
      imageMimeType: task.imageMimeType || 'image/jpeg',
      task,
    }).catch(() => {});
    actInFront(() => router.replace(describeResult(task)));
  }

  if (captureSource) {
    return (
      <PhotoImageCaptureFlow
        initialSource={captureSource}
        cameraActionLabel="拍照解题"
        previewAccessibilityLabel="待确认的解题图片"
        submitLabel="使用图片解题"
        submittingLabel="解题中"
        closeAfterSubmit={false}
        errorMessage={(failure) => photoSolverErrorMessage(failure, 'photo')}
        onClose={() => setCaptureSource(undefined)}
        onSubmit={solveConfirmedPhoto}
      />
    );
  }
  return (
    <PhotoTextForm
      title="拍照解题"
      history={{ label: '解题历史', onPress: () => router.push('/photo-solver-history') }}
      overline="题目助手"
      heading="粘贴题目，或拍照识图"
      inputTitle="输入要解析的题目"
      placeholder="粘贴或输入俄语题目"
      pastedMessage="已粘贴文本，可以开始解析。"
      text={input}
      onTextChange={setInput}
      onCapture={beginCapture}
      submit={{
        label: analysis.isPending ? '解析中' : '开始解析',
        isBusy: analysis.isPending,
        onPress: startAnalysis,
      }}
    />
  );
}
