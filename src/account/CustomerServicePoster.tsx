import { StyleSheet, Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { encode } from 'uqr';
import { colors, radii, spacing, typography } from '@/ui/designTokens';

type Size = { width: number; height: number };

const POSTER: Size = { width: 700, height: 908 };
const CARD_BORDER = 1;
/** Of the poster's width. */
const CODE_SHARE = 0.74;

/** As wide as the page leaves inside its margins and the card's border. */
export function getCustomerServicePosterSize(windowWidth: number): Size {
  const width = Math.max(1, windowWidth - 2 * spacing.page - 2 * CARD_BORDER);
  return { width, height: (width * POSTER.height) / POSTER.width };
}

/** WeChat opens the conversation when it reads the address of customer service from a QR code. */
export function CustomerServicePoster({ url, size }: { url: string; size: Size }) {
  return (
    <View role="img" aria-label="企业微信客服二维码" style={[styles.poster, size]}>
      <Text style={styles.name}>沐澜语舍客服</Text>
      <View style={styles.frame}>
        <QrCode text={url} maxSide={size.width * CODE_SHARE} />
      </View>
      <Text style={styles.hint}>打开微信“扫一扫”</Text>
    </View>
  );
}

function QrCode({ text, maxSide }: { text: string; maxSide: number }) {
  // The empty border of four dots belongs to the code: readers find it by that.
  const { data, size } = encode(text, { ecc: 'M', border: 4 });
  const dots = data.flatMap((row, y) => row.flatMap((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : [])));
  // Whole points for each dot, or light seams show between them.
  const side = Math.max(1, Math.floor(maxSide / size)) * size;
  return (
    <Svg width={side} height={side} viewBox={`0 0 ${size} ${size}`}>
      <Path d={dots.join('')} fill="#000" />
    </Svg>
  );
}

const styles = StyleSheet.create({
  poster: {
    alignItems: 'center',
    justifyContent: 'space-evenly',
    overflow: 'hidden',
    backgroundColor: colors.greenHouse,
  },
  name: { ...typography.pageTitle, color: colors.foam, fontWeight: 'bold' },
  frame: { overflow: 'hidden', backgroundColor: colors.foam, borderRadius: radii.card },
  hint: { ...typography.body, color: colors.whiteSoft },
});
