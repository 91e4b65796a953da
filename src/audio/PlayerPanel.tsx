/*
 * Lays out the player: an open playlist, a header row, an error with a retry button, one kind of
 * progress bar and, for recordings, the controls. The panel keeps two things itself, whether the
 * playlist is open and where a seek is heading; the rest comes from `player` and the props. Taps
 * on the time bar, its steps and the side buttons all end in one `seekTo`, which shows the target
 * at once, asks the player to move, and lets go of the target when the recording has caught up or
 * the seek fails.
 */
import ListMusic from 'lucide-react-native/icons/list-music';
import { useEffect, useEffectEvent, useState, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppButton } from '@/ui/AppButton';
import { colors, spacing, typography } from '@/ui/designTokens';
import {
  AUDIO_SEEK_STEP_SECONDS,
  clampSeekTime,
  formatPlaybackTime,
  shouldKeepSeekPreviewProgress,
} from './playbackRules';
import { PlaybackRateMenu, PlayerControls, type PlayerControlsProps } from './PlayerControls';
import { PlayerIconButton } from './PlayerIconButton';
import { Playlist } from './Playlist';
import { ReadonlyProgressSlider, TapOnlyProgressSlider } from './TapOnlyProgressSlider';
import type { CommonAudioPlayerController } from './useCommonAudioPlayer';
import { VinylRecordIcon } from './VinylRecordIcon';

export type PlayerPanelProps = PlayerControlsProps & {
  /** In place of the title. */
  headerContent?: ReactNode;
  /** A button of the screen's own. */
  playerAction?: ReactNode;
  /** "time" moves within the recording, "track" shows which of the list it is. */
  progressMode?: 'track' | 'time';
  /** "controlsStart" leaves speech without a record, and recordings without a subtitle. */
  recordPlacement?: 'header' | 'controlsStart';
  /** Turns the side buttons into rewind and fast-forward. */
  seekStepSeconds?: number;
  showRateMenu?: boolean;
  /** Told where the learner has moved to until the recording is there, then null. */
  onSeekPreviewChange?: (seconds: number | null) => void;
};

type Panel = PlayerPanelProps & { trailingItem?: ReactNode };

export function PlayerPanel(panel: Panel) {
  // With 0 the controls get no `seek`, while a step on the time bar falls back to
  // `AUDIO_SEEK_STEP_SECONDS`.
  const { player, seekStepSeconds = 0 } = panel;
  const [isPlaylistOpen, setIsPlaylistOpen] = useState(false);
  const { previewSeconds, seekTo } = useSeekPreview(player, panel.onSeekPreviewChange);
  // Counts from the position shown, not the one played, so that presses add up: at 10 s with a
  // step of 15, a second press aims at 40 even while the recording still stands at 10.
  const seekBy = (deltaSeconds: number) => seekTo((previewSeconds ?? player.currentTime) + deltaSeconds);

  const { capabilities, errorMessage, tracks, activeIndex } = player;
  // Positions are divided by `duration`, so the time bar waits until it is above 0. Until then
  // "time" falls back to the track bar, if progress is reliable.
  const isTimeShown =
    panel.progressMode === 'time' && capabilities.hasReliableProgress && player.duration > 0;
  // At most one of the two bars is shown, and neither without reliable progress. The track bar
  // counts the active track as done: the second of four fills (1 + 1) / 4 = 50 percent.
  const isTrackShown = !isTimeShown && capabilities.hasReliableProgress;
  const controls = { player };

  return (
    <View style={styles.panel}>
      {player.canShowPlaylist && isPlaylistOpen && <Playlist player={player} />}
      <PanelHeader
        {...panel}
        isTrackShown={isTrackShown}
        playlistToggle={
          player.canShowPlaylist && (
            <PlayerIconButton
              glyph={ListMusic}
              label={isPlaylistOpen ? '收起播放列表' : '展开播放列表'}
              isExpanded={isPlaylistOpen}
              disabled={player.isLoading}
              onPress={() => setIsPlaylistOpen(!isPlaylistOpen)}
            />
          )
        }
      />
      {errorMessage !== null && (
        <View role="alert" style={styles.row}>
          <Text style={styles.error}>{errorMessage}</Text>
          <AppButton
            label="重试"
            size="compact"
            tone="secondary"
            onPress={() => void player.retry().catch(() => {})}
          />
        </View>
      )}
      {isTimeShown && (
        <TimeProgress
          currentTime={previewSeconds ?? player.currentTime}
          duration={player.duration}
          disabled={player.isLoading}
          onSeek={seekTo}
          onStep={(direction) => seekBy(direction * (seekStepSeconds || AUDIO_SEEK_STEP_SECONDS))}
        />
      )}
      {isTrackShown && <ReadonlyProgressSlider progress={((activeIndex + 1) / tracks.length) * 100} />}
      {player.activeTrack?.kind === 'audio' && (
        <PlayerControls
          {...controls}
          seek={seekStepSeconds > 0 ? { stepSeconds: seekStepSeconds, onSeekBy: seekBy } : undefined}
        />
      )}
      {panel.showRateMenu && capabilities.canSetRate && <PlaybackRateMenu {...controls} />}
    </View>
  );
}

