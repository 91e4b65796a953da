import Trash2 from 'lucide-react-native/icons/trash-2';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { FollowReadingHistoryRecord } from '@/storage/followReadingHistory';
import { colors, controlSizes, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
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
        <Pressable
          role="button"
          aria-label="删除跟读记录"
          onPress={onDelete}
          style={({ pressed }) => [styles.delete, pressed && styles.pressed]}
        >
          <Icon glyph={Trash2} size={18} color={colors.espressoSoft} />
        </Pressable>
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
  return date.toLocaleString('zh-CN', {
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  });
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
  delete: {
    alignItems: 'center',
    justifyContent: 'center',
    width: controlSizes.primary,
    height: controlSizes.primary,
    marginTop: -10,
    marginRight: -13,
    marginBottom: -10,
    borderRadius: radii.full,
  },
  pressed: { backgroundColor: 'rgba(0,0,0,0.04)' },
  chinese: { ...typography.body, color: colors.espressoSoft },
  date: { ...typography.meta, color: colors.espressoSoft },
  buttons: { flexDirection: 'row', gap: spacing.group, marginTop: spacing.group },
});
