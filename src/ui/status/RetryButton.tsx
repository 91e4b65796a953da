import RefreshCw from 'lucide-react-native/icons/refresh-cw';

import { AppButton } from '../AppButton';
import { colors } from '../designTokens';
import { Icon } from '../Icon';

type RetryButtonProps = {
  label?: string;
  tone?: 'light' | 'dark';
  /** It is being tried again. */
  isBusy?: boolean;
  onPress: () => unknown;
};

export function RetryButton({ label = '重试', tone = 'light', isBusy, onPress }: RetryButtonProps) {
  const isDark = tone === 'dark';
  return (
    <AppButton
      label={label}
      tone={isDark ? 'light' : 'primary'}
      size={isDark ? 'default' : 'compact'}
      loading={isBusy}
      leftIcon={<Icon glyph={RefreshCw} size={17} color={isDark ? colors.greenHouse : colors.foam} />}
      // Without the press event, which a query would take for its options.
      onPress={() => void onPress()}
    />
  );
}
