import { Image } from 'expo-image';
import ImageOff from 'lucide-react-native/icons/image-off';
import { useEffect, useState } from 'react';
import { AccessibilityInfo, StyleSheet, Text, View } from 'react-native';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import type { BeginnerAlphabetLetter } from '../beginnerVillageRecords';
import { getBeginnerAlphabetHandwritingUri } from './letterAssets';

/** Shows how capital and small letter are written, unless the learner's system asks for stillness. */
export function HandwritingAnimation({ letter }: { letter: BeginnerAlphabetLetter }) {
  const isMotionReduced = useIsMotionReduced();
  return (
    <View style={styles.frame}>
      {isMotionReduced ? (
        <NoAnimation reason="已按系统设置停用书写动画" />
      ) : (
        isMotionReduced === false && <LetterAnimation letter={letter} height={FRAME_HEIGHT} />
      )}
    </View>
  );
}

/** All letters lie within this share of the picture's height; the rest is empty paper. */
const LETTERS_SHARE = 0.75;

/** In a frame of the given height. */
export function LetterAnimation({ letter, height }: { letter: BeginnerAlphabetLetter; height: number }) {
  const [hasFailed, setHasFailed] = useState(false);
  const uri = getBeginnerAlphabetHandwritingUri(letter);
  if (!uri || hasFailed) return <NoAnimation reason={uri ? '书写动画加载失败' : '书写动画不可用'} />;
  return (
    <View style={[styles.window, { height }]}>
      <Image
        accessible
        accessibilityLabel={`${letter.displayText} 手写动画`}
        source={{ uri }}
        contentFit="cover"
        onError={() => setHasFailed(true)}
        style={[styles.picture, { height: height / LETTERS_SHARE, maxWidth: (2 * height) / LETTERS_SHARE }]}
      />
    </View>
  );
}

function NoAnimation({ reason }: { reason: string }) {
  return (
    <View style={styles.absence}>
      <Icon glyph={ImageOff} size={26} color={colors.espressoSoft} />
      <Text style={styles.reason}>{reason}</Text>
    </View>
  );
}

/** Not known at first. */
function useIsMotionReduced(): boolean | undefined {
  const [isReduced, setIsReduced] = useState<boolean>();
  useEffect(() => {
    AccessibilityInfo.isReduceMotionEnabled().then(setIsReduced, () => setIsReduced(false));
  }, []);
  return isReduced;
}

const FRAME_HEIGHT = 156;

const styles = StyleSheet.create({
  frame: { justifyContent: 'center', minHeight: FRAME_HEIGHT },
  window: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  picture: { width: '100%' },
  absence: { alignItems: 'center', gap: spacing.group },
  reason: { ...typography.label, color: colors.espressoSoft, textAlign: 'center' },
});
