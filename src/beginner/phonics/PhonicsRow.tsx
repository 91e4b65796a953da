import Pause from 'lucide-react-native/icons/pause';
import Play from 'lucide-react-native/icons/play';
import { memo } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { describeSelection } from '@/ui/describeSelection';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
import { IconButton } from '@/ui/IconButton';
import { cardFrame, wideColumn } from '@/ui/pageStyles';
import type { BeginnerPhonicsItem } from '../beginnerVillageRecords';
import { PHONICS_COLUMNS, type PhonicsPlaybackUnit } from './phonicsPlayback';

/** Names the columns; it stays while the rows scroll. */
export function PhonicsTableHeader() {
  return (
    <View style={styles.header}>
      <View style={styles.headerRow}>
        <View style={styles.letterColumn} />
        {PHONICS_COLUMNS.map(({ group, title }) => (
          <View key={group} style={styles.column}>
            <FittedText minimumFontScale={0.85} style={styles.headerText}>
              {title}
            </FittedText>
          </View>
        ))}
      </View>
    </View>
  );
}

type PhonicsRowProps = {
  item: BeginnerPhonicsItem;
  units: PhonicsPlaybackUnit[];
  /** Only if it is one of this row. */
  highlightedTrackId: string | undefined;
  /** The row is being played through. */
  isRunning: boolean;
  onPlayUnit: (units: PhonicsPlaybackUnit[], trackId: string) => void;
  onPlayRow: (units: PhonicsPlaybackUnit[]) => void;
  onPause: () => void;
};

export const PhonicsRow = memo(function PhonicsRow({
  item: { letterText, phoneticText },
  units,
  highlightedTrackId,
  isRunning,
  onPlayUnit,
  onPlayRow,
  onPause,
}: PhonicsRowProps) {
  const isSilent = !units.some(({ sourceUri }) => sourceUri);
  return (
    <View style={styles.row}>
      <View style={styles.letterColumn}>
        <View style={styles.badge}>
          <FittedText minimumFontScale={0.5} style={styles.letter}>
            {letterText}
          </FittedText>
        </View>
        <FittedText minimumFontScale={0.6} style={styles.phonetic}>
          {phoneticText}
        </FittedText>
        <IconButton
          look="filled"
          glyph={isRunning ? Pause : Play}
          icon={{ size: 18, fill: colors.foam }}
          label={isRunning ? '暂停拼读' : '从当前高亮单词播放拼读'}
          disabled={isSilent}
          onPress={() => (isRunning ? onPause() : onPlayRow(units))}
        />
      </View>
      {PHONICS_COLUMNS.map(({ group, title }) => (
        <View key={group} role="group" aria-label={title} style={styles.column}>
          {units
            .filter((unit) => unit.group === group)
            .map(({ trackId, text, sourceUri }) => {
              const isHighlighted = trackId === highlightedTrackId;
              return (
                <Pressable
                  key={trackId}
                  role="button"
                  aria-label={`播放 ${text}`}
                  aria-disabled={!sourceUri}
                  {...describeSelection(isHighlighted)}
                  disabled={!sourceUri}
                  onPress={() => onPlayUnit(units, trackId)}
                  style={({ pressed }) => [
                    styles.chip,
                    isHighlighted && styles.highlighted,
                    !sourceUri && styles.disabled,
                    pressed && styles.pressed,
                  ]}
                >
                  <FittedText
                    minimumFontScale={0.72}
                    style={[styles.unit, isHighlighted && styles.highlightedUnit]}
                  >
                    {text}
                  </FittedText>
                </Pressable>
              );
            })}
        </View>
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  header: { borderBottomWidth: 1, borderBottomColor: colors.clayLine, backgroundColor: colors.foam },
  headerRow: {
    ...wideColumn,
    flexDirection: 'row',
    gap: 6,
    // As far from the edge as what is in the rows' cards.
    paddingHorizontal: spacing.card + spacing.group + 1,
    paddingVertical: 10,
  },
  headerText: { ...typography.meta, fontWeight: '600', color: colors.espressoSoft, textAlign: 'center' },
  row: {
    ...cardFrame,
    flexDirection: 'row',
    gap: 6,
    marginHorizontal: spacing.card,
    marginBottom: spacing.card,
    paddingHorizontal: spacing.group,
    paddingVertical: spacing.card,
  },
  letterColumn: { alignItems: 'center', gap: spacing.group, width: 52 },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 46,
    height: 46,
    paddingHorizontal: spacing.inline,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  letter: { fontSize: 22, lineHeight: 28, fontWeight: '700', color: colors.greenHouse },
  phonetic: { ...typography.meta, color: colors.espressoSoft },
  column: { flex: 1, minWidth: 0, gap: 6 },
  chip: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: controlSizes.primary,
    paddingHorizontal: 2,
    borderRadius: radii.small,
    backgroundColor: colors.greenWash,
  },
  highlighted: { backgroundColor: colors.greenQuiet },
  unit: { fontSize: 15, lineHeight: 21, fontWeight: '600', color: colors.greenHouse, textAlign: 'center' },
  highlightedUnit: { color: colors.foam },
  disabled: { opacity: 0.4 },
  pressed: pressedLooks.shrunk,
});
