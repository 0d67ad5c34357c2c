import { StyleSheet } from 'react-native';

/** The sizes of a row: the first number in a wide window, the second on a small tablet. */
function make(isSmallTablet: boolean) {
  const of = (wide: number, small: number) => (isSmallTablet ? small : wide);
  const text = (fontSize: number, lineHeight: number) => ({ fontSize, lineHeight });
  return {
    ...StyleSheet.create({
      row: { paddingVertical: of(5, 4), paddingHorizontal: of(15, 10) },
      action: { minHeight: of(42, 40), marginVertical: of(-5, -4) },
      quantity: { ...text(of(14, 12), of(20, 18)), fontWeight: '700' },
      name: { ...text(of(16, 14), of(20, 18)), fontWeight: '500' },
      amount: { ...text(of(16, 14), of(18, 16)), fontWeight: '600' },
      unitPrice: { ...text(of(14, 12), of(15, 13)), opacity: 0.7 },
      struck: { ...text(of(12, 10), of(15, 13)), opacity: 0.5, textDecorationLine: 'line-through' },
      discount: { ...text(of(11, 10), of(15, 13)), fontWeight: '600' },
      tva: { ...text(of(12, 10), of(20, 18)), fontWeight: '600', opacity: 0.7 },
      option: text(of(14, 12), of(18, 16)),
      /** Under the text of the first option, past its icon. */
      indent: { marginLeft: of(19, 17) },
    }),
    iconSize: of(14, 12),
  };
}

const wide = make(false);
const small = make(true);

export const rowStyles = (isSmallTablet: boolean) => (isSmallTablet ? small : wide);
