import { useState } from 'react';

import { contentCorrectionKindForTarget, type ContentCorrectionErrorType } from '@/contracts';
import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import { useAppToast } from '@/ui/layers/AppToast';
import { useSingleFlightAction } from '@/ui/writes/useSingleFlight';
import type { ContentCorrectionDialogProps } from './ContentCorrectionDialog';
import { submitContentCorrection } from './contentCorrectionApi';
import {
  type ContentCorrectionRequest,
  createContentCorrectionIdempotencyKey,
  validateContentCorrectionForm,
} from './contentCorrections';

type Form = {
  /** Whose report it is. Nobody else sees or sends it. */
  userId: string;
  request: ContentCorrectionRequest;
  errorTypes: ContentCorrectionErrorType[];
  detailText: string;
  idempotencyKey: string;
  errorMessage?: string;
};

/** Reports of a screen's errors: `open` from its "纠错" button, and `<ContentCorrectionDialog {...dialogProps} />`. */
export function useContentCorrection(): {
  /** Leads a guest to the sign-in card. Does nothing while a report is on its way. */
  open: (request: ContentCorrectionRequest) => void;
  isPending: boolean;
  dialogProps: ContentCorrectionDialogProps;
} {
  const router = useAppRouter();
  const { showToast } = useAppToast();
  const asker = useAsker();
  const { isPending, run } = useSingleFlightAction();
  const [latestForm, setForm] = useState<Form>();
  const form = latestForm?.userId === asker.userId ? latestForm : undefined;

  /** What is being sent stays as it is. What is corrected afterwards is another report, with a key of its own. */
  const edit = (change: (form: Form) => Partial<Form>) => {
    if (isPending) return;
    setForm(
      (present) =>
        present && {
          ...present,
          ...change(present),
          errorMessage: undefined,
          idempotencyKey: createContentCorrectionIdempotencyKey(present.request.target),
        },
    );
  };

  const open = useOnceSessionKnown((request: ContentCorrectionRequest) => {
    if (isPending) return;
    if (!asker.accessToken) return router.push('/profile');
    const idempotencyKey = createContentCorrectionIdempotencyKey(request.target);
    setForm({ userId: asker.userId, request, errorTypes: [], detailText: '', idempotencyKey });
  });

  async function submit(): Promise<void> {
    const { accessToken } = asker;
    if (!form || !accessToken) return;
    const { request, errorTypes, detailText, idempotencyKey } = form;
    const fail = (errorMessage: string) => setForm({ ...form, errorMessage });

    const fault = validateContentCorrectionForm(errorTypes, detailText, idempotencyKey);
    if (fault) return fail(fault);

    setForm({ ...form, errorMessage: undefined });
    const { target, entryMode, contentMode } = request;
    const detail = detailText.trim();
    try {
      await submitContentCorrection(accessToken, {
        target,
        entryMode,
        contentMode,
        errorTypes,
        detail,
        idempotencyKey,
      });
    } catch (failure) {
      return fail((failure instanceof Error && failure.message) || '纠错提交失败，请稍后重试。');
    }
    setForm(undefined);
    showToast('已提交，后台会在纠错管理中处理。', { tone: 'success' });
  }

  return {
    open,
    isPending,
    dialogProps: {
      visible: form !== undefined,
      kind: form ? contentCorrectionKindForTarget(form.request.target) : 'word',
      preview: form?.request.preview ?? '',
      selectedTypes: form?.errorTypes ?? [],
      detailText: form?.detailText ?? '',
      errorMessage: form?.errorMessage,
      isPending,
      onToggleType: (type) => edit(({ errorTypes }) => ({ errorTypes: toggle(errorTypes, type) })),
      onDetailTextChange: (detailText) => edit(() => ({ detailText })),
      onSubmit: () => void run(submit),
      onClose: () => {
        if (!isPending) setForm(undefined);
      },
    },
  };
}

function toggle<Item>(items: Item[], item: Item): Item[] {
  return items.includes(item) ? items.filter((other) => other !== item) : [...items, item];
}
