import { ActivityIndicator } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { colors } from '@/ui/designTokens';
import { Notice } from '@/ui/status/Notice';
import { WAIT_SHOWN_AFTER_MS } from './PracticeContent';

/** A choice is sent without a button that could say so. Most replies come before there is need to. */
export function SendingBanner() {
  return (
    <Animated.View entering={FadeIn.delay(WAIT_SHOWN_AFTER_MS)}>
      <WaitBanner text="正在提交答案…" />
    </Animated.View>
  );
}

export function GradingBanner() {
  return <WaitBanner text="答案已提交，正在等待判定…" />;
}

function WaitBanner({ text }: { text: string }) {
  return (
    <Notice tone="warning" icon={<ActivityIndicator size="small" color={colors.greenQuiet} />} text={text} />
  );
}