/** Shows at once where the learner has moved to: the recording itself gets there a moment later. */
function useSeekPreview(player: CommonAudioPlayerController, onChange?: (seconds: number | null) => void) {
  const { currentTime, duration } = player;
  // The seconds sit in an object so that each `setPreview` brings a new identity. A seek that
  // fails before its target was rendered goes from null to null, and the effect below must still
  // run to take back the target already reported.
  const [preview, setPreview] = useState<{ seconds: number | null }>({ seconds: null });
  const { seconds: previewSeconds } = preview;

  // Of a 200 s recording, 50 s is 25. Called only while there is a preview, so an unknown duration
  // does no harm before the first seek.
  const toPercent = (seconds: number) => (seconds / duration) * 100;
  if (
    previewSeconds !== null &&
    !shouldKeepSeekPreviewProgress(toPercent(currentTime), toPercent(previewSeconds))
  ) {
    // State set while rendering makes React render again at once, before the old target reaches
    // the screen. It can't loop: with null the condition above is false.
    setPreview({ seconds: null });
  }

  // Calls the newest `onChange` without being a dependency, so a parent that passes a new function
  // at each render doesn't set off the effects.
  const reportEnd = useEffectEvent(() => onChange?.(null));
  // Runs on mount too, so the parent hears null once before any seek.
  useEffect(() => {
    if (preview.seconds === null) reportEnd();
  }, [preview]);
  // A panel that goes away in the middle of a seek would otherwise leave the parent with a target
  // that nobody withdraws.
  useEffect(() => () => reportEnd(), []);

  const seekTo = (seconds: number) => {
    // Clamped first, so that the preview, the parent and the player all get the same number.
    const target = clampSeekTime(seconds, duration);
    setPreview({ seconds: target });
    onChange?.(target);
    // After a failure the recording never reaches the target, so the preview is dropped here and
    // the bar returns to the played position.
    player.seekTo(target).catch(() => setPreview({ seconds: null }));
  };
  return { previewSeconds, seekTo };
}

/**
 * Speech has its compact controls in this row unless `headerContent` takes the place; recordings
 * have theirs further down in the panel. What remains in `controls` once the header's own props
 * are taken out is handed on to `PlayerControls`.
 */
function PanelHeader({
  player,
  recordPlacement = 'header',
  headerContent,
  playlistToggle,
  playerAction,
  isTrackShown,
  trailingItem,
  ...controls
}: Panel & { playlistToggle: ReactNode; isTrackShown: boolean }) {
  const track = player.activeTrack;
  // Without an active track the whole row is left out, and with it the playlist button,
  // `playerAction` and `trailingItem`.
  if (!track) return null;
  const isSpeech = track.kind === 'tts';
  const isTitleBare = recordPlacement === 'controlsStart';

  return (
    <View style={[styles.row, isSpeech && styles.speechRow]}>
      {!(isSpeech && isTitleBare) && (
        <VinylRecordIcon isPlaying={player.isPlaying} tone={isSpeech ? 'speech' : 'audio'} />
      )}
      {headerContent || !isSpeech ? (
        <View style={styles.main}>
          {headerContent ?? (
            <>
              <Text numberOfLines={1} style={styles.title}>
                {track.title}
              </Text>
              {!isTitleBare && (
                <Text numberOfLines={1} style={styles.subtitle}>
                  {track.subtitle || '真实音频'}
                </Text>
              )}
            </>
          )}
        </View>
      ) : (
        <PlayerControls isCompact player={player} {...controls} />
      )}
      {playlistToggle}
      {playerAction}
      {isTrackShown && (
        <Text style={styles.count}>{`${player.activeIndex + 1}/${player.tracks.length}`}</Text>
      )}
      {trailingItem}
    </View>
  );
}

type TimeProgressProps = {
  currentTime: number;
  duration: number;
  disabled: boolean;
  onSeek: (seconds: number) => void;
  /**
   * 1 goes forward, -1 back; the panel decides how many seconds that is.
   */
  onStep: (direction: 1 | -1) => void;
};

/**
 * Translates between seconds and the slider's percent, both ways: 30 s of 120 fills 25, and a tap
 * at 50 asks for 60 s. `duration` must be above 0, which the panel checks before rendering this.
 * The fill is held between 0 and 100, even if the time runs past the duration.
 */
function TimeProgress({ currentTime, duration, disabled, onSeek, onStep }: TimeProgressProps) {
  const elapsed = formatPlaybackTime(currentTime);
  const total = formatPlaybackTime(duration);
  return (
    <View style={styles.row}>
      <Text style={styles.time}>{elapsed}</Text>
      <TapOnlyProgressSlider
        progress={Math.min(Math.max(0, (currentTime / duration) * 100), 100)}
        valueText={`${elapsed} / ${total}`}
        disabled={disabled}
        onTap={(progress) => onSeek((progress / 100) * duration)}
        onStep={onStep}
      />
      <Text style={styles.time}>{total}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { alignSelf: 'center', width: '100%', maxWidth: 640, gap: spacing.group },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  // The controls of speech stand here: beside other buttons they may need a line of their own.
  speechRow: { flexWrap: 'wrap', justifyContent: 'flex-end' },
  main: { flex: 1 },
  title: { ...typography.cardTitle, fontWeight: '700', color: colors.greenHouse },
  subtitle: { ...typography.meta, color: colors.espressoSoft },
  count: { ...typography.label, fontWeight: '600', color: colors.espressoSoft },
  error: { ...typography.label, flex: 1, color: colors.danger },
  time: {
    ...typography.meta,
    minWidth: 36,
    color: colors.espressoSoft,
    fontVariant: ['tabular-nums'],
    textAlign: 'center',
  },
});
