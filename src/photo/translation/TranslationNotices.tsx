import { Notice } from '@/ui/status/Notice';
import { RetryButton } from '@/ui/status/RetryButton';
import { ServerSilenceNotice } from '@/ui/status/ServerSilenceNotice';
import { useServerSilence } from '@/ui/status/useServerSilence';
import type { Translation } from './useTranslation';

type TranslationNoticesProps = {
  translation: Translation;
  /** Why the learner, who wanted to take a photo, couldn't. */
  captureRefusal: string | undefined;
};

/** Why nothing can be translated now, and what has failed. */
export function TranslationNotices({ translation, captureRefusal }: TranslationNoticesProps) {
  const silence = useServerSilence();
  const { status, failureText = captureRefusal, retry } = translation;
  return (
    <>
      {silence && status.wait ? (
        <ServerSilenceNotice silence={silence} />
      ) : (
        status.notice && <Notice tone="info" text={status.notice} />
      )}
      {/* A used-up allowance is both. */}
      {failureText && failureText !== status.notice && (
        <Notice text={failureText}>{retry && <RetryButton onPress={retry} />}</Notice>
      )}
    </>
  );
}
