/*
 * Draws the bottom sheet in which the learner sets text size, page background, text colour and
 * font. It holds no state of its own: the current values come in as props, each press goes out
 * through a callback, and the mark on a choice moves only when the parent passes the new value
 * back. The size can be changed by a step or by pressing a stop on the track, and both ways end in
 * the same callback.
 */
import type { LucideIcon } from 'lucide-react-native';
import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { describeSelection } from '@/ui/describeSelection';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import {
  READING_FONT_OPTIONS,
  READING_READER_THEME_OPTIONS,
  READING_TEXT_COLOR_OPTIONS,
  type ReadingDisplayPreferences,
  type ReadingFontOption,
  type ReadingReaderThemeOption,
} from './readingDisplayPreferences';
import { getDrawnFontFamily } from './readingFont';
import {
  clampReadingTextSize,
  MAX_READING_TEXT_SIZE,
  MIN_READING_TEXT_SIZE,
  setReadingTextSize,
} from './readingTextSize';

type ReadingSettingsSheetProps = ReadingDisplayPreferences & {
  open: boolean;
  /** Told false when the learner closes the sheet. */
  onOpenChange: (open: boolean) => void;
  /**
   * Gets a whole size within the allowed range, from the step buttons as from the track.
   */
  onTextSizeChange: (size: number) => void;
  /**
   * Gets the whole theme, not just its background, so the receiver can also take the text colour
   * that belongs to it.
   */
  onBackgroundThemeChange: (theme: ReadingReaderThemeOption) => void;
  onTextColorChange: (color: string) => void;
  /**
   * Gets undefined for the font of the system, which is a real choice here and not a missing
   * value.
   */
  onFontFamilyChange: (family: string | undefined) => void;
};

/** Low enough that the learner sees each choice on the page above it. */
const SNAP_POINTS = ['36%'] as const;

/**
 * Choices are marked by comparing values, not keys. A theme is recognised by its background alone,
 * so it stays marked when the learner then picks another text colour. The system font has no
 * family, so it is marked when `fontFamily` is undefined.
 */
export function ReadingSettingsSheet({
  open,
  onOpenChange,
  textSize,
  backgroundColor,
  textColor,
  fontFamily,
  onTextSizeChange,
  onBackgroundThemeChange,
  onTextColorChange,
  onFontFamilyChange,
}: ReadingSettingsSheetProps) {
  // The size is clamped before it is shown, because the track marks a stop only on an exact match:
  // 15.5 becomes 16, while unrounded it would mark none.
  return (
    <AppBottomSheet
      label="显示设置"
      visible={open}
      onClose={() => onOpenChange(false)}
      snapPoints={SNAP_POINTS}
      contentFill
      backgroundColor={colors.ceramic}
      contentContainerStyle={styles.content}
    >
      <TextSizeBlock size={clampReadingTextSize(textSize)} onChange={onTextSizeChange} />
      <View style={styles.columns}>
        <View style={styles.column}>
          <SectionLabel>阅读背景</SectionLabel>
          <View style={styles.swatches}>
            {READING_READER_THEME_OPTIONS.map((theme) => (
              <ColorSwatchButton
                key={theme.key}
                color={theme.backgroundColor}
                isSelected={theme.backgroundColor === backgroundColor}
                label={`阅读背景：${theme.label}`}
                onPress={() => onBackgroundThemeChange(theme)}
              />
            ))}
          </View>
        </View>
        <View style={styles.column}>
          <SectionLabel>正文颜色</SectionLabel>
          <View style={styles.swatches}>
            {READING_TEXT_COLOR_OPTIONS.map(({ key, label, value }) => (
              <ColorSwatchButton
                key={key}
                color={value}
                isSelected={value === textColor}
                label={`正文颜色：${label}`}
                onPress={() => onTextColorChange(value)}
              />
            ))}
          </View>
        </View>
      </View>
      <View>
        <SectionLabel>字体</SectionLabel>
        <View style={styles.fonts}>
          {READING_FONT_OPTIONS.map((option) => (
            <FontButton
              key={option.key}
              option={option}
              isSelected={option.family === fontFamily}
              onPress={() => onFontFamilyChange(option.family)}
            />
          ))}
        </View>
      </View>
    </AppBottomSheet>
  );
}

type TextSizeProps = { size: number; onChange: (size: number) => void };

/**
 * Steps are counted from the shown size, so at 16 the buttons give 15 and 17. At either end the
 * button is disabled, as the clamped result would be the same size again.
 */
