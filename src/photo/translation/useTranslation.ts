import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { getTranslationRoutePrefill } from '@/dictionary';
import { readRouteText, useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { type OcrHistoryEntry, saveOcrHistory } from '@/storage/photoOcrHistory';
import { useSingleFlightAction } from '@/ui/writes/useSingleFlight';
import type { CapturedImage } from '../capture/capturedImage';
import { translateText } from '../translationApi';
import type { TranslateImageResponse, TranslateTextResponse, TranslationQuota } from '../translationRecords';
import { translatePicture } from './translatePicture';
import { errorMessage } from './translationFailures';
import { createTranslationKeys, createTranslationSignature, isTextKey } from './translationKeys';
import { buildTranslationQuotaQuery, translationQueryKeys } from './translationQueries';
import { getTranslationStatus } from './translationStatus';
import { useTranslationLanguages } from './useTranslationLanguages';

type RecognizedText = Pick<OcrHistoryEntry, 'recognizedText' | 'sourceLanguage'>;
type Answer = TranslateTextResponse | TranslateImageResponse;

export type Translation = ReturnType<typeof useTranslation>;

/** What stands on the translation screen, and what its learner can do with it. */
export function useTranslation() {
  const params = useAppLocalSearchParams();
  const asker = useAsker();
  const router = useAppRouter();
  const queryClient = useQueryClient();
  const quota = useQuery(buildTranslationQuotaQuery(asker));

  const [prefill] = useState(() => getTranslationRoutePrefill(params));
  const { list: languageList, languages, ...choice } = useTranslationLanguages(params, prefill);
  const [input, setInput] = useState(prefill.text);
  const isPrefillWaiting = useRef(prefill.text.trim() !== '');
  const [answered, setAnswered] = useState<{ question: string; answer: Answer }>();
  const [failureText, setFailureText] = useState<string>();
  const submission = useSingleFlightAction();
  const [keys] = useState(createTranslationKeys);

  const status = getTranslationStatus({
    isSignedIn: asker.accessToken !== null,
    languages: { isLoading: languageList.isPending, isAvailable: choice.names.length > 0 },
    quota: { isLoading: quota.isPending, value: quota.data?.quota },
    isBusy: submission.isPending,
    input,
  });

  const nameQuestion = (text: string, { sourceLanguage, targetLanguage } = languages) =>
    createTranslationSignature('text', [sourceLanguage, targetLanguage, text.trim()]);
  // The answer may have come when something else stood there already, or the languages were turned round.
  const result = answered?.question === nameQuestion(input) ? answered.answer : undefined;

  function takeQuota(answer: { quota?: TranslationQuota }) {
    if (!answer.quota) return;
    queryClient.setQueryData(translationQueryKeys.quota(asker.userId), { quota: answer.quota });
  }

  /** After a refusal: another device may have used up the allowance. */
  const rereadQuota = () => void quota.refetch();

  function changeInput(text: string) {
    isPrefillWaiting.current = false;
    setInput(text);
  }

  /** A text that was read on a photo is translated from its own language. Gives the languages from now on. */
  function takeRecognized({ recognizedText, sourceLanguage }: RecognizedText) {
    changeInput(recognizedText);
    return choice.follow(sourceLanguage);
  }

  const submitText = () =>
    submission.run(async () => {
      const { accessToken } = asker;
      if (!accessToken || !status.canSubmit) return;
      const text = input.trim();
      const question = nameQuestion(text);
      setFailureText(undefined);
      try {
        const answer = await keys.send('text', question, (idempotencyKey) =>
          translateText(accessToken, { ...languages, text, idempotencyKey }),
        );
        takeQuota(answer);
        // A photo that was translated meanwhile keeps its translation.
        setAnswered((latest) => (latest === answered ? { question, answer } : latest));
      } catch (failure) {
        setFailureText(errorMessage(failure));
        rereadQuota();
      }
    });

  /** Fails where the picture brings no text to translate: whoever took it says so. */
  async function submitPhoto(picture: CapturedImage): Promise<void> {
    const { accessToken } = asker;
    if (!accessToken) throw new Error('AUTH_REQUIRED');
    const answer = await translatePicture(keys, accessToken, picture, languages).catch((failure: Error) => {
      if (failure.message === 'EMPTY_RECOGNIZED_TEXT') setAnswered(undefined);
      rereadQuota();
      throw failure;
    });
    const { recognizedText, sourceLanguage = languages.sourceLanguage } = answer;
    const recognized = { recognizedText, sourceLanguage };
    // The translation stands, whether or not the phone can keep the text.
    saveOcrHistory(recognized).catch(() => {});
    takeQuota(answer);
    setAnswered({ question: nameQuestion(recognizedText, takeRecognized(recognized)), answer });
  }

  // A text that came with the address is sent once, if it can be at the moment when everything is known.
  const isAllKnown = [languageList, quota].every(({ isSuccess, isFetching }) => isSuccess && !isFetching);
  const submitPrefill = useEffectEvent(() => {
    if (!isPrefillWaiting.current) return;
    isPrefillWaiting.current = false;
    // The address keeps the request's key too: a reload is the same request, and costs no second time.
    const question = nameQuestion(input);
    const formerKey = readRouteText(params.idempotencyKey);
    if (isTextKey(formerKey)) keys.keep(question, formerKey);
    else router.setParams({ idempotencyKey: keys.getOrCreate('text', question) });
    void submitText();
  });
  useEffect(() => {
    if (isAllKnown) submitPrefill();
  }, [isAllKnown]);

  // What was read once stays known, though reading it again has failed.
  const missing = [
    { query: languageList, fallback: '暂时无法读取语种列表。' },
    { query: quota, fallback: '暂时无法读取剩余翻译次数。' },
  ].filter(({ query }) => query.isError && !query.data);
  const [firstMissing] = missing;

  function retry() {
    setFailureText(undefined);
    missing.forEach(({ query }) => void query.refetch());
  }

  return {
    isSignedIn: asker.accessToken !== null,
    input,
    result,
    status,
    languages: { ...languages, sources: choice.sources, targets: choice.targets, names: choice.names },
    quota: {
      isKnown: quota.data !== undefined,
      isLoading: quota.isPending,
      remaining: quota.data?.quota.remainingCharacterCount,
    },
    isTranslating: submission.isPending,
    /** Without what is missing nothing can be translated: that comes first, and has a way on. */
    failureText: firstMissing ? errorMessage(firstMissing.query.error, firstMissing.fallback) : failureText,
    retry: firstMissing && retry,
    forgetFailure: () => setFailureText(undefined),
    setInput: changeInput,
    takeRecognized,
    setSource: choice.setSource,
    setTarget: choice.setTarget,
    swapLanguages() {
      choice.swap();
      setInput('');
    },
    submitText,
    submitPhoto,
  };
}
