/*
 * Draws one tile of the grid, whatever its kind, by translating the item into the props of a
 * single button component and handing the item back when it is pressed.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { ArticleButton } from '../tiles/ArticleButton';
import { ArticleCount } from '../tiles/ArticleCount';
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
  // Spreading null adds no props, so tiles without a colour or a price leave these to the button's
  // own defaults.
  const colors = type === 'article' || type === 'sub-ecran' ? { color: item.couleur } : null;
  const article =
    type === 'article'
      ? { price: item.prix, priceType: item.prixType, bgColor: item.boutonCouleurFond }
      : null;
  // The count goes by the article and not by the button, so two tiles that sell the same article
  // show the same count.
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
      >
        {type === 'article' ? <ArticleCount articleId={item.id} compact={compact} /> : null}
      </ArticleButton>
    </View>
  );
});
