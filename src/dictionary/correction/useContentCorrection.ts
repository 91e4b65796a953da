import { useState } from 'react';

import { contentCorrectionKindForTarget, type ContentCorrectionErrorType } from '@/contracts';
import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { useAppToast } from '@/ui/AppToast';
import { useSingleFlightAction } from '@/ui/useSingleFlight';
import type { ContentCorrectionDialogProps } from './ContentCorrectionDialog';
import { submitContentCorrection } from './contentCorrectionApi';
import {
  type ContentCorrectionRequest,
  createContentCorrectionIdempotencyKey,
  validateContentCorrectionForm,
} from './contentCorrections';

type Form = {
  request: ContentCorrectionRequest;
  errorTypes: ContentCorrectionErrorType[];
  detailText: string;
  idempotencyKey: string;
  errorMessage?: string;
};

/** Reports of a screen's errors: `open` from its "纠错" button, and `<ContentCorrectionDialog {...dialogProps} />`. */
export function useContentCorrection(): {
  /** False when the form does not open: a report is on its way, or nobody is signed in. */
  open: (request: ContentCorrectionRequest) => boolean;
  isPending: boolean;
  dialogProps: ContentCorrectionDialogProps;
} {
  const router = useAppRouter();
  const { showToast } = useAppToast();
  const { accessToken } = useAsker();
  const { isPending, run } = useSingleFlightAction();
  const [form, setForm] = useState<Form>();

  /** What is being sent stays as it is. */
  const edit = (change: (form: Form) => Partial<Form> | undefined) => {
    if (isPending) return;
    setForm((present) => present && { ...present, errorMessage: undefined, ...change(present) });
  };

  function open(request: ContentCorrectionRequest): boolean {
    if (isPending) return false;
    if (!accessToken) {
      router.push('/profile');
      return false;
    }
    const idempotencyKey = createContentCorrectionIdempotencyKey(request.target);
    setForm({ request, errorTypes: [], detailText: '', idempotencyKey });
    return true;
  }

  async function submit(): Promise<void> {
    if (!form) return;
    const { request, errorTypes, detailText, idempotencyKey } = form;
    const fail = (errorMessage: string) => setForm({ ...form, errorMessage });

    const fault = validateContentCorrectionForm(errorTypes, detailText, idempotencyKey);
    if (fault) return fail(fault);
    if (!accessToken) return fail('请先登录后提交纠错。');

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
