import Headphones from 'lucide-react-native/icons/headphones';
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { AudioPlayButton } from '@/audio/AudioPlayButton';
import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import { formatPlaybackTime } from '@/audio/playbackRules';
import { useCommonAudioPlayer } from '@/audio/useCommonAudioPlayer';
import { useRestUnderOtherPages } from '@/audio/useRestUnderOtherPages';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { ProgressBar } from '@/ui/ProgressBar';

type ListeningAudioCardProps = {
  tracks: CommonAudioFileTrack[];
  /** Something lies over the card: nobody could pause it. */
  isCovered: boolean;
};

export function ListeningAudioCard({ tracks, isCovered }: ListeningAudioCardProps) {
  const player = useCommonAudioPlayer({ tracks, playlistEnabled: false });
  const { currentTime, errorMessage, isLoading, isPlaying, pause } = player;
  useRestUnderOtherPages(pause);
  useEffect(() => {
    if (isCovered) void pause();
  }, [isCovered, pause]);

  const duration = player.duration || tracks[0]?.durationSeconds || 0;
  const time = [currentTime, duration].map((seconds) => formatPlaybackTime(Math.round(seconds))).join(' / ');

  function press() {
    if (errorMessage) return player.retry();
    return isPlaying ? player.pause() : player.play();
  }

  return (
    <View style={styles.audio}>
      <View style={styles.badge}>
        <Icon glyph={Headphones} size={22} color={colors.greenQuiet} />
      </View>
      <View style={styles.texts}>
        <Text style={styles.title}>听力音频</Text>
        <Text
          aria-live={errorMessage ? 'polite' : undefined}
          style={[styles.meta, errorMessage && styles.failure]}
        >
          {errorMessage ?? time}
        </Text>
        <ProgressBar height={4} percent={duration > 0 ? (currentTime / duration) * 100 : 0} />
      </View>
      <AudioPlayButton
        size={48}
        iconSize={20}
        isPlaying={isPlaying}
        isLoading={isLoading}
        onPress={() => void press()}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  audio: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 44,
    height: 44,
    backgroundColor: colors.greenMist,
    borderRadius: radii.control,
  },
  texts: { flex: 1, gap: spacing.inline },
  title: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '700' },
  meta: { ...typography.meta, color: colors.espressoSoft, fontVariant: ['tabular-nums'] },
  failure: { color: colors.danger },
});
