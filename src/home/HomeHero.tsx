import { LinearGradient } from 'expo-linear-gradient';
import AudioLines from 'lucide-react-native/icons/audio-lines';
import Play from 'lucide-react-native/icons/play';
import { Image, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import heroEarth from '@assets/images/hero-earth.png';
import { useAppRouter } from '@/platform/router';
import { useAppSelector } from '@/session/sessionStore';
import { AppButton } from '@/ui/AppButton';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
import { Icon } from '@/ui/Icon';
import { featuredTools, homeHero, resolveHomeHeroTitle } from '@/ui/toolCatalogue';
import { HomeSearchField } from './HomeSearchField';
import { PromoCarousel } from './PromoCarousel';
import type { SelectTool } from './useToolSelection';

type HomeHeroProps = {
  selectTool: SelectTool;
  /** The announcements are as wide as the cards below them. */
  sectionWidth: number;
};

export function HomeHero({ selectTool, sectionWidth }: HomeHeroProps) {
  const router = useAppRouter();
  const { top } = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  // The right edge cuts a part off; on a small phone more, so that the texts stay clear of it.
  const earthLeft = Math.max(width * 0.47, width - 240);
  return (
    <View style={[styles.hero, { paddingTop: top + spacing.group }]}>
      <View style={styles.aboveTheTop} />
      <Image source={heroEarth} aria-hidden style={[styles.earth, { top: top + 44, left: earthLeft }]} />
      <HeroBottomFade />
      <View style={styles.column}>
        <HomeSearchField onCameraPress={() => selectTool({ title: '拍照识词' })} />
        <Greeting />
        <View style={styles.buttons}>
          <AppButton
            label={homeHero.primaryAction}
            tone="gold"
            leftIcon={<Icon glyph={Play} size={16} color={colors.greenHouse} fill={colors.greenHouse} />}
            onPress={() => selectTool(featuredTools[0])}
            style={styles.button}
          />
          <AppButton
            label={homeHero.secondaryAction}
            tone="outline"
            leftIcon={<Icon glyph={AudioLines} size={18} color={colors.foam} />}
            onPress={() => router.push('/daily-follow-reading')}
            style={[styles.button, styles.outlinedButton]}
            textStyle={styles.outlinedLabel}
          />
        </View>
      </View>
      <PromoCarousel matchedSectionWidth={sectionWidth} />
    </View>
  );
}

function Greeting() {
  const { hydrated, accessToken, user } = useAppSelector(({ auth }) => auth);
  const title = resolveHomeHeroTitle(user?.displayName, accessToken !== null && user !== null);
  return (
    <View style={styles.greeting}>
      {/* One line for every name, so that nothing moves when it becomes known. */}
      <FittedText role="heading" aria-level={1} minimumFontScale={0.6} style={styles.title}>
        {hydrated ? title : '嗨！'}
      </FittedText>
      <Text style={styles.estate}>Усадьба «Тихий слог»</Text>
      <Text style={styles.subtitle}>{homeHero.subtitle}</Text>
    </View>
  );
}

/** Lets the green end softly in the page. */
function HeroBottomFade() {
  return (
    <LinearGradient
      colors={['rgba(242,240,235,0)', 'rgba(242,240,235,0.36)', 'rgba(242,240,235,0.92)', colors.cream]}
      locations={[0, 0.34, 0.72, 1]}
      style={styles.fade}
    />
  );
}

const FADE_HEIGHT = 120;

const styles = StyleSheet.create({
  hero: { overflow: 'hidden', backgroundColor: colors.greenHouse },
  // Seen while the page is pulled down.
  aboveTheTop: {
    position: 'absolute',
    top: -600,
    left: 0,
    right: 0,
    height: 600,
    backgroundColor: colors.greenHouse,
  },
  earth: { position: 'absolute', width: 280, height: 280, opacity: 0.56 },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: FADE_HEIGHT, pointerEvents: 'none' },
  column: {
    alignSelf: 'center',
    gap: spacing.section,
    width: '100%',
    maxWidth: 892,
    paddingHorizontal: spacing.page,
  },
  greeting: { gap: spacing.inline },
  title: { color: colors.foam, fontSize: 30, fontWeight: 'bold', lineHeight: 40 },
  estate: { ...typography.sectionTitle, color: colors.gold, fontWeight: 'bold' },
  subtitle: { ...typography.body, maxWidth: 276, marginTop: spacing.group, color: colors.foam },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.card },
  button: { paddingHorizontal: 20, borderRadius: radii.full },
  // On small phones it lies over the picture, which would show through its label.
  outlinedButton: { borderColor: colors.whiteSoft, backgroundColor: colors.greenHouse },
  outlinedLabel: { color: colors.foam },
});
