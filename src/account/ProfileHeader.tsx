import Bell from 'lucide-react-native/icons/bell';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppRouter } from '@/platform/router';
import { colors, controlSizes, radii, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

export function ProfileHeader() {
  const router = useAppRouter();
  return (
    <View style={styles.row}>
      <Text role="heading" style={styles.title}>
        我的
      </Text>
      <Pressable
        role="button"
        aria-label="公告列表"
        onPress={() => router.push('/announcements')}
        style={({ pressed }) => [styles.bell, pressed && styles.pressed]}
      >
        <Icon glyph={Bell} size={21} color={colors.greenHouse} />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { ...typography.pageTitle, color: colors.greenHouse, fontWeight: 'bold' },
  bell: {
    alignItems: 'center',
    justifyContent: 'center',
    width: controlSizes.primary,
    height: controlSizes.primary,
    backgroundColor: colors.foam,
    borderRadius: radii.full,
  },
  pressed: { backgroundColor: colors.ceramic, transform: [{ scale: 0.96 }] },
});
