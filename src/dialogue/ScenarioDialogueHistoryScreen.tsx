import { queryOptions, skipToken, useQuery } from '@tanstack/react-query';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import MessageCirclePlus from 'lucide-react-native/icons/message-circle-plus';
import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppFocusEffect, useAppRouter } from '@/platform/router';
import { type Asker, useAsker } from '@/session/asker';
import {
  formatScenarioDialogueHistoryTime,
  listConversations,
  type ScenarioDialogueConversationSummary,
} from '@/storage/scenarioDialogueHistory';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { ListPageSkeleton } from '@/ui/lists/ListPageSkeleton';
import { ListStatusCard } from '@/ui/lists/ListStatusCard';
import { cardFrame, pageStyles, wideColumn } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/status/QueryContent';
import { TopBar } from '@/ui/TopBar';
import { FREE_DIALOGUE_OPTION, scenarioOptionsFromConfig } from './dialogueConfig';
import {
  presentScenarioDialogueVoiceOptions,
  resolveConversationScenarioId,
  type ScenarioDialogueConversationMode,
} from './dialogueSettings';
import { buildSettingsAction, DialogueSettingsSheets, type DialogueSheet } from './DialogueSettingsSheets';
import { ScenarioDialogueModeControl } from './ScenarioDialogueModeControl';
import { useChangeableSettings, useDialogueSetup } from './useDialogueSetup';

/** Where whoever has talked before begins: a new conversation, or one of the last ones again. */
export function ScenarioDialogueHistoryScreen() {
  const router = useAppRouter();
  const { bottom } = useSafeAreaInsets();
  const asker = useAsker();
  const conversations = useQuery(buildConversationsQuery(asker));
  const { refetch } = conversations;
  const isAsked = Boolean(asker.accessToken);
  useAppFocusEffect(() => {
    if (isAsked) void refetch({ cancelRefetch: false });
  });

  const setup = useDialogueSetup();
  const { settings, changeSettings } = useChangeableSettings(setup?.settings);
  const [openSheet, setOpenSheet] = useState<DialogueSheet | null>(null);
  const voiceOptions = presentScenarioDialogueVoiceOptions(setup?.config.voices ?? []);
  const scenarioOptions = [FREE_DIALOGUE_OPTION, ...(setup ? scenarioOptionsFromConfig(setup.config) : [])];

  const changeMode = (conversationMode: ScenarioDialogueConversationMode) => {
    if (conversationMode !== settings?.conversationMode) changeSettings({ conversationMode });
    if (conversationMode === 'scenario') setOpenSheet('scenario');
  };
  const describeSettings = () => {
    if (!settings) return '正在读取对话设置';
    const { conversationMode, scenarioId, voice, playbackRate } = settings;
    const id = resolveConversationScenarioId(conversationMode, scenarioId);
    const scenario = scenarioOptions.find((option) => option.id === id) ?? FREE_DIALOGUE_OPTION;
    const voiceName = voiceOptions.find((option) => option.voice === voice)?.displayName ?? voice;
    return [scenario.title, voiceName, `${playbackRate}x`].join(' · ');
  };
  const openNewDialogue = () => {
    if (!settings) return;
    const { conversationMode, scenarioId, voice, playbackRate, targetLanguage } = settings;
    router.push({
      pathname: '/scenario-dialogue',
      params: {
        scenarioId: resolveConversationScenarioId(conversationMode, scenarioId),
        playbackRate: String(playbackRate),
        voice,
        targetLanguage,
      },
    });
  };

  return (
    <View style={pageStyles.page}>
      <TopBar
        title="情景对话"
        actions={[buildSettingsAction(settings && (() => setOpenSheet('settings')))]}
      />
      <QueryContent
        query={conversations}
        waiting={
          <View style={styles.content}>
            <ListPageSkeleton showHeader accessibilityLabel="正在读取本地对话记录" />
          </View>
        }
        failure={{
          title: '本地对话记录加载失败',
          body: '请检查设备存储后重新加载。',
          retryLabel: '重新加载',
        }}
      >
        {(rows) => (
          <ScrollView
            showsVerticalScrollIndicator={false}
            contentContainerStyle={[styles.content, { paddingBottom: spacing.major + bottom }]}
          >
            <View style={!settings && styles.waiting}>
              <ScenarioDialogueModeControl
                selectedValue={settings?.conversationMode ?? 'scenario'}
                onChange={changeMode}
              />
            </View>
            <NewDialogueCard
              description={describeSettings()}
              disabled={!settings}
              onPress={openNewDialogue}
            />
            <View style={styles.sectionHeader}>
              <Heading style={styles.sectionTitle}>最近对话</Heading>
              {rows.length > 0 && <Text style={styles.count}>{`${rows.length} 条`}</Text>}
            </View>
            {rows.length > 0 ? (
              <ConversationRows
                conversations={rows}
                onOpen={(conversationId) =>
                  router.push({ pathname: '/scenario-dialogue', params: { conversationId } })
                }
              />
            ) : (
              <View style={styles.empty}>
                <ListStatusCard
                  icon={MessageCircle}
                  title="暂无本地对话记录"
                  body="点击上方“新对话”开始练习。"
                />
              </View>
            )}
          </ScrollView>
        )}
      </QueryContent>

      {setup && settings && (
        <DialogueSettingsSheets
          open={openSheet}
          onClose={() => setOpenSheet(null)}
          config={setup.config}
          scenarioOptions={scenarioOptions}
          settings={settings}
          onChange={changeSettings}
          onSelectScenario={changeSettings}
        />
      )}
    </View>
  );
}

