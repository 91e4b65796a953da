import { ActivityIndicator } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { AppButton } from '@/ui/AppButton';
import { colors } from '@/ui/designTokens';
import { Notice } from '@/ui/status/Notice';
import { WAIT_SHOWN_AFTER_MS } from './PracticeContent';
import type { AnswerVersion } from './useAnswerDrafts';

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

type TwoVersionsNoticeProps = { shown: AnswerVersion; onSwitch: () => void };

/** The group was submitted, and the learner has written something else: on another device, or since then. */
export function TwoVersionsNotice({ shown, onSwitch }: TwoVersionsNoticeProps) {
  const [text, action] =
    shown === 'submitted'
      ? ['这道题还留着一份没有提交的答案。', '继续作答']
      : ['这道题已经提交过。再次提交会取代上次的答案。', '查看上次的答案'];
  return (
    <Notice tone="warning" text={text}>
      <AppButton size="compact" tone="secondary" label={action} onPress={onSwitch} />
    </Notice>
  );
}

function WaitBanner({ text }: { text: string }) {
  return (
    <Notice tone="warning" icon={<ActivityIndicator size="small" color={colors.greenQuiet} />} text={text} />
  );
}
