import Check from 'lucide-react-native/icons/check';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Copy from 'lucide-react-native/icons/copy';
import { Image, Pressable, StyleSheet, Text, View } from 'react-native';
import heroEarth from '@assets/images/hero-earth.png';
import penguinAvatar from '@assets/images/penguin-avatar.png';
import { useAppRouter } from '@/platform/router';
import type { AuthUser } from '@/session/authRecords';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { IconButton } from '@/ui/IconButton';
import { useCopiedMark } from '@/ui/useCopiedMark';

export function AccountCard({ user }: { user: AuthUser }) {
  const router = useAppRouter();
  return (
    <View style={styles.card}>
      <Image source={heroEarth} aria-hidden style={styles.earth} />
      <Image source={penguinAvatar} aria-hidden style={styles.avatar} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {user.displayName || '沐澜语舍居民'}
        </Text>
        {user.businessUserId !== '' && <ResidentNumber businessUserId={user.businessUserId} />}
      </View>
      <IconButton
        look="light"
        glyph={ChevronRight}
        icon={{ size: 22 }}
        label="编辑个人资料"
        onPress={() => router.push('/profile-edit')}
      />
    </View>
  );
}

/** It is the learner's invitation code as well, so it can be copied. */
function ResidentNumber({ businessUserId }: { businessUserId: string }) {
  const { isCopied, copy } = useCopiedMark(businessUserId);
  return (
    <Pressable
      role="button"
      aria-label={isCopied ? '居民编号已复制' : `复制居民编号，${businessUserId}`}
      hitSlop={spacing.group}
      onPress={copy}
      style={({ pressed }) => [styles.number, pressed && styles.pressed]}
    >
      <Text numberOfLines={1} style={styles.numberText}>
        居民编号 {businessUserId}
      </Text>
      <Icon glyph={isCopied ? Check : Copy} size={14} color={colors.gold} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    overflow: 'hidden',
    minHeight: 112,
    paddingHorizontal: 14,
    paddingVertical: spacing.page,
    backgroundColor: colors.greenHouse,
    borderRadius: radii.sheet,
  },
  earth: { position: 'absolute', top: -6, right: -38, width: 190, height: 190, opacity: 0.5 },
  avatar: { width: 60, height: 60, borderRadius: 16 },
  texts: { flex: 1, alignItems: 'flex-start', gap: 6 },
  name: { ...typography.pageTitle, color: colors.foam, fontWeight: 'bold' },
  number: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    maxWidth: '100%',
    minHeight: 28,
    paddingHorizontal: 9,
    backgroundColor: 'rgba(255,255,255,0.12)',
    borderRadius: radii.full,
  },
  numberText: { ...typography.meta, flexShrink: 1, color: colors.foam, fontWeight: '600' },
  pressed: pressedLooks.faded,
});
