import History from 'lucide-react-native/icons/history';
import ImageIcon from 'lucide-react-native/icons/image';
import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { PlatformStatusBar } from '@/platform/statusBar';
import { ActionButton, PictureMessage, RoundIconButton } from './DarkControls';
import { PictureStage } from './PictureStage';
import { useBackAction } from './useBackAction';

type CameraStageProps = {
  preview: ReactNode;
  isReady: boolean;
  isCapturing: boolean;
  captureLabel: string;
  message?: string;
  onCapture: () => void;
  onClose: () => void;
  /** Each has a button only where it is given. */
  onHistoryPress?: () => void;
  onLibraryPress?: () => void;
};

/**
 * The camera's preview, which fills the screen, and what can be done with it. A phone may take seconds over a picture.
 * Until then nothing else can be opened: it would take the camera away, or the picture would come over it.
 */
export function CameraStage({
  preview,
  isReady,
  isCapturing,
  captureLabel,
  message,
  onCapture,
  onClose,
  onHistoryPress,
  onLibraryPress,
}: CameraStageProps) {
  useBackAction(onClose);
  const buttonLabel = isCapturing ? '拍摄中' : isReady ? captureLabel : '相机准备中';
  return (
    <PictureStage
      picture={preview}
      top={
        <>
          <RoundIconButton glyph={X} accessibilityLabel="关闭相机" onPress={onClose} />
          <View style={styles.topRight}>
            {onHistoryPress && (
              <RoundIconButton
                glyph={History}
                accessibilityLabel="识别历史"
                disabled={isCapturing}
                onPress={onHistoryPress}
              />
            )}
            {onLibraryPress && (
              <RoundIconButton
                glyph={ImageIcon}
                accessibilityLabel="从相册选择图片"
                disabled={isCapturing}
                onPress={onLibraryPress}
              />
            )}
          </View>
        </>
      }
      bottom={
        <>
          <PictureMessage text={message} />
          <ActionButton
            label={buttonLabel}
            accessibilityLabel={captureLabel}
            isBusy={isCapturing}
            disabled={isCapturing || !isReady}
            onPress={onCapture}
          />
        </>
      }
    >
      <PlatformStatusBar style="dark" />
    </PictureStage>
  );
}

const styles = StyleSheet.create({ topRight: { flexDirection: 'row', gap: 12 } });
