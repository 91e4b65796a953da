/*
 * Lists the locally stored records under a heading with their count, or shows a placeholder when
 * there are none. It holds no state and does no work on the records: it tells each card whether
 * its own record is being restored, and passes the parent's actions on to it.
 */
import AudioLines from 'lucide-react-native/icons/audio-lines';
import History from 'lucide-react-native/icons/history';
import { StyleSheet, Text, View } from 'react-native';

import type { AiDubbingLocalHistoryRecord } from '@/storage/aiDubbingLocalHistory';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { HistoryProjectCard, type HistoryRecordActions } from './HistoryProjectCard';

/**
 * The panel takes the same actions as a card, so an action added to HistoryRecordActions becomes a
 * prop here too and travels down with the rest.
 */
type HistoryPanelProps = HistoryRecordActions & {
  /**
   * Drawn in the order and number given. Nothing here sorts the records or cuts them to the 20
   * that the hint names; the caller has to do both. Their ids must be unique, as they serve as
   * keys.
   */
  history: AiDubbingLocalHistoryRecord[];
  /** The records whose files are being made or fetched. */
  restoringIds: readonly string[];
};

/** What this phone has kept, the newest first. */
export function HistoryPanel({ history, restoringIds, ...actions }: HistoryPanelProps) {
  // With restoringIds ['b'] and records a and b, only the card of b is told that it is restoring.
  return (
    <View style={styles.panel}>
      <View style={styles.texts}>
        <View style={styles.header}>
          <Icon glyph={History} size={20} color={colors.greenQuiet} />
          <Heading style={styles.title}>生成历史</Heading>
          <Text style={styles.count}>{`${history.length} 条`}</Text>
        </View>
        <Text style={styles.hint}>仅保存在当前设备，最多保留最近 20 条。</Text>
      </View>
      {history.length === 0 ? (
        <View style={styles.empty}>
          <Icon glyph={AudioLines} size={30} color={colors.greenQuiet} />
          <Text style={styles.emptyTitle}>暂无历史</Text>
          <Text style={styles.hint}>生成后的音频会显示在这里。</Text>
        </View>
      ) : (
        history.map((project) => (
          <HistoryProjectCard
            key={project.id}
            project={project}
            isRestoring={restoringIds.includes(project.id)}
            {...actions}
          />
        ))
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: spacing.card },
  texts: { gap: spacing.inline, paddingHorizontal: spacing.inline },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  title: { ...typography.sectionTitle, flex: 1, color: colors.greenHouse, fontWeight: '700' },
  count: { ...typography.label, color: colors.greenQuiet, fontWeight: '700' },
  hint: { ...typography.label, color: colors.espressoSoft },
  empty: {
    ...cardFrame,
    alignItems: 'center',
    gap: spacing.inline,
    paddingHorizontal: spacing.page,
    paddingVertical: 44,
  },
  emptyTitle: {
    ...typography.cardTitle,
    marginTop: spacing.group,
    color: colors.greenHouse,
    fontWeight: '700',
  },
});
