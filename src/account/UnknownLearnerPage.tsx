import { View } from 'react-native';
import { useAppSelector } from '@/session/sessionStore';
import { PageStatus } from '@/ui/status/PageStatus';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';

/** A learner's page until the session has been read. A guest sees nothing of it and is led to the sign-in card. */
export function UnknownLearnerPage({ title }: { title: string }) {
  const isKnown = useAppSelector(({ auth }) => auth.hydrated);
  if (isKnown) return null;
  return (
    <View style={pageStyles.page}>
      <TopBar title={title} />
      <PageStatus isLoading title="正在读取登录状态" />
    </View>
  );
}
