import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, Text, View } from 'react-native';
import type { FollowReadingHistoryRecord } from '@/storage/followReadingHistory';
import { colors, spacing, typography } from '@/ui/designTokens';
import { formatCalendarDay } from '@/ui/formatCalendarDay';
import { formatClockTime } from '@/ui/formatClockTime';
import { IconButton } from '@/ui/IconButton';
import { cardFrame } from '@/ui/pageStyles';
import { PlayButton } from '../followReading/PlayButton';
import { PlaybackFailure } from '../PlaybackFailure';
import type { FollowReadingVoice, useFollowReadingPlayback } from './useFollowReadingPlayback';

type FollowReadingRecordCardProps = {
  record: FollowReadingHistoryRecord;
  playback: ReturnType<typeof useFollowReadingPlayback>;
  onDelete: () => void;
};

/** A sentence in two voices: the speaker's and the learner's. */
export function FollowReadingRecordCard({ record, playback, onDelete }: FollowReadingRecordCardProps) {
  const { id, russianText, chineseText, createdAt } = record;
  const renderButton = (voice: FollowReadingVoice, name: string) => (
    <PlayButton
      name={name}
      disabled={playback.isSearching}
      onPress={() => playback.toggle({ record, voice })}
      {...playback.describe({ record, voice })}
    />
  );

  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Text selectable style={styles.russian}>
          {russianText}
        </Text>
        <IconButton
          look="faint"
          glyph={Trash2}
          icon={{ size: 18 }}
          label="删除跟读记录"
          style={styles.delete}
          onPress={onDelete}
        />
      </View>
      <Text selectable style={styles.chinese}>
        {chineseText || '暂无翻译'}
      </Text>
      <Text style={styles.date}>{formatRecordingTime(createdAt)}</Text>
      <View style={styles.buttons}>
        {renderButton('original', '原文')}
        {renderButton('recording', '我的录音')}
      </View>
      <PlaybackFailure message={playback.getErrorMessage(id)} />
    </View>
  );
}

function formatRecordingTime(createdAt: string): string {
  const date = new Date(createdAt);
  if (Number.isNaN(date.getTime())) return '录制时间未知';
  return `${formatCalendarDay(date, '/')} ${formatClockTime(date)}`;
}

const styles = StyleSheet.create({
  card: {
    ...cardFrame,
    gap: spacing.inline,
    marginHorizontal: spacing.page,
    marginBottom: spacing.card,
    padding: spacing.page,
  },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.group },
  russian: { ...typography.sectionTitle, flex: 1, fontWeight: '600', color: colors.greenHouse },
  // In the card's corner, beside the first line.
  delete: { marginTop: -10, marginRight: -13, marginBottom: -10 },
  chinese: { ...typography.body, color: colors.espressoSoft },
  date: { ...typography.meta, color: colors.espressoSoft },
  buttons: { flexDirection: 'row', gap: spacing.group, marginTop: spacing.group },
});
