/*
 * Draws a tile of the grid in one of three forms: a placeholder, a way back, or an article or
 * folder. The first two return early with a look of their own; the last works out its accent, fill
 * and ink from the colours given, then stacks a coloured bar, the name, the price and the
 * children. The tile knows nothing of the cart or the edit mode and only reports presses.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { estPrixOuvert } from '../../../cart/lines/estPrixOuvert';
import { texteDuPrix } from '../../../cart/lines/texteDuPrix';
import { useTranslation } from '../../../i18n/useTranslation';
import { addOpacity, getTextColor, hexToRgba, normalizeHexColor } from '../../../ui/colors/tileColors';
import { Icon } from '../../../ui/Icon';
import { Text } from '../../../ui/Text';
import { Touchable } from '../../../ui/Touchable';
import { BALANCED } from '../../../ui/theme/BALANCED';
import { corners } from '../../../ui/theme/corners';
import { useTheme } from '../../../ui/theme/useTheme';
import { LONG_PRESS_MS } from './LONG_PRESS_MS';
import { PlaceholderTile } from './PlaceholderTile';
import { TELLS_WIDTH, wholeWords } from './wholeWords';

type Props = {
  label?: string;
  price?: number;
  priceType?: string;
  color?: string;
  /** The button's own background; else a tint of its colour. */
  bgColor?: string | null;
  /** It is being moved. */
  isSelected?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
  /**
   * A folder: its bar runs along the top instead of the left side, and its tint is stronger, 0.5
   * against 0.3.
   */
  isSubScreen?: boolean;
  isBackButton?: boolean;
  /** Over the tile: how many of the article are in the cart. */
  children?: ReactNode;
  fontSize?: number;
  /** How many lines the name may take. */
  nameLines?: number;
  /**
   * Has no effect on a compact tile, which leaves the price out.
   */
  showPrice?: boolean;
  compact?: boolean;
  /**
   * Checked before isBackButton, so it wins if both are set.
   */
  isPlaceholder?: boolean;
  isPending?: boolean;
};

/** One tile of the article grid. */
export function ArticleButton({
  label = '',
  price = 0,
  priceType = 'normal',
  color = '#000000',
  bgColor = null,
  isSelected = false,
  onPress,
  onLongPress,
  isSubScreen = false,
  isBackButton = false,
  children,
  fontSize = 12,
  nameLines = 2,
  showPrice = true,
  compact = false,
  isPlaceholder = false,
  isPending = false,
}: Props) {
  // The hook stands above both early returns, so that it runs at each render whatever form the
  // tile takes.
  const { colors, isDarkMode } = useTheme();
  if (isPlaceholder)
    return <PlaceholderTile label={label} fontSize={fontSize} isPending={isPending} onPress={onPress} />;

  // Takes its colours from the theme; color, bgColor, price, children and onLongPress aren't used
  // in this form.
  if (isBackButton) {
    const look = { backgroundColor: addOpacity(colors.primary, 0.3), borderColor: colors.primary };
    return (
      <Touchable takesEveryTap onPress={onPress} style={[styles.tile, styles.edged, look]}>
        <Icon name="arrow-back" size={16} color={colors.text} />
        <Text numberOfLines={1} style={[styles.label, { fontSize }]}>
          {label}
        </Text>
      </Touchable>
    );
  }

  const accent = normalizeHexColor(color);
  // The accent fills the tile while it is being moved, before any background of its own. An empty
  // or missing bgColor leaves this falsy, and the tint is used below.
  const solid = isSelected ? accent : bgColor && normalizeHexColor(bgColor);
  // The theme's ink is read on a tint of any colour, but not on every colour.
  const ink = solid ? getTextColor(solid) : isDarkMode ? '#FFFFFF' : '#000000';
  // On the light theme a white tint and a white bar would hardly be seen, so the bar and a thin
  // edge take the border colour.
  const isWhiteOnWhite = color === '#FFFFFF' && !isDarkMode;
  // TELLS_WIDTH must stay on the tile: wholeWords sizes the name in cqw, a share of the width
  // inside it. For "PIZZA ROYALE" the longest word has 6 letters, so round(155 / 6) gives 26cqw;
  // with 40px inside that is 10.4px, between the least 10 and a fontSize of 12.
  return (
    <Touchable
      takesEveryTap
      onPress={onPress}
      onLongPress={onLongPress}
      delayLongPress={LONG_PRESS_MS}
      style={[
        styles.tile,
        TELLS_WIDTH,
        compact && styles.compact,
        { backgroundColor: solid || hexToRgba(accent, isSubScreen ? 0.5 : 0.3) },
        isWhiteOnWhite && [styles.edged, { borderColor: colors.border }],
      ]}
    >
      <View
        style={[
          isSubScreen ? styles.topBar : styles.sideBar,
          { backgroundColor: isWhiteOnWhite ? colors.border : accent },
        ]}
      />
      <Text
        numberOfLines={nameLines}
        color={ink}
        style={[
          styles.label,
          BALANCED,
          wholeWords(label, fontSize),
          { lineHeight: Math.round(fontSize * 1.2) },
        ]}
      >
        {label}
      </Text>
      {showPrice && !compact ? (
        <PriceLine price={price} priceType={priceType} ink={ink} fontSize={fontSize} />
      ) : null}
      {children}
    </Touchable>
  );
}

type PriceLineProps = { price: number; priceType: string; ink: string; fontSize: number };

/**
 * The size comes from priceSize: a name of 12 gives max(10, 8) = 10, one of 16 gives max(14, 12) =
 * 14, and one of 20 gives 16.
 */
function PriceLine({ price, priceType, ink, fontSize }: PriceLineProps) {
  const { t } = useTranslation();
  // A price of 0 isn't worth a line, except for an open price, where the text still says something
  // about how it is sold.
  if (price === 0 && !estPrixOuvert({ prixType: priceType })) return null;
  return (
    <Text numberOfLines={1} color={ink} style={[styles.price, { fontSize: priceSize(fontSize) }]}>
      {texteDuPrix(price, priceType, t)}
    </Text>
  );
}

/** Smaller than the name, but never too small for the distance that the name is made for. */
const priceSize = (fontSize: number) => Math.max(fontSize > 12 ? 14 : 10, fontSize - 4);

/**
 * The bars are positioned absolutely, so they take no room from the name, and the tile's hidden
 * overflow clips them and the children at its rounded corners.
 */
const styles = StyleSheet.create({
  tile: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: 6,
    paddingHorizontal: 8,
    borderRadius: corners.card,
    overflow: 'hidden',
  },
  compact: { paddingVertical: 3, paddingHorizontal: 5, borderRadius: 10 },
  edged: { borderWidth: 1 },
  sideBar: {
    position: 'absolute',
    left: 0,
    top: 10,
    bottom: 10,
    width: 5,
    borderTopRightRadius: corners.control,
    borderBottomRightRadius: corners.control,
  },
  topBar: {
    position: 'absolute',
    top: 0,
    left: 10,
    right: 10,
    height: 5,
    borderBottomLeftRadius: corners.control,
    borderBottomRightRadius: corners.control,
  },
  label: { fontWeight: '500', textTransform: 'uppercase', textAlign: 'center' },
  price: { marginTop: 2, fontWeight: '500', textAlign: 'center', opacity: 0.7 },
});
