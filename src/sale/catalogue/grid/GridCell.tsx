import { memo } from 'react';
import { View } from 'react-native';
import { useTicketSelector } from '../../../cart/useTicketSelector';
import { ArticleButton } from '../tiles/ArticleButton';
import { unitsInCart } from '../tiles/unitsInCart';
import type { GridItem } from './GridItem';

type Props = {
  item: GridItem;
  /** The same at every drawing, as is `onLongPress`: a tile is only drawn again when it shows something else. */
  onPress: (item: GridItem) => void;
  onLongPress: (item: GridItem) => void;
  isSelected: boolean;
  fontSize: number;
  nameLines: number;
  showPrice: boolean;
  compact: boolean;
};

export const GridCell = memo(function GridCell({ item, onPress, onLongPress, compact, ...look }: Props) {
  const { type, nom } = item;
  const articleCount = useTicketSelector(({ items }) =>
    type === 'article' ? (unitsInCart(items).get(item.id) ?? 0) : 0,
  );
  const colors = type === 'article' || type === 'sub-ecran' ? { color: item.couleur } : null;
  const article =
    type === 'article'
      ? { price: item.prix, priceType: item.prixType, bgColor: item.boutonCouleurFond, articleCount }
      : null;
  return (
    <View style={{ flex: 1, margin: compact ? 1.5 : 3 }}>
      <ArticleButton
        label={nom}
        {...colors}
        {...article}
        {...look}
        compact={compact}
        isSubScreen={type === 'sub-ecran'}
        isBackButton={type === 'back'}
        isPlaceholder={type === 'add' || type === 'pending'}
        isPending={type === 'pending'}
        onPress={() => onPress(item)}
        onLongPress={() => onLongPress(item)}
      />
    </View>
  );
});