function TextSizeBlock({ size, onChange }: TextSizeProps) {
  return (
    <View>
      <View style={styles.sizeHeader}>
        <SectionLabel>字号</SectionLabel>
        <Text style={styles.sizeValue}>{size}</Text>
      </View>
      <View style={styles.sizeRow}>
        <StepButton
          label="减小字号"
          icon={Minus}
          disabled={size <= MIN_READING_TEXT_SIZE}
          onPress={() => onChange(setReadingTextSize(size, -1))}
        />
        <Text aria-hidden style={[styles.previewLetter, styles.smallLetter]}>
          A
        </Text>
        <DiscreteReadingTextSizeTrack size={size} onChange={onChange} />
        <Text aria-hidden style={[styles.previewLetter, styles.largeLetter]}>
          A
        </Text>
        <StepButton
          label="增大字号"
          icon={Plus}
          disabled={size >= MAX_READING_TEXT_SIZE}
          onPress={() => onChange(setReadingTextSize(size, 1))}
        />
      </View>
    </View>
  );
}

/**
 * The number of steps between the smallest and the largest size: 24 - 14 = 10. There is one stop
 * more than that, since both ends count.
 */
const SIZE_RANGE = MAX_READING_TEXT_SIZE - MIN_READING_TEXT_SIZE;
/**
 * Every whole size from 14 to 24, eleven in all. A size between two of them could not be marked on
 * the track.
 */
const SIZE_STOPS = Array.from({ length: SIZE_RANGE + 1 }, (_, place) => MIN_READING_TEXT_SIZE + place);

/**
 * Draws a line with a filled part and lays the pressable stops over it. Dots up to the current
 * size take the colour of the fill; the current one is larger and carries its number.
 */
function DiscreteReadingTextSizeTrack({ size, onChange }: TextSizeProps) {
  // The fill is measured in steps, not stops: size 16 gives (16 - 14) / 10 = 20%, size 14 gives 0%
  // and size 24 the full line. It meets the dots only because the line starts and ends at the
  // middle of the outer stops.
  return (
    <View style={styles.track}>
      <View style={styles.trackLine}>
        <View
          style={[styles.trackFill, { width: `${((size - MIN_READING_TEXT_SIZE) / SIZE_RANGE) * 100}%` }]}
        />
      </View>
      <View style={styles.stops}>
        {SIZE_STOPS.map((stop) => (
          <Pressable
            key={stop}
            role="button"
            aria-label={`字号 ${stop}`}
            {...describeSelection(stop === size)}
            hitSlop={8}
            onPress={() => onChange(stop)}
            style={({ pressed }) => [styles.stop, pressed && styles.pressed]}
          >
            <View
              style={[styles.dot, stop <= size && styles.reachedDot, stop === size && styles.selectedDot]}
            />
            {stop === size && <Text style={styles.stopNumber}>{stop}</Text>}
          </Pressable>
        ))}
      </View>
    </View>
  );
}

type StepButtonProps = { label: string; icon: LucideIcon; disabled: boolean; onPress: () => void };

/**
 * The pressable area is larger than the circle drawn inside it, so the look of the button can
 * change without making it harder to hit. The icon has no text, so `label` is what a screen reader
 * has to go by.
 */
function StepButton({ label, icon, disabled, onPress }: StepButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.touchArea, disabled && styles.disabled, pressed && styles.pressed]}
    >
      <View style={styles.step}>
        <Icon glyph={icon} size={18} color={colors.greenHouse} />
      </View>
    </Pressable>
  );
}

type ColorSwatchButtonProps = { color: string; isSelected: boolean; label: string; onPress: () => void };

/**
 * The colour itself is the only thing to see, so `label` must name both the setting and the
 * choice. Both rows of swatches use this button, and some colours have the same name in neither.
 */
function ColorSwatchButton({ color, isSelected, label, onPress }: ColorSwatchButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      {...describeSelection(isSelected)}
      onPress={onPress}
      style={({ pressed }) => [styles.touchArea, pressed && styles.pressed]}
    >
      <View style={[styles.swatch, { backgroundColor: color }, isSelected && styles.selectedSwatch]} />
    </Pressable>
  );
}

type FontButtonProps = { option: ReadingFontOption; isSelected: boolean; onPress: () => void };

/**
 * The button shows a sample in the font it stands for, while its spoken label keeps the option's
 * own name.
 */
