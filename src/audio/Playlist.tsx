/*
 * Lists the tracks as rows to press, under a heading, with the active one highlighted. It keeps no
 * state: a press only hands the track's `id` to `player.selectTrack`, and the highlight moves when
 * `player.activeIndex` does. Above 240 points in height the list scrolls.
 */
import ListMusic from 'lucide-react-native/icons/list-music';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { describeSelection } from '@/ui/describeSelection';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import type { CommonAudioPlayerController } from './useCommonAudioPlayer';

/** A press on a track chooses it; it plays when the learner says so. */
export function Playlist({ player }: { player: CommonAudioPlayerController }) {
  return (
    <View style={styles.card}>
      <View style={styles.heading}>
        <Icon glyph={ListMusic} size={18} color={colors.greenQuiet} />
        <Text style={styles.headingText}>播放列表</Text>
      </View>
      <ScrollView style={styles.tracks}>
        {player.tracks.map(({ id, kind, title }, index) => {
          // The active row is found by position, but a press passes the `id`. The rows must
          // therefore keep the order of `player.tracks`: sorting or filtering them here would
          // highlight the wrong one. An index outside the list highlights none.
          const isActive = index === player.activeIndex;
          // The `id` is also React's key, so two tracks must not share one. A kind other than
          // "audio" gets the label TTS.
          return (
            <Pressable
              key={id}
              role="button"
              {...describeSelection(isActive)}
              onPress={() => void player.selectTrack(id)}
              style={[styles.track, isActive && styles.activeTrack]}
            >
              <Text style={[styles.kind, isActive && styles.activeKind]}>
                {kind === 'audio' ? '音频' : 'TTS'}
              </Text>
              <Text numberOfLines={1} style={[styles.title, isActive && styles.activeTitle]}>
                {title}
              </Text>
            </Pressable>
          );
        })}
      </ScrollView>
    </View>
  );
}

/**
 * `kind` has a fixed width so that the titles line up under either label; `title` takes what is
 * left of the row.
 */
const styles = StyleSheet.create({
  card: {
    gap: spacing.group,
    padding: spacing.card,
    borderRadius: radii.card,
    borderWidth: 1,
    borderColor: colors.clayLine,
    backgroundColor: colors.neutralCool,
  },
  heading: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  headingText: { ...typography.body, fontWeight: '700', color: colors.greenHouse },
  tracks: { maxHeight: 240 },
  track: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minHeight: 44,
    paddingHorizontal: spacing.group,
    borderRadius: radii.small,
  },
  activeTrack: { backgroundColor: colors.greenMist },
  kind: { ...typography.micro, width: 32, color: colors.espressoSoft },
  activeKind: { color: colors.greenQuiet },
  title: { ...typography.body, flex: 1, color: colors.espresso },
  activeTitle: { fontWeight: '700', color: colors.greenHouse },
});
