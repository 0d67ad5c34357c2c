/*
 * Shows the catalogue and hands a tapped article to useArticleEntry, whose price dialog is drawn
 * beside it. The chosen category lives in the shared value passed in: this component writes it and
 * hands it on, but doesn't read it itself.
 */
import { memo } from 'react';
import { useArticleEntry } from '../../cart/entry/useArticleEntry';
import type { ValeurPartagee } from '../../ui/createValeurPartagee';
import { CenterArea } from '../catalogue/CenterArea';

type Props = {
  ecranSelectionne: ValeurPartagee<string | null>;
  columns: number;
  rows: number;
  compact?: boolean;
};

/** The catalogue, from which a tap sells. */
export const SaleArticles = memo(function SaleArticles({ ecranSelectionne, columns, rows, compact }: Props) {
  const { handleArticleSelect, priceDialog } = useArticleEntry();
  return (
    <>
      <CenterArea
        ecranSelectionne={ecranSelectionne}
        onCategorySelect={ecranSelectionne.set}
        onArticleSelect={handleArticleSelect}
        gridColumns={columns}
        gridRows={rows}
        compact={compact}
      />
      {priceDialog}
    </>
  );
});
