import { Image } from 'expo-image';
import Crop from 'lucide-react-native/icons/crop';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';

import { PlatformStatusBar } from '@/platform/statusBar';
import { spacing } from '@/ui/designTokens';
import type { CapturedImage } from './capturedImage';
import { ActionButton, PictureMessage, RoundIconButton } from './DarkControls';
import { PictureStage } from './PictureStage';
import { useBackAction } from './useBackAction';

type PictureConfirmationProps = {
  image: CapturedImage;
  imageLabel: string;
  closeLabel: string;
  submit: { label: string; accessibilityLabel?: string };
  isSubmitting: boolean;
  message?: string;
  onClose: () => void;
  /** Without it the picture stays as it is. */
  onCrop?: () => void;
  onRetake: () => void;
  onSubmit: () => void;
};

/** Shows the picture whole before it is sent. While it is, nothing can be pressed. */
export function PictureConfirmation({
  image,
  imageLabel,
  closeLabel,
  submit,
  isSubmitting,
  message,
  onClose,
  onCrop,
  onRetake,
  onSubmit,
}: PictureConfirmationProps) {
  // A server may take minutes: nobody is held here until it answers.
  useBackAction(isSubmitting ? undefined : onClose);
  return (
    <PictureStage
      picture={
        <Image
          source={{ uri: image.uri }}
          contentFit="contain"
          cachePolicy="none"
          accessible
          accessibilityLabel={imageLabel}
          style={StyleSheet.absoluteFill}
        />
      }
      top={
        <>
          <RoundIconButton
            glyph={X}
            accessibilityLabel={closeLabel}
            disabled={isSubmitting}
            onPress={onClose}
          />
          {onCrop && (
            <RoundIconButton
              glyph={Crop}
              label="裁切"
              accessibilityLabel="裁切图片"
              disabled={isSubmitting}
              onPress={onCrop}
            />
          )}
        </>
      }
      bottom={
        <>
          <PictureMessage text={message} />
          <View style={styles.buttons}>
            <ActionButton
              flex={1}
              tone="secondary"
              label="重新拍照"
              disabled={isSubmitting}
              onPress={onRetake}
            />
            <ActionButton
              flex={1}
              {...submit}
              isBusy={isSubmitting}
              disabled={isSubmitting}
              onPress={onSubmit}
            />
          </View>
        </>
      }
    >
      <PlatformStatusBar style="light" />
    </PictureStage>
  );
}

const styles = StyleSheet.create({ buttons: { flexDirection: 'row', gap: spacing.card } });
