export type AlertButton = {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
};

type AlertOptions = {
  /** Whether a press beside the alert, or the back action, dismisses it. */
  cancelable?: boolean;
  /** The alert was dismissed without any of its buttons. */
  onDismiss?: () => void;
};

/** Raises a system alert. Without buttons it gets one, "确定", that only closes it. */
export type ShowAlert = (
  title: string,
  message?: string,
  buttons?: AlertButton[],
  options?: AlertOptions,
) => void;

export const DEFAULT_ALERT_BUTTONS: AlertButton[] = [{ text: '确定' }];
