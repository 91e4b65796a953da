/*
 * Shows at most one reason why audio can't be generated: the feature is switched off, the server
 * is silent, or reading the settings failed.
 */
import { Notice } from '@/ui/status/Notice';
import { RetryButton } from '@/ui/status/RetryButton';
import { ServerSilenceNotice } from '@/ui/status/ServerSilenceNotice';
import { useServerSilence } from '@/ui/status/useServerSilence';

type ConfigNoticeProps = {
  config: {
    data?: { enabled: boolean };
    isError: boolean;
    isFetching: boolean;
    refetch: () => unknown;
  };
};

/** Why nothing can be generated now. */
export function ConfigNotice({ config: { data, isError, isFetching, refetch } }: ConfigNoticeProps) {
  const silence = useServerSilence();
  // Settings already read win over a later failure: when a refetch fails but data is still there,
  // no error shows.
  if (data) return data.enabled ? null : <Notice tone="warning" text="文字转音频暂未开放。" />;
  if (silence) return <ServerSilenceNotice silence={silence} />;
  if (isError) {
    return (
      <Notice tone="warning" text="暂时无法读取配音设置。">
        <RetryButton isBusy={isFetching} onPress={refetch} />
      </Notice>
    );
  }
  // Neither data nor an error yet.
  return null;
}
