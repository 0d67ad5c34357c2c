/*
 * Draws one labelled amount on a block in the accent colour, in the largest type that still fits
 * on one line. The size is estimated from the length of the written amount, without measuring the
 * text.
 */
import { StyleSheet, View } from 'react-native';
import { getTextColor } from '../../ui/colors/tileColors';
import { Text } from '../../ui/Text';
import { fonts } from '../../ui/theme/fonts';
import type { GuestLook } from './GuestLook';
import { riseIn } from './motion';

/** The widest sign of an amount, as a part of its height. */
const SIGN_WIDTH = 0.66;

type Props = { label: string; amount: number; look: GuestLook };

/** The one amount that counts now, as large as it fits. */
export function AmountBlock({ label, amount, look }: Props) {
  const { couleurs, sizes, width, montant, reduceMotion } = look;
  const text = montant(amount);
  // Derived from the accent, as the house can choose any colour and the text has to stay readable
  // on it.
  const ink = getTextColor(couleurs.accent);
  // Takes off a whole gap on each side although the padding is half a gap, which leaves some slack
  // for the estimate.
  const room = width - 2 * sizes.gap;
  // With a room of 600, '18.00 CHF' has 9 signs: 600 / (9 × 0.66) gives 101 after rounding down.
  // The featured size caps short amounts.
  const fontSize = Math.min(sizes.featured, Math.floor(room / (text.length * SIGN_WIDTH)));
  return (
    <View
      style={[
        styles.block,
        { backgroundColor: couleurs.accent, borderRadius: sizes.gap, padding: sizes.gap / 2 },
        !reduceMotion && riseIn,
      ]}
    >
      <Text style={{ fontSize: sizes.line, fontFamily: fonts.kanit.medium, color: ink }}>{label}</Text>
      <Text
        numberOfLines={1}
        style={{ fontSize, lineHeight: fontSize * 1.1, fontFamily: fonts.kanit.bold, color: ink }}
      >
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({ block: { alignItems: 'center' } });
