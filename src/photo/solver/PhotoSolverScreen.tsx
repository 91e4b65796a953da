import { useState } from 'react';

import { useActInFront, useAppFocusEffect, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { isAnswered } from '@/session/requestErrors';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import { savePhotoSolverHistoryRecord } from '@/storage/photoSolverHistory';
import { createWishKeys } from '@/ui/writes/idempotencyKeys';
import type { CapturedImage, CaptureSource } from '../capture/capturedImage';
import { PhotoImageCaptureFlow } from '../capture/PhotoImageCaptureFlow';
import { useCaptureSource } from '../capture/pickedPicture';
import { PhotoTextForm } from '../PhotoTextForm';
import { requireResult, submitPhotoQuestionFromUri } from './photoQuestionApi';
import type { PhotoQuestionTask } from './photoQuestionRecords';
import { photoSolverErrorMessage } from './photoSolverErrorMessage';
import { useTypedQuestion } from './useTypedQuestion';

const describeResult = (task: PhotoQuestionTask) => ({
  pathname: '/photo-solver-result',
  params: { jobId: task.jobId, result: JSON.stringify(task) },
});

/** Solves a question that was typed, pasted or photographed. */
export function PhotoSolverScreen() {
  const router = useAppRouter();
  const actInFront = useActInFront();
  const asker = useAsker();
  const { accessToken, userId } = asker;
  const question = useTypedQuestion(asker);
  const [input, setInput] = useState(question.text ?? '');
  const [captureSource, setCaptureSource] = useCaptureSource();
  // A photo whose answer was lost is solved, and counted, once.
  const [keys] = useState(() => createWishKeys((kind) => `${kind}:${Date.now()}`, isAnswered));

  // The learner may have opened another page meanwhile, closed this one, or begun with a photo.
  useAppFocusEffect(() => {
    if (!question.solution || captureSource) return;
    question.forget();
    router.push(describeResult(question.solution));
  });
  const startAnalysis = useOnceSessionKnown(() => input.trim() && question.solve(input.trim()));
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
        label: question.isPending ? '解析中' : '开始解析',
        isBusy: question.isPending,
        onPress: startAnalysis,
      }}
    />
  );
}
