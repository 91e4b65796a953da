import CameraOff from 'lucide-react-native/icons/camera-off';
import type { PropsWithChildren } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { narrowColumn, pageStyles } from '@/ui/pageStyles';
import { useBackAction } from './useBackAction';

/** Without a message, the camera or a picture is on its way. One from the cloud takes its time: there is a way back. */
type CaptureEntryProps = PropsWithChildren<{ message: string; onBack: () => void }>;

/** Stands where there is neither a preview nor a picture. Its children are the ways on. */
export function CaptureEntry({ message, onBack, children }: CaptureEntryProps) {
  const { top, bottom } = useSafeAreaInsets();
  useBackAction(onBack);
  return (
    <View style={[pageStyles.page, styles.page, { paddingTop: top, paddingBottom: bottom }]}>
      <View style={styles.content}>
        {message ? (
          <>
            <View style={styles.icon}>
              <Icon glyph={CameraOff} size={30} color={colors.greenQuiet} />
            </View>
            <Text role="alert" style={styles.message}>
              {message}
            </Text>
          </>
        ) : (
          <ActivityIndicator size="large" color={colors.greenQuiet} aria-label="正在打开" />
        )}
        {children}
        <Pressable role="button" onPress={onBack} style={({ pressed }) => pressed && styles.pressed}>
          <Text style={styles.back}>返回</Text>
        </Pressable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center' },
  content: { ...narrowColumn, alignItems: 'center', gap: spacing.section, padding: spacing.major },
  icon: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 72,
    height: 72,
    backgroundColor: colors.greenSoft,
    borderRadius: radii.full,
  },
  message: { ...typography.cardTitle, lineHeight: 24, color: colors.espresso, textAlign: 'center' },
  back: {
    ...typography.cardTitle,
    minWidth: 88,
    paddingVertical: (controlSizes.primary - typography.cardTitle.lineHeight) / 2,
    color: colors.greenQuiet,
    fontWeight: '600',
    textAlign: 'center',
  },
  pressed: pressedLooks.faded,
});
