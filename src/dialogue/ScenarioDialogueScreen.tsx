import { useQuery } from '@tanstack/react-query';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import { StyleSheet, View } from 'react-native';
import { readRouteText, useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { spacing } from '@/ui/designTokens';
import { PageStatus } from '@/ui/status/PageStatus';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { ControlCapsule } from './ControlCapsule';
import { DialoguePage } from './DialoguePage';
import { buildStoredConversationQuery } from './storedConversation';
import { useDialogueSetup } from './useDialogueSetup';

/** A new conversation, or one that goes on. */
export function ScenarioDialogueScreen() {
  const params = useAppLocalSearchParams();
  const readParam = (name: string) => readRouteText(params[name]).trim();
  const conversationId = readParam('conversationId');
  const setup = useDialogueSetup({
    scenarioId: readParam('scenarioId'),
    voice: readParam('voice'),
    playbackRate: readParam('playbackRate'),
    targetLanguage: readParam('targetLanguage'),
  });
  const stored = useQuery(buildStoredConversationQuery(useAsker(), conversationId));

  if (setup && !conversationId) return <DialoguePage setup={setup} />;
  if (setup && stored.data) return <DialoguePage setup={setup} stored={stored.data} />;
  return (
    <View style={pageStyles.page}>
      <TopBar title="情景对话" />
      {stored.error && !stored.isFetching ? (
        <RestoreFailure onRetry={() => void stored.refetch()} />
      ) : (
        <PageStatus isLoading title={conversationId ? '正在恢复本地会话' : '正在读取对话设置'} />
      )}
      {!conversationId && <ControlCapsule isCalling={false} />}
    </View>
  );
}

function RestoreFailure({ onRetry }: { onRetry: () => void }) {
  const router = useAppRouter();
  const actions = (
    <View style={styles.actions}>
      <AppButton label="重试" onPress={onRetry} />
      <AppButton
        label="返回历史列表"
        tone="outline"
        onPress={() => router.replace('/scenario-dialogue-history')}
      />
    </View>
  );
  return (
    <PageStatus
      icon={CircleAlert}
      title="历史会话读取失败"
      body="历史会话读取失败，请重试。"
      action={actions}
    />
  );
}

const styles = StyleSheet.create({ actions: { alignSelf: 'stretch', gap: spacing.group } });
