import { Image } from 'expo-image';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import X from 'lucide-react-native/icons/x';
import { useEffect, useLayoutEffect, useState } from 'react';
import {
  ActivityIndicator,
  Image as NativeImage,
  type LayoutRectangle,
  StyleSheet,
  Text,
  View,
} from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { cropPicture } from '@/platform/pictures/cropPicture';
import { useBackSwipeLock } from '@/platform/router';
import { PlatformStatusBar } from '@/platform/statusBar';
import { colors, controlSizes, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { IconButton } from '@/ui/IconButton';
import { narrowColumn } from '@/ui/pageStyles';
import type { CapturedImage } from './capturedImage';
import {
  createInitialCropRect,
  type CropRect,
  fitContainedImage,
  mapCropRectToImagePixels,
} from './cropGeometry';
import { CropOverlay } from './CropOverlay';
import { ActionButton } from './DarkControls';
import { whileHoldingPictures } from './pictureUse';
import { useBackAction } from './useBackAction';

type ImageCropEditorProps = {
  /** Give each picture a `key` of its own. */
  image: CapturedImage;
  onCancel: () => void;
  /** The part that the learner has chosen, as a new file. */
  onComplete: (image: CapturedImage) => void;
};

const NOWHERE: CropRect = { x: 0, y: 0, width: 0, height: 0 };
const BAND = '#1b1d1c';

export function ImageCropEditor({ image, onCancel, onComplete }: ImageCropEditorProps) {
  const insets = useSafeAreaInsets();
  const [area, setArea] = useState<LayoutRectangle>();
  const [isProcessing, setIsProcessing] = useState(false);
  const [errorText, setErrorText] = useState('');
  const imageSize = useImageSize(image, () => setErrorText('无法读取图片尺寸，请重新选择图片。'));
  const frame = area && imageSize && fitContainedImage(area, imageSize);
  const isLocked = isProcessing || !frame;
  // A drag from the edge moves the frame. While the picture is cut nothing else leads out, so both ways back do.
  useBackSwipeLock(!isProcessing);
  useBackAction(isProcessing ? undefined : onCancel);

  // It changes with every move of the finger, without drawing anything anew.
  const crop = useSharedValue(NOWHERE);
  useLayoutEffect(() => {
    if (area && imageSize) crop.set(createInitialCropRect(fitContainedImage(area, imageSize)));
  }, [area, imageSize, crop]);

  function reset() {
    if (frame) crop.set(createInitialCropRect(frame));
    setErrorText('');
  }

  async function complete() {
    if (!frame) return;
    setIsProcessing(true);
    setErrorText('');
    try {
      const part = mapCropRectToImagePixels(crop.get(), frame, imageSize);
      onComplete(await whileHoldingPictures(() => cropPicture(image.uri, part)));
    } catch {
      setErrorText('图片裁切失败，请调整裁切范围后重试。');
      setIsProcessing(false);
    }
  }

  return (
    <View style={styles.editor}>
      <PlatformStatusBar style="light" />
      <View style={[styles.header, { paddingTop: insets.top }]}>
        <IconButton
          glyph={X}
          icon={{ size: 22, color: colors.foam }}
          label="取消裁切"
          hitSlop={8}
          disabled={isProcessing}
          style={styles.headerEnd}
          onPress={onCancel}
        />
        <Heading level={1} maxFontSizeMultiplier={1.6} style={styles.title}>
          裁切图片
        </Heading>
        <View style={styles.headerEnd} />
      </View>

      <View
        onLayout={({ nativeEvent: { layout } }) => {
          if (layout.width > 0 && layout.height > 0) setArea(layout);
        }}
        style={styles.area}
      >
        <Image
          source={{ uri: image.uri }}
          contentFit="contain"
          cachePolicy="none"
          style={StyleSheet.absoluteFill}
        />
        {frame ? (
          <CropOverlay crop={crop} frame={frame} />
        ) : (
          <ActivityIndicator size="large" color={colors.foam} />
        )}
      </View>

      <View style={[styles.footer, { paddingBottom: insets.bottom + spacing.page }]}>
        <View style={styles.footerColumn}>
          <Text style={styles.hint}>拖动裁切框选择需要识别的区域，拖动四角可调整大小</Text>
          {errorText ? (
            <Text role="alert" style={styles.error}>
              {errorText}
            </Text>
          ) : null}
          <View style={styles.buttons}>
            <ActionButton
              flex={1}
              tone="outline"
              icon={RotateCcw}
              label="重置"
              accessibilityLabel="重置裁切范围"
              disabled={isLocked}
              onPress={reset}
            />
            <ActionButton
              flex={2}
              label={isProcessing ? '处理中' : '完成'}
              accessibilityLabel="完成裁切"
              isBusy={isProcessing}
              disabled={isLocked}
              onPress={complete}
            />
          </View>
        </View>
      </View>
    </View>
  );
}

type Size = { width: number; height: number };

/** Some libraries don't say how large a picture is: then the file is asked. */
function useImageSize({ uri, width, height }: CapturedImage, onFailure: () => void): Size | undefined {
  const [size, setSize] = useState(() => (width > 0 && height > 0 ? { width, height } : undefined));
  const isKnown = size !== undefined;
  useEffect(() => {
    if (isKnown) return;
    let isOpen = true;
    NativeImage.getSize(
      uri,
      (fileWidth, fileHeight) => isOpen && setSize({ width: fileWidth, height: fileHeight }),
      () => isOpen && onFailure(),
    );
    return () => {
      isOpen = false;
    };
    // eslint-disable-next-line react-hooks/exhaustive-deps -- The answer is for this file, whoever hears of it.
  }, [uri, isKnown]);
  return size;
}

const styles = StyleSheet.create({
  editor: { flex: 1, backgroundColor: '#000' },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.group,
    paddingBottom: spacing.inline,
    backgroundColor: BAND,
  },
  headerEnd: { width: controlSizes.primary, height: 52 },
  title: { ...typography.topBar, color: colors.foam, fontWeight: '600' },
  area: { flex: 1, justifyContent: 'center', overflow: 'hidden' },
  footer: { paddingTop: spacing.page, paddingHorizontal: spacing.page, backgroundColor: BAND },
  footerColumn: { ...narrowColumn, gap: spacing.card },
  hint: { ...typography.label, color: colors.whiteSoft, textAlign: 'center' },
  error: { ...typography.label, color: '#ffb4ab', textAlign: 'center' },
  buttons: { flexDirection: 'row', gap: spacing.card },
});
