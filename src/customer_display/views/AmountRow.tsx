/*
 * Draws a label on the left and its amount on the right, on a common baseline. The caller picks
 * the size and may dim the row.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '../../ui/Text';
import { fonts } from '../../ui/theme/fonts';
import type { GuestLook } from './GuestLook';

/**
 * `size` is also the key into `look.sizes`, so a new value needs an entry of that name there.
 */
type Props = { label: string; amount: number; look: GuestLook; size?: 'total' | 'line'; isDimmed?: boolean };

export function AmountRow({ label, amount, look, size = 'line', isDimmed = false }: Props) {
  // The size affects only the amount, which turns bold for 'total'; the label keeps the line size.
  const { couleurs, sizes, montant } = look;
  return (
    <View style={[styles.row, isDimmed && styles.dimmed]}>
      <Text style={{ fontSize: sizes.line, color: couleurs.texteSecondaire }}>{label}</Text>
      <Text
        style={{
          fontSize: sizes[size],
          lineHeight: sizes[size] * 1.2,
          fontFamily: size === 'total' ? fonts.kanit.bold : fonts.kanit.medium,
          color: couleurs.texte,
        }}
      >
        {montant(amount)}
      </Text>
    </View>
  );
}

/**
 * Dimming works on the whole row, so label and amount fade together.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline' },
  dimmed: { opacity: 0.5 },
});
