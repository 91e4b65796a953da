import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { getTranslationRoutePrefill } from '@/dictionary';
import { readRouteText, useAppLocalSearchParams } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { saveOcrHistory } from '@/storage/photoOcrHistory';
import { useSingleFlightAction } from '@/ui/useSingleFlight';
import type { CapturedImage } from '../capture/capturedImage';
import { normalizeOcrText } from '../normalizeOcrText';
import { translateImageBase64, translateImageFromUri, translateText } from '../translationApi';
import type { TranslateImageResponse, TranslateTextResponse, TranslationQuota } from '../translationRecords';
import { errorMessage } from './translationFailures';
import {
  createIdempotencySignature,
  fingerprintString,
  getOrCreateIdempotencyKey,
  shouldDiscardCachedIdempotencyKey,
  type TranslationKeys,
} from './translationKeys';
import {
  buildTranslationLanguagesQuery,
  buildTranslationQuotaQuery,
  translationQueryKeys,
} from './translationQueries';
import { canUseAsSource, canUseAsTarget, getTranslationStatus } from './translationStatus';

type Languages = { sourceLanguage: string; targetLanguage: string };

export type Translation = ReturnType<typeof useTranslation>;

/** What stands on the translation screen, and what its learner can do with it. */
export function useTranslation() {
  const params = useAppLocalSearchParams();
  const asker = useAsker();
  const queryClient = useQueryClient();
  const languageList = useQuery(buildTranslationLanguagesQuery());
  const quota = useQuery(buildTranslationQuotaQuery(asker));

  const [prefill] = useState(() => getTranslationRoutePrefill(params));
  /** Languages that the address or the learner has named; the server's own suggestion stands in for the others. */
  const [chosen, setChosen] = useState<Partial<Languages>>(() => ({
    ...(readRouteText(params.sourceLanguage) && { sourceLanguage: prefill.sourceLanguage }),
    ...(readRouteText(params.targetLanguage) && { targetLanguage: prefill.targetLanguage }),
  }));
  const [input, setInput] = useState(prefill.text);
  const [result, setResult] = useState<TranslateTextResponse | TranslateImageResponse>();
  const [failureText, setFailureText] = useState<string>();
  const submission = useSingleFlightAction();
  const [keys] = useState<TranslationKeys>(() => new Map());
  const requests = useLatestRequest();

  const list = languageList.data;
  const languages: Languages = {
    sourceLanguage: chosen.sourceLanguage ?? list?.defaultSourceLanguage ?? prefill.sourceLanguage,
    targetLanguage: chosen.targetLanguage ?? list?.defaultTargetLanguage ?? prefill.targetLanguage,
  };
  const sources = list?.languages.filter(canUseAsSource) ?? [];
  const targets = list?.languages.filter(canUseAsTarget) ?? [];
  const status = getTranslationStatus({
    isSignedIn: asker.accessToken !== null,
    languages: { isLoading: languageList.isPending, isAvailable: Boolean(list?.languages.length) },
    quota: { isLoading: quota.isPending, value: quota.data?.quota },
    isBusy: submission.isPending,
    input,
  });

  function showInput(text: string) {
    setInput(text);
    setResult(undefined);
  }

  function chooseLanguages(pair: Languages) {
    setChosen(pair);
    setResult(undefined);
  }

  function takeQuota(answer: { quota?: TranslationQuota }) {
    if (!answer.quota) return;
    queryClient.setQueryData(translationQueryKeys.quota(asker.userId), { quota: answer.quota });
  }

  /** The same request keeps its key, so that the server knows it again; a refused one gets another. */
  async function sendWithKey<Answer>(
    kind: 'text' | 'image-translation',
    content: string,
    send: (idempotencyKey: string) => Promise<Answer>,
  ): Promise<Answer> {
    const signature = createIdempotencySignature(kind, [
      languages.sourceLanguage,
      languages.targetLanguage,
      content,
    ]);
    try {
      return await send(getOrCreateIdempotencyKey(keys, signature, kind));
    } catch (failure) {
      if (shouldDiscardCachedIdempotencyKey(failure)) keys.delete(signature);
      throw failure;
    }
  }

  const submitText = () =>
    submission.run(async () => {
      const { accessToken } = asker;
      if (!accessToken || !status.canSubmit) return;
      const text = input.trim();
      setFailureText(undefined);
      const isLatest = requests.begin();
      try {
        const answer = await sendWithKey('text', text, (idempotencyKey) =>
          translateText(accessToken, { ...languages, text, idempotencyKey }),
        );
        if (!isLatest()) return;
        takeQuota(answer);
        setResult(answer);
      } catch (failure) {
        if (isLatest()) setFailureText(errorMessage(failure));
      }
    });

  /** Fails where the picture brings no text to translate: whoever took it says so. */
  async function submitPhoto({ uri, base64 }: CapturedImage): Promise<void> {
    const { accessToken } = asker;
    if (!accessToken) throw new Error('AUTH_REQUIRED');
    const isLatest = requests.begin();
    const answer = await sendWithKey(
      'image-translation',
      base64 ? fingerprintString(base64) : uri,
      (idempotencyKey) => {
        const options = { ...languages, idempotencyKey };
        return base64
          ? translateImageBase64(accessToken, base64, options)
          : translateImageFromUri(accessToken, uri, options);
      },
    );
    if (!isLatest()) throw new Error('INACTIVE_REQUEST');

    const recognizedText = normalizeOcrText(answer.recognizedText);
    if (!recognizedText) {
      setResult(undefined);
      throw new Error('EMPTY_RECOGNIZED_TEXT');
    }
    // The translation stands, whether or not the phone can keep the text.
    saveOcrHistory({
      recognizedText,
      sourceLanguage: answer.sourceLanguage ?? languages.sourceLanguage,
    }).catch(() => {});
    takeQuota(answer);
    setInput(recognizedText);
    setResult(answer);
  }

  // A text that came with the address is sent once, if it can be at the moment when everything is known.
  const isAllKnown = [languageList, quota].every(({ isSuccess, isFetching }) => isSuccess && !isFetching);
  const isPrefillWaiting = useRef(prefill.text.trim() !== '');
  const submitPrefill = useEffectEvent(() => {
    if (!isPrefillWaiting.current) return;
    isPrefillWaiting.current = false;
    void submitText();
  });
  useEffect(() => {
    if (isAllKnown) submitPrefill();
  }, [isAllKnown]);

  const loadFailure = languageList.error
    ? errorMessage(languageList.error, '暂时无法读取语种列表。')
    : quota.error && errorMessage(quota.error, '暂时无法读取剩余翻译次数。');
  const failedLoads = [languageList, quota].filter(({ isError }) => isError);

  return {
    isSignedIn: asker.accessToken !== null,
    input,
    result,
    status,
    languages: { ...languages, sources, targets, names: list?.languages ?? [] },
    quota: {
      isKnown: quota.isSuccess,
      isLoading: quota.isPending,
      remaining: quota.data?.quota.remainingCharacterCount,
    },
    isTranslating: submission.isPending,
    failureText: failureText ?? loadFailure ?? undefined,
    /** Only where something that the screen needs could not be read. */
    retry:
      !failureText && failedLoads.length > 0
        ? () => Promise.all(failedLoads.map(({ refetch }) => refetch()))
        : undefined,
    setFailureText,
    setInput: showInput,
    setSource(sourceLanguage: string) {
      const other = targets.find(({ code }) => code !== sourceLanguage)?.code ?? 'ru';
      const { targetLanguage } = languages;
      chooseLanguages({
        sourceLanguage,
        targetLanguage: targetLanguage === sourceLanguage ? other : targetLanguage,
      });
    },
    setTarget(targetLanguage: string) {
      const other = sources.find(({ code }) => code !== targetLanguage)?.code ?? 'zh';
      const { sourceLanguage } = languages;
      chooseLanguages({
        sourceLanguage: sourceLanguage === targetLanguage ? other : sourceLanguage,
        targetLanguage,
      });
    },
    swapLanguages() {
      chooseLanguages({
        sourceLanguage: languages.targetLanguage,
        targetLanguage: languages.sourceLanguage,
      });
      setInput('');
    },
    submitText,
    submitPhoto,
  };
}

/** Of several requests, only the one begun last may change the screen; none once the screen has closed. */
function useLatestRequest() {
  const latestId = useRef(0);
  const begin = () => {
    const id = (latestId.current += 1);
    return () => id === latestId.current;
  };
  useEffect(
    () => () => {
      latestId.current += 1;
    },
    [],
  );
  return { begin };
}
