import { useQuery } from '@tanstack/react-query';
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  Image,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Pressable,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { type AnnouncementCarouselItem, buildAnnouncementCarouselQuery } from '@/account';
import { useAppFocusEffect, useAppRouter } from '@/platform/router';
import { useScreenReader } from '@/platform/screenReader';
import { useAsker } from '@/session/asker';
import { colors, radii, spacing } from '@/ui/designTokens';
import { getCarouselHeight, getCarouselWidth } from './carouselSize';

const AUTOPLAY_INTERVAL_MS = 4_200;
/** Without announcements the buttons above still stand clear of the page's fade. */
const HERO_END_HEIGHT = 92;

type Slide = AnnouncementCarouselItem & { carouselImageUrl: string };

const hasCarouselImage = (item: AnnouncementCarouselItem): item is Slide => Boolean(item.carouselImageUrl);

/**
 * The announcements that have a picture, one at a time. Their place is kept until they come: nothing below may move
 * under a finger. If there are none, it closes once the page is left.
 */
export function PromoCarousel({ matchedSectionWidth }: { matchedSectionWidth: number }) {
  const { width: windowWidth } = useWindowDimensions();
  const width = matchedSectionWidth || getCarouselWidth(windowWidth);
  const { data } = useQuery(buildAnnouncementCarouselQuery(useAsker()));
  const slides = data?.items.filter(hasCarouselImage) ?? [];

  const [hasPlace, setHasPlace] = useState(true);
  const isWanted = useRef(true);
  useEffect(() => {
    isWanted.current = !data || slides.length > 0;
  });
  // Always the same effect: a new one would end the last one while the page is still in front.
  useAppFocusEffect(useCallback(() => () => setHasPlace(isWanted.current), []));

  const height = hasPlace ? getCarouselHeight(windowWidth, width) : 0;
  return (
    <View style={[styles.place, { minHeight: Math.max(height + styles.place.paddingTop, HERO_END_HEIGHT) }]}>
      {slides.length > 0 && <SlideStrip slides={slides} width={width} />}
    </View>
  );
}

function SlideStrip({ slides, width }: { slides: Slide[]; width: number }) {
  const router = useAppRouter();
  const { width: windowWidth } = useWindowDimensions();
  const [measuredWidth, setMeasuredWidth] = useState(0);
  const [hasFocus, setHasFocus] = useState(false);
  const isScreenReaderOn = useScreenReader();
  const { strip, activeIndex, followScroll } = useAutoplay(
    slides.length,
    measuredWidth,
    hasFocus || isScreenReaderOn,
  );
  const slideSize = {
    width: measuredWidth || 1,
    height: getCarouselHeight(windowWidth, measuredWidth || width),
  };

  return (
    <View
      onLayout={(event) => setMeasuredWidth(event.nativeEvent.layout.width)}
      style={[styles.carousel, { width }]}
    >
      <ScrollView
        ref={strip}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={32}
        onScroll={followScroll}
      >
        {slides.map(({ id, title, carouselImageUrl }) => (
          <Pressable
            key={id}
            role="button"
            aria-label={title}
            onFocus={() => setHasFocus(true)}
            onBlur={() => setHasFocus(false)}
            onPress={() => router.push({ pathname: '/announcement-detail', params: { id } })}
            style={slideSize}
          >
            <Image source={{ uri: carouselImageUrl }} resizeMode="cover" style={styles.picture} />
          </Pressable>
        ))}
      </ScrollView>
      <View style={styles.dotsPlace}>
        <View style={styles.dots}>
          {slides.map(({ id }, place) => (
            <View key={id} style={[styles.dot, place === activeIndex && styles.activeDot]} />
          ))}
        </View>
      </View>
    </View>
  );
}

/**
 * Moves on by itself, but not away from whoever stands on a slide. The strip's own position tells which slide is
 * active, whoever moved it.
 */
function useAutoplay(slideCount: number, slideWidth: number, isHeld: boolean) {
  const strip = useRef<ScrollView>(null);
  const [activeIndex, setActiveIndex] = useState(0);

  const showNextSlide = useEffectEvent(() => {
    strip.current?.scrollTo({ x: ((activeIndex + 1) % slideCount) * slideWidth, animated: true });
  });
  useEffect(() => {
    if (slideWidth === 0 || isHeld) return;
    const timer = setInterval(() => showNextSlide(), AUTOPLAY_INTERVAL_MS);
    return () => clearInterval(timer);
  }, [slideCount, slideWidth, isHeld]);

  const followScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    if (slideWidth === 0) return;
    const place = Math.round(nativeEvent.contentOffset.x / slideWidth);
    setActiveIndex(Math.min(Math.max(place, 0), slideCount - 1));
  };
  return { strip, activeIndex, followScroll };
}

const styles = StyleSheet.create({
  place: { justifyContent: 'flex-end', paddingTop: spacing.section },
  carousel: {
    alignSelf: 'center',
    overflow: 'hidden',
    backgroundColor: colors.greenUplift,
    borderRadius: radii.sheet,
  },
  picture: { width: '100%', height: '100%' },
  dotsPlace: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: spacing.group,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  // On a light pill they can be told from any picture.
  dots: {
    flexDirection: 'row',
    gap: 5,
    padding: 3,
    backgroundColor: 'rgba(255,255,255,0.62)',
    borderRadius: radii.full,
  },
  dot: { width: 5, height: 5, backgroundColor: 'rgba(40,40,40,0.45)', borderRadius: radii.full },
  activeDot: { width: 18, backgroundColor: colors.gold },
});
