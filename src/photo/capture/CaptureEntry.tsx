import CameraOff from 'lucide-react-native/icons/camera-off';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AppButton } from '@/ui/AppButton';
import { colors, controlSizes, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { narrowColumn, pageStyles } from '@/ui/pageStyles';
import { useBackAction } from './useBackAction';

type CaptureEntryProps = {
  /** The camera or the photo library is on its way. */
  isOpening: boolean;
  message: string;
  onRetake: () => void;
  onChoose: () => void;
  onClose: () => void;
};

/** Stands where there is neither a preview nor a picture, and offers the ways on. */
export function CaptureEntry({ isOpening, message, onRetake, onChoose, onClose }: CaptureEntryProps) {
  const { top, bottom } = useSafeAreaInsets();
  useBackAction(onClose);
  return (
    <View style={[pageStyles.page, styles.page, { paddingTop: top, paddingBottom: bottom }]}>
      {isOpening ? (
        <ActivityIndicator size="large" color={colors.greenQuiet} aria-label="正在打开" />
      ) : (
        <View style={styles.content}>
          <View style={styles.icon}>
            <Icon glyph={CameraOff} size={30} color={colors.greenQuiet} />
          </View>
          <Text role="alert" style={styles.message}>
            {message}
          </Text>
          <View style={styles.buttons}>
            <AppButton flex tone="secondary" label="重新拍照" onPress={onRetake} />
            <AppButton flex label="选择图片" accessibilityLabel="选择其他图片" onPress={onChoose} />
          </View>
          <Pressable role="button" onPress={onClose} style={({ pressed }) => [pressed && styles.pressed]}>
            <Text style={styles.back}>返回</Text>
          </Pressable>
        </View>
      )}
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
  buttons: { flexDirection: 'row', alignSelf: 'stretch', gap: spacing.card },
  back: {
    ...typography.cardTitle,
    minWidth: 88,
    paddingVertical: (controlSizes.primary - typography.cardTitle.lineHeight) / 2,
    color: colors.greenQuiet,
    fontWeight: '600',
    textAlign: 'center',
  },
  pressed: { opacity: 0.55 },
});
