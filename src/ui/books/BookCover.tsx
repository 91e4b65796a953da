import { Image } from 'expo-image';
import BookBookmark from 'lucide-react-native/icons/book-bookmark';
import BookOpen from 'lucide-react-native/icons/book-open';
import { useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { radii } from '../designTokens';
import { FittedText } from '../text/FittedText';
import { type BookKind, getBookCoverPalette } from './getBookCoverPalette';
import { Icon } from '../Icon';

/** Covers are pictures: their texts keep their size when the learner enlarges the system font. */
const SIZES = {
  compact: {
    frame: { width: 48, height: 64, borderRadius: 8 },
    spineWidth: 5,
    highlightWidth: 1,
    icon: { size: 11, left: 8, top: 7 },
    pattern: { opacity: 0.64, transform: [{ scale: 0.58 }] },
    title: { fontSize: 8, lineHeight: 10 },
    titleLines: 2,
    copy: { bottom: 5, left: 8, right: 3 },
    countPlace: { top: 3, right: 2 },
    count: { minHeight: 14, minWidth: 25, paddingHorizontal: 3 },
    countText: { fontSize: 6.5, lineHeight: 10 },
    countMinimumScale: 0.72,
    subtitle: undefined,
  },
  regular: {
    frame: { width: 100, height: 136, borderRadius: 10 },
    spineWidth: 11,
    highlightWidth: 2,
    icon: { size: 19, left: 16, top: 13 },
    pattern: undefined,
    title: { fontSize: 14, lineHeight: 19 },
    titleLines: 3,
    copy: { bottom: 12, left: 14, right: 10 },
    countPlace: { top: 7, right: 7 },
    count: { minHeight: 24, minWidth: 46, paddingHorizontal: 8 },
    countText: { fontSize: 11, lineHeight: 16 },
    countMinimumScale: 0.72,
    subtitle: { fontSize: 11, lineHeight: 16, marginTop: 3 },
  },
  large: {
    frame: { width: 132, height: 176, borderRadius: 10 },
    spineWidth: 11,
    highlightWidth: 2,
    icon: { size: 23, left: 16, top: 13 },
    pattern: undefined,
    title: { fontSize: 16, lineHeight: 21 },
    titleLines: 3,
    copy: { bottom: 14, left: 17, right: 12 },
    countPlace: { top: 7, right: 7 },
    count: { minHeight: 24, minWidth: 46, paddingHorizontal: 8 },
    countText: { fontSize: 11, lineHeight: 16 },
    countMinimumScale: 0.72,
    subtitle: { fontSize: 11, lineHeight: 16, marginTop: 3 },
  },
  feature: {
    frame: { width: 210, height: 292, borderRadius: 12 },
    spineWidth: 15,
    highlightWidth: 2,
    icon: { size: 29, left: 27, top: 25 },
    pattern: { right: 16, top: 62, transform: [{ scale: 1.55 }] },
    title: { fontSize: 22, lineHeight: 29 },
    titleLines: 3,
    copy: { bottom: 24, left: 26, right: 18 },
    countPlace: { top: 12, right: 12 },
    count: { minHeight: 30, minWidth: 66, paddingHorizontal: 10 },
    countText: { fontSize: 16, lineHeight: 22 },
    countMinimumScale: 1,
    subtitle: { fontSize: 14, lineHeight: 20, marginTop: 5 },
  },
} as const;

export type BookCoverProps = {
  kind: BookKind;
  title: string;
  /** Decides the colours: the book's id. The title does when there is none. */
  seed?: string;
  size?: keyof typeof SIZES;
  count?: number;
  /** Follows the count: "词" or "题". */
  countUnit?: string;
  subtitle?: string;
  hideText?: boolean;
  /** Lies over the drawn cover, which shows again when the picture cannot be loaded. */
  imageUri?: string | null;
  imageResizeMode?: 'cover' | 'contain';
  /** Takes the parent's width and height. */
  fill?: boolean;
  style?: StyleProp<ViewStyle>;
};

export function BookCover({
  kind,
  title,
  seed = title,
  size = 'compact',
  count,
  countUnit = '',
  subtitle,
  hideText = false,
  imageUri,
  imageResizeMode = 'cover',
  fill = false,
  style,
}: BookCoverProps) {
  const palette = getBookCoverPalette(kind, seed);
  const look = SIZES[size];

  return (
    <View
      aria-hidden
      style={[styles.frame, look.frame, fill && styles.fill, { backgroundColor: palette.base }, style]}
    >
      <View style={[styles.topBand, { backgroundColor: palette.band }]} />
      <View style={[styles.bottomBand, { backgroundColor: palette.band }]} />
      <View style={[styles.spine, { width: look.spineWidth, backgroundColor: palette.deep }]} />
      <View style={[styles.highlight, { left: look.spineWidth, width: look.highlightWidth }]} />
      {kind === 'question' ? <Diamonds style={look.pattern} /> : <Leaves style={look.pattern} />}
      <View style={[styles.icon, { left: look.icon.left, top: look.icon.top }]}>
        <Icon
          glyph={kind === 'question' ? BookOpen : BookBookmark}
          size={look.icon.size}
          color={palette.ink}
          strokeWidth={2.35}
        />
      </View>
      {!hideText && typeof count === 'number' && (
        <View style={[styles.countPlace, look.countPlace, { left: look.icon.left + look.icon.size + 2 }]}>
          <View style={[styles.count, look.count]}>
            <FittedText
              allowFontScaling={false}
              minimumFontScale={look.countMinimumScale}
              style={[styles.countText, look.countText]}
            >
              {`${count}${countUnit}`}
            </FittedText>
          </View>
        </View>
      )}
      {!hideText && (
        <View style={[styles.copy, look.copy]}>
          <FittedText
            allowFontScaling={false}
            minimumFontScale={0.78}
            numberOfLines={look.titleLines}
            style={[styles.title, look.title]}
          >
            {title}
          </FittedText>
          {subtitle && look.subtitle ? (
            <Text allowFontScaling={false} numberOfLines={1} style={[styles.subtitle, look.subtitle]}>
              {subtitle}
            </Text>
          ) : null}
        </View>
      )}
      {imageUri ? <CoverImage key={imageUri} uri={imageUri} fit={imageResizeMode} /> : null}
    </View>
  );
}

function CoverImage({ uri, fit }: { uri: string; fit: 'cover' | 'contain' }) {
  const [hasFailed, setHasFailed] = useState(false);
  if (hasFailed) return null;
  return (
    <Image
      source={uri}
      accessibilityLabel=""
      contentFit={fit}
      onError={() => setHasFailed(true)}
      style={StyleSheet.absoluteFill}
    />
  );
}

const DIAMONDS = [
  { right: 7, top: 5 },
  { right: 28, top: 22 },
  { right: 7, top: 39 },
];

function Diamonds({ style }: { style: StyleProp<ViewStyle> }) {
  return (
    <View style={[styles.diamonds, style]}>
      {DIAMONDS.map((place) => (
        <View key={place.top} style={[styles.diamond, place]} />
      ))}
    </View>
  );
}

const LEAVES = [
  { right: 5, top: 7 },
  { right: 25, top: 22 },
  { right: 18, top: 37 },
];

function Leaves({ style }: { style: StyleProp<ViewStyle> }) {
  return (
    <View style={[styles.leaves, style]}>
      {LEAVES.map((place) => (
        <View key={place.top} style={[styles.leaf, place]} />
      ))}
      <View style={styles.rule} />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    overflow: 'hidden',
    borderColor: 'rgba(30,57,50,0.12)',
    borderWidth: StyleSheet.hairlineWidth,
    pointerEvents: 'none',
  },
  fill: { width: '100%', height: '100%' },
  topBand: { position: 'absolute', top: 0, left: 0, right: 0, height: '18%', opacity: 0.78 },
  bottomBand: { position: 'absolute', bottom: 0, left: 0, right: 0, height: '38%', opacity: 0.88 },
  spine: { position: 'absolute', top: 0, bottom: 0, left: 0 },
  highlight: { position: 'absolute', top: 0, bottom: 0, backgroundColor: '#FFFFFF', opacity: 0.14 },
  diamonds: { position: 'absolute', top: 28, right: -2, width: 64, height: 66, opacity: 0.72 },
  diamond: {
    position: 'absolute',
    width: 24,
    height: 24,
    borderColor: 'rgba(255,255,255,0.28)',
    borderRadius: 3,
    borderWidth: 1,
    transform: [{ rotate: '45deg' }],
  },
  leaves: { position: 'absolute', top: 30, right: -2, width: 68, height: 58, opacity: 0.74 },
  leaf: {
    position: 'absolute',
    width: 34,
    height: 10,
    backgroundColor: 'rgba(255,255,255,0.17)',
    borderRadius: radii.full,
    transform: [{ rotate: '-32deg' }],
  },
  rule: {
    position: 'absolute',
    top: 29,
    left: 5,
    right: 4,
    height: 1,
    backgroundColor: 'rgba(255,255,255,0.17)',
  },
  icon: { position: 'absolute' },
  // Beside the icon: a long number shrinks rather than cover it.
  countPlace: { position: 'absolute', alignItems: 'flex-end' },
  count: {
    alignItems: 'center',
    maxWidth: '100%',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.94)',
    borderColor: 'rgba(255,255,255,0.74)',
    borderRadius: radii.full,
    borderWidth: 1,
  },
  countText: { color: '#087655', fontVariant: ['tabular-nums'], fontWeight: '800' },
  copy: { position: 'absolute' },
  title: { color: '#FFFFFF', fontWeight: '800' },
  subtitle: { color: 'rgba(255,255,255,0.76)', fontWeight: '600' },
});
