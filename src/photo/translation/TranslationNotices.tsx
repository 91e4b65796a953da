import { Notice } from '@/ui/status/Notice';
import { RetryButton } from '@/ui/status/RetryButton';
import { ServerSilenceNotice } from '@/ui/status/ServerSilenceNotice';
import { useServerSilence } from '@/ui/status/useServerSilence';
import type { Translation } from './useTranslation';

/** Why nothing can be translated now, and what has failed. */
export function TranslationNotices({
  translation,
  captureObstacle,
}: {
  translation: Translation;
  captureObstacle: string | undefined;
}) {
  const silence = useServerSilence();
  const { status, failureText = captureObstacle, retry } = translation;
  return (
    <>
      {silence && status.wait ? (
        <ServerSilenceNotice silence={silence} />
      ) : (
        status.notice && <Notice tone="info" text={status.notice} />
      )}
      {failureText && failureText !== status.notice && (
        <Notice text={failureText}>{retry && <RetryButton onPress={retry} />}</Notice>
      )}
    </>
  );
}