function FontButton({ option: { label, family, group }, isSelected, onPress }: FontButtonProps) {
  // The handwriting is tested first because it has a family too, and would otherwise show its
  // Chinese label instead of Russian letters. Georgia shows its own name, and the option without a
  // family shows "System". The test depends on the exact group name in the font options.
  const sample = group === '手写体' ? 'Почерк' : family ? label : 'System';
  return (
    <Pressable
      role="button"
      aria-label={`字体：${label}`}
      {...describeSelection(isSelected)}
      onPress={onPress}
      style={({ pressed }) => [styles.font, isSelected && styles.selectedFont, pressed && styles.pressed]}
    >
      <Text style={[styles.fontSample, { fontFamily: getDrawnFontFamily(family) }]}>{sample}</Text>
    </Pressable>
  );
}

function SectionLabel({ children }: { children: string }) {
  return <Text style={styles.sectionLabel}>{children}</Text>;
}

/**
 * The visible circle is smaller than its touch area. The row of swatches is pulled outwards by the
 * margin between the two, so that the first circle, not its invisible edge, lines up with the
 * label above.
 */
const SWATCH_SIZE = 30;
/** Around a swatch, within its touch area. */
const SWATCH_MARGIN = (controlSizes.primary - SWATCH_SIZE) / 2;
/**
 * Half the width of one stop, as a share of the track. Eleven equal stops are about 9.09% wide
 * each, so the line is set in by about 4.55% at both ends. Changing the size limits adjusts this
 * by itself.
 */
const HALF_STOP = `${50 / SIZE_STOPS.length}%` as const;

/**
 * The stops cover the track absolutely and share its width equally, which the percentages of the
 * line rely on. The stop's number is placed absolutely too, so that it doesn't push its dot off
 * the line: it begins 9 below the middle, just clear of the selected dot, which reaches 7.
 */
const styles = StyleSheet.create({
  content: { gap: spacing.inline, paddingTop: 0 },
  sectionLabel: { ...typography.label, fontWeight: '700', color: colors.espressoSoft },
  /** The sheet's close button stands at its right. */
  sizeHeader: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 40,
    paddingRight: 44,
  },
  sizeValue: { ...typography.label, fontWeight: '800', color: colors.greenHouse },
  sizeRow: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.inline,
    // Below the reach of the sheet's own button.
    marginTop: 12,
    marginHorizontal: -4,
  },
  previewLetter: { fontWeight: '700', color: colors.espressoSoft },
  smallLetter: { fontSize: 13 },
  largeLetter: { fontSize: 21 },
  track: { flex: 1, height: controlSizes.primary, justifyContent: 'center' },
  // The line goes from the middle of the first stop to the middle of the last.
  trackLine: {
    height: 3,
    marginHorizontal: HALF_STOP,
    borderRadius: radii.full,
    backgroundColor: colors.clayLine,
  },
  trackFill: { height: '100%', borderRadius: radii.full, backgroundColor: colors.greenQuiet },
  stops: { ...StyleSheet.absoluteFill, flexDirection: 'row' },
  stop: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  dot: { width: 8, height: 8, borderRadius: radii.full, backgroundColor: colors.clayLine },
  reachedDot: { backgroundColor: colors.greenQuiet },
  selectedDot: { width: 14, height: 14 },
  stopNumber: {
    position: 'absolute',
    top: '50%',
    marginTop: 9,
    fontSize: 11,
    lineHeight: 13,
    fontWeight: '700',
    color: colors.greenQuiet,
  },
  touchArea: {
    alignItems: 'center',
    justifyContent: 'center',
    width: controlSizes.primary,
    height: controlSizes.primary,
  },
  step: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 36,
    height: 36,
    borderRadius: radii.full,
    borderWidth: 1,
    borderColor: colors.clayLine,
    backgroundColor: colors.foam,
  },
  disabled: { opacity: 0.45 },
  columns: { flexDirection: 'row', gap: spacing.page },
  column: { flex: 1 },
  swatches: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -SWATCH_MARGIN },
  fonts: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.group, marginTop: spacing.inline },
  swatch: {
    width: SWATCH_SIZE,
    height: SWATCH_SIZE,
    borderRadius: radii.full,
    borderWidth: 1,
    borderColor: colors.clayLine,
  },
  selectedSwatch: { borderWidth: 2, borderColor: colors.greenQuiet },
  font: {
    justifyContent: 'center',
    minHeight: controlSizes.primary,
    paddingHorizontal: spacing.page,
    borderRadius: radii.full,
    borderWidth: 1,
    borderColor: colors.clayLine,
    backgroundColor: colors.foam,
  },
  selectedFont: { borderColor: colors.greenQuiet, backgroundColor: colors.greenMist },
  fontSample: { ...typography.cardTitle, color: colors.greenHouse },
  pressed: pressedLooks.shrunk,
});
