import { useSegments } from 'expo-router';
import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppRouter } from '@/platform/router';
import { AppButton } from '@/ui/AppButton';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

type Props = { glyph: LucideIcon; title: string; text: string };

/** A page that only says one thing, and leads back. */
export function PlainPage({ glyph, title, text }: Props) {
  const router = useAppRouter();
  const insets = useSafeAreaInsets();
  // A tab needs no way back: the tab bar is the way on.
  const isTab = useSegments()[0] === '(tabs)';

  const goBack = () => (router.canGoBack() ? router.back() : router.replace('/'));

  return (
    <View style={[styles.page, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
      <View style={styles.badge}>
        <Icon glyph={glyph} size={40} strokeWidth={1.6} color={colors.greenQuiet} />
      </View>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      <Text style={styles.text}>{text}</Text>
      {!isTab && <AppButton label="返回" tone="outline" onPress={goBack} style={styles.back} />}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    gap: spacing.group,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.major,
    backgroundColor: colors.cream,
  },
  badge: {
    width: 88,
    height: 88,
    marginBottom: spacing.group,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radii.full,
    backgroundColor: colors.greenSoft,
  },
  title: { ...typography.sectionTitle, fontWeight: 'bold', color: colors.greenHouse },
  text: { ...typography.body, color: colors.espressoSoft, textAlign: 'center' },
  back: { minWidth: 144, marginTop: spacing.page },
});
