import { Notice } from '@/ui/Notice';
import { RetryButton } from '@/ui/RetryButton';
import { ServerSilenceNotice } from '@/ui/ServerSilenceNotice';
import { useServerSilence } from '@/ui/useServerSilence';
import type { Translation } from './useTranslation';

/** Why nothing can be translated now, and what has failed. */
export function TranslationNotices({ translation }: { translation: Translation }) {
  const silence = useServerSilence();
  const { status, failureText, retry } = translation;
  return (
    <>
      {silence ? (
        <ServerSilenceNotice silence={silence} />
      ) : (
        status.notice && <Notice tone="info" text={status.notice} />
      )}
      {failureText && <Notice text={failureText}>{retry && <RetryButton onPress={retry} />}</Notice>}
    </>
  );
}
