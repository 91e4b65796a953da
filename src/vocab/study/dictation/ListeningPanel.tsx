import Info from 'lucide-react-native/icons/info';
import Lightbulb from 'lucide-react-native/icons/lightbulb';
import Volume2 from 'lucide-react-native/icons/volume-2';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { AudioPlayButton } from '@/audio/AudioPlayButton';
import type { SpeechButtonStatus } from '@/audio/useSpeechButton';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { StudyPanel } from './StudyPanel';

type ListeningPanelProps = {
  speechStatus: SpeechButtonStatus;
  onPlay: () => void;
  favoriteButton: ReactNode;
};

/** The word that is asked for, to be heard as often as the learner likes. */
export function ListeningPanel({ speechStatus, onPlay, favoriteButton }: ListeningPanelProps) {
  return (
    <StudyPanel icon={Volume2} title="听音拼写" accessory={favoriteButton}>
      <View style={styles.sound}>
        <SoundWaveMark />
        <AudioPlayButton
          elevated
          size={68}
          iconSize={28}
          label="播放单词"
          isLoading={speechStatus === 'loading'}
          isPlaying={speechStatus === 'speaking'}
          onPress={onPlay}
        />
        <SoundWaveMark mirrored />
      </View>
      <View style={styles.hint}>
        <Icon glyph={Lightbulb} size={15} color={colors.gold} />
        <Text style={styles.hintText}>小提示：点</Text>
        <Icon glyph={Info} size={15} color={colors.greenQuiet} />
        <Text style={styles.hintText}>查看释义与提示</Text>
      </View>
    </StudyPanel>
  );
}

const BARS = [14, 26, 36];

function SoundWaveMark({ mirrored = false }: { mirrored?: boolean }) {
  return (
    <View style={[styles.wave, mirrored && styles.mirrored]}>
      {BARS.map((height) => (
        <View key={height} style={[styles.bar, { height }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  sound: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.major },
  wave: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  mirrored: { flexDirection: 'row-reverse' },
  bar: { width: 6, backgroundColor: colors.greenSoft, borderRadius: radii.full },
  hint: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    flexWrap: 'wrap',
    gap: spacing.inline,
  },
  hintText: { ...typography.meta, color: colors.espressoSoft },
});
