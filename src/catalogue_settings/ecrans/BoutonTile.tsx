/*
 * Draws one button of a level as a tile: a coloured stripe, the name, for some articles a price,
 * and a check mark while it is selected. The colours come from boutonLook, and a tap hands the
 * tile itself to onPress, so that one handler can serve a whole grid. The component is memoised,
 * so it is drawn again only when a prop changes or something that its hooks read.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { estPrixOuvert } from '../../cart/lines/estPrixOuvert';
import { texteDuPrix } from '../../cart/lines/texteDuPrix';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { BALANCED } from '../../ui/theme/BALANCED';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { boutonLook } from './boutonLook';
import type { LevelTile } from './layoutReads';
import { nameOf } from './nameOf';

type Props = {
  tile: LevelTile;
  /** Narrow tiles have smaller letters, so that fewer words are broken. */
  isNarrow: boolean;
  /** Null while a tap doesn't select. */
  isSelected: boolean | null;
  /** The same at every drawing, so that a tap draws one tile. */
  onPress: (tile: LevelTile) => void;
};

/** One button of a screen, as its editor shows it. */
export const BoutonTile = memo(function BoutonTile({ tile, isNarrow, isSelected, onPress }: Props) {
  const theme = useTheme();
  const { t } = useTranslation();
  const { stripe, edge, background, ink } = boutonLook(tile, theme, 0.3);
  // A price of zero is left out unless estPrixOuvert holds for the tile: an article at 250 shows
  // its price, one at 0 only in that case. The type is tested first, so that a folder never gets
  // as far as the test of its price.
  const showsPrice = tile.type === 'article' && (tile.prix !== 0 || estPrixOuvert(tile));
  // A null isSelected becomes undefined for aria-pressed, so that the tile isn't described as a
  // toggle while a tap opens it; false and true are passed on as they are.
  return (
    <Touchable
      aria-pressed={isSelected ?? undefined}
      onPress={() => onPress(tile)}
      style={[
        styles.tile,
        { backgroundColor: background, borderColor: edge },
        isSelected && [styles.selected, { borderColor: theme.colors.primary }],
      ]}
    >
      <View style={[tile.type === 'article' ? styles.side : styles.top, { backgroundColor: stripe }]} />
      <Text
        numberOfLines={isNarrow ? 3 : 2}
        color={ink}
        style={[styles.label, BALANCED, isNarrow && styles.small]}
      >
        {nameOf(tile, t)}
      </Text>
      {showsPrice ? (
        <Text numberOfLines={1} variant="caption" color={ink} style={isNarrow && styles.smallPrice}>
          {texteDuPrix(tile.prix, tile.prixType, t)}
        </Text>
      ) : null}
      {isSelected ? (
        <Icon
          name="checkmark-circle"
          size={20}
          color={theme.colors.primary}
          style={[styles.check, { backgroundColor: theme.colors.onPrimary }]}
        />
      ) : null}
    </Touchable>
  );
});

/**
 * Both stripes are placed absolutely and so take no room from the label: an article has it 5 wide
 * down the left edge, a folder 5 high along the top. The hidden overflow cuts them off at the
 * rounded corners.
 */
const styles = StyleSheet.create({
  tile: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.xs,
    borderRadius: corners.card,
    borderWidth: 1,
    overflow: 'hidden',
  },
  selected: { borderWidth: 2 },
  side: { position: 'absolute', left: 0, top: 0, bottom: 0, width: 5 },
  top: { position: 'absolute', left: 0, right: 0, top: 0, height: 5 },
  check: { position: 'absolute', right: 2, top: 2, borderRadius: corners.round },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '500', textAlign: 'center' },
  smallPrice: { fontSize: 10 },
  small: { fontSize: 12, lineHeight: 15 },
});
