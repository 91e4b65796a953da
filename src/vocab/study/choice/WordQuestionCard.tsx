/*
 * Draws the card above the options. For the type `word` the prompt is the meaning, labelled 释义;
 * for any other type it is the word as displayed, labelled 俄语 and with a link to its details.
 * Sound, favourite button and navigation come in as props, so the card has no state of its own.
 * The decoration is drawn first and lies behind the content, and the helpers fit the text sizes to
 * the prompt's length and the screen.
 */
import Info from 'lucide-react-native/icons/info';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AudioPlayButton } from '@/audio/AudioPlayButton';
import { colors, pressedLooks, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import { vocabChoiceWordDisplayText } from '../../studyItems';
import type { VocabChoiceQuestion } from '../../vocabRecords';
import { findPartOfSpeechLabel } from '../partOfSpeechLabel';

type WordQuestionCardProps = {
  question: VocabChoiceQuestion;
  isCompact: boolean;
  favoriteButton: ReactNode;
  /** None when there is nothing to hear. */
  speech: { isLoading: boolean; isPlaying: boolean; onPress: () => void } | undefined;
  onOpenDetail: () => void;
};

/**
 * The longest prompt, in UTF-16 units, that still gets the larger size; a combining stress mark
 * counts as one more.
 */
const LONG_PROMPT_LENGTH = 18;

/** What is asked: a Russian word, which can be heard and looked up, or a meaning. */
export function WordQuestionCard({
  question,
  isCompact,
  favoriteButton,
  speech,
  onOpenDetail,
}: WordQuestionCardProps) {
  const { questionType, promptText, word } = question;
  // Here the word is the answer, so the link to its details is left out.
  const isWordAskedFor = questionType === 'word';
  const prompt = isWordAskedFor ? promptText : vocabChoiceWordDisplayText(question);
  // Empty entries are dropped before joining, so no stray separator appears: no part of speech and
  // the labels a and b give "a · b". With nothing left, the line isn't drawn.
  const grammar = [findPartOfSpeechLabel(word), ...(word.grammarLabels ?? [])].filter(Boolean).join(' · ');

  return (
    <View style={[styles.card, { minHeight: isCompact ? 168 : 196 }]}>
      <View aria-hidden style={styles.decoration}>
        <View style={[styles.orb, styles.largeOrb]} />
        <View style={[styles.orb, styles.smallOrb]} />
        <AudioWaveDecorative left={18} />
        <AudioWaveDecorative right={18} />
      </View>
      <View style={styles.head}>
        <Text style={styles.language}>{isWordAskedFor ? '释义' : '俄语'}</Text>
        {speech && (
          <AudioPlayButton
            {...speech}
            size={isCompact ? 42 : 46}
            iconSize={isCompact ? 20 : 22}
            hitSlop={8}
          />
        )}
      </View>
      <StaticSelectableText
        text={prompt}
        numberOfLines={3}
        style={[styles.prompt, getPromptSize(prompt, isCompact)]}
      />
      {grammar ? (
        <Text numberOfLines={2} style={[styles.grammar, scaleText(isCompact ? 14 : 15, 1.5)]}>
          {grammar}
        </Text>
      ) : null}
      {!isWordAskedFor && (
        <Pressable
          role="button"
          aria-label="查看单词详情"
          hitSlop={{ top: 6, bottom: 6 }}
          onPress={onOpenDetail}
          style={({ pressed }) => [styles.hint, pressed && styles.pressed]}
        >
          <Text style={styles.hintText}>点击</Text>
          <Icon glyph={Info} size={15} color={colors.greenQuiet} />
          <Text style={styles.hintText}>查看单词详情</Text>
        </Pressable>
      )}
      <View style={styles.corner}>{favoriteButton}</View>
    </View>
  );
}

/**
 * A prompt of 18 characters gets 24, or 23 when compact; one of 19 gets 22 or 20. With the factor
 * 1.14, a size of 24 has a line height of 27.36, rounded to 27.
 */
function getPromptSize(prompt: string, isCompact: boolean) {
  const isLong = prompt.length > LONG_PROMPT_LENGTH;
  return scaleText(isLong ? (isCompact ? 20 : 22) : isCompact ? 23 : 24, 1.14);
}

/**
 * React Native takes `lineHeight` as a length, not as a multiple of the font size, so it is worked
 * out here: 15 at 1.5 gives 22.5, rounded up to 23.
 */
function scaleText(fontSize: number, lineHeightFactor: number) {
  return { fontSize, lineHeight: Math.round(fontSize * lineHeightFactor) };
}

/**
 * Each height is also a React key, so no value may occur twice.
 */
const WAVE_BARS = [28, 50, 34, 42, 24];

/**
 * Give `left` or `right`, whichever edge it should keep to. The zero `top` and `bottom` of its
 * style stretch it to the card's height, and the bars are centred in that.
 */
function AudioWaveDecorative(place: { left?: number; right?: number }) {
  return (
    <View style={[styles.wave, place]}>
      {WAVE_BARS.map((height) => (
        <View key={height} style={[styles.waveBar, { height }]} />
      ))}
    </View>
  );
}

/**
 * The orbs reach beyond the card and `overflow: 'hidden'` cuts them off: the large one, 180 wide
 * and moved 50 out to the right, shows at most 130 of its width. `pointerEvents: 'none'` keeps the
 * decoration from taking touches.
 */
const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.group,
    overflow: 'hidden',
    paddingHorizontal: spacing.section,
    paddingVertical: spacing.page,
    backgroundColor: colors.foam,
    borderColor: colors.greenSoft,
    borderRadius: radii.sheet,
    borderWidth: 1,
    ...shadows.card,
  },
  decoration: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  orb: { position: 'absolute', backgroundColor: colors.greenMist, borderRadius: radii.full },
  largeOrb: { top: -70, right: -50, width: 180, height: 180 },
  smallOrb: { bottom: -60, left: -40, width: 140, height: 140 },
  wave: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    opacity: 0.5,
  },
  waveBar: { width: 4, backgroundColor: colors.greenSoft, borderRadius: radii.full },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  language: {
    ...typography.label,
    overflow: 'hidden',
    paddingHorizontal: spacing.card,
    paddingVertical: 4,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
    color: colors.greenQuiet,
    fontWeight: '700',
  },
  prompt: { color: colors.greenHouse, fontWeight: '800', textAlign: 'center' },
  grammar: { color: colors.espressoSoft, textAlign: 'center' },
  hint: { flexDirection: 'row', alignItems: 'center', gap: 5, minHeight: 32 },
  hintText: { ...typography.meta, color: colors.espressoSoft },
  pressed: pressedLooks.faded,
  corner: { position: 'absolute', top: spacing.card, left: spacing.card },
});