function buildConversationsQuery({ userId, accessToken }: Asker) {
  return queryOptions({
    queryKey: ['scenario-dialogue', 'conversations', userId],
    queryFn: accessToken ? () => listConversations(userId) : skipToken,
    networkMode: 'always',
    meta: { suppressGlobalError: true },
  });
}

type NewDialogueCardProps = { description: string; disabled: boolean; onPress: () => void };

function NewDialogueCard({ description, disabled, onPress }: NewDialogueCardProps) {
  return (
    <Pressable
      role="button"
      aria-label="开始新的情景对话"
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.newDialogue, disabled && styles.waiting, pressed && styles.pressed]}
    >
      <View style={styles.newIcon}>
        <Icon glyph={MessageCirclePlus} size={24} color={colors.greenHouse} />
      </View>
      <View style={styles.texts}>
        <Text style={styles.newTitle}>开始新对话</Text>
        <Text numberOfLines={1} style={styles.newDescription}>
          {description}
        </Text>
      </View>
      <View style={styles.pill}>
        <Text style={styles.pillText}>开始</Text>
        <Icon glyph={ChevronRight} size={15} color={colors.greenHouse} />
      </View>
    </Pressable>
  );
}

type ConversationRowsProps = {
  conversations: ScenarioDialogueConversationSummary[];
  onOpen: (conversationId: string) => void;
};

function ConversationRows({ conversations, onOpen }: ConversationRowsProps) {
  return (
    <View style={styles.rows}>
      {conversations.map(({ id, scenarioTitleSnapshot: title, lastMessagePreview, lastMessageAt }, place) => {
        const time = formatScenarioDialogueHistoryTime(lastMessageAt);
        return (
          <Pressable
            key={id}
            role="button"
            aria-label={[title, lastMessagePreview, time].join('，')}
            onPress={() => onOpen(id)}
            style={({ pressed }) => [styles.row, pressed && styles.pressedRow]}
          >
            <View style={styles.rowIcon}>
              <Icon glyph={MessageCircle} size={20} color={colors.greenQuiet} />
            </View>
            <View style={[styles.rowContent, place > 0 && styles.divided]}>
              <View style={styles.texts}>
                <View style={styles.rowHead}>
                  <Text numberOfLines={1} style={styles.rowTitle}>
                    {title}
                  </Text>
                  <Text style={styles.rowTime}>{time}</Text>
                </View>
                <Text numberOfLines={1} style={styles.preview}>
                  {lastMessagePreview}
                </Text>
              </View>
              <Icon glyph={ChevronRight} size={18} color={colors.espressoSoft} />
            </View>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { ...wideColumn, gap: spacing.page, padding: spacing.page },
  waiting: { opacity: 0.58 },
  newDialogue: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    padding: spacing.page,
    borderRadius: radii.sheet,
    backgroundColor: colors.greenHouse,
  },
  pressed: pressedLooks.sunk,
  newIcon: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 48,
    height: 48,
    borderRadius: radii.full,
    backgroundColor: colors.greenSoft,
  },
  texts: { flex: 1, gap: 2 },
  newTitle: { ...typography.sectionTitle, fontWeight: '700', color: colors.foam },
  newDescription: { ...typography.label, color: colors.whiteSoft },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingVertical: 7,
    paddingLeft: spacing.card,
    paddingRight: spacing.group,
    borderRadius: radii.full,
    backgroundColor: colors.gold,
  },
  pillText: { ...typography.label, fontWeight: '700', color: colors.greenHouse },
  sectionHeader: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
  sectionTitle: { ...typography.sectionTitle, fontWeight: '700', color: colors.greenHouse },
  count: { ...typography.label, color: colors.espressoSoft },
  // The card brings margins of its own.
  empty: { marginHorizontal: -spacing.page },
  rows: { ...cardFrame, overflow: 'hidden', borderRadius: radii.sheet },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.card, paddingLeft: spacing.card },
  pressedRow: { backgroundColor: colors.greenWash },
  rowIcon: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 40,
    height: 40,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  rowContent: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    paddingVertical: spacing.card,
    paddingRight: spacing.card,
  },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.clayLine },
  rowHead: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.group },
  rowTitle: { ...typography.cardTitle, flex: 1, fontWeight: '700', color: colors.greenHouse },
  rowTime: { ...typography.meta, color: colors.espressoSoft },
  preview: { ...typography.label, color: colors.espressoSoft },
});
