import { AppButton } from '@/ui/AppButton';
import { Notice } from '@/ui/status/Notice';

type InlineNoticeProps = {
  message: string;
  tone?: 'danger' | 'success';
  maxLines?: number;
  retryLabel?: string;
  onRetry?: () => void;
};

/** Something to know about the word on screen, or about one that was left. */
export function InlineNotice({
  message,
  tone = 'danger',
  maxLines,
  retryLabel = '重试',
  onRetry,
}: InlineNoticeProps) {
  return (
    <Notice tone={tone === 'danger' ? 'danger' : 'info'} text={message} maxLines={maxLines}>
      {onRetry && <AppButton size="compact" tone="secondary" label={retryLabel} onPress={onRetry} />}
    </Notice>
  );
}
