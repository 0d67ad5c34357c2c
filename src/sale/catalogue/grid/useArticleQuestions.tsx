/*
 * Decides whether an article goes straight to onArticleSelect or through a dialog first. A tap
 * comes in by ask and a long press by askQuantity, and both may go on to the options through
 * askOptions. The single state asked says which dialog is open, so the two are never visible
 * together. The caller must render questions, or the dialogs can't appear.
 */
import { type ReactNode, useCallback, useState } from 'react';
import type { ArticleChoisi } from '../../../cart/entry/ArticleChoisi';
import { quantiteSaisie } from '../../../cart/entry/keypadEntry';
import { QuantityModal } from '../../../cart/entry/QuantityModal';
import { QUANTITE_MAX } from '../../../cart/entry/quantityEntry';
import { estPrixOuvert } from '../../../cart/lines/estPrixOuvert';
import { useTicketGetter } from '../../../cart/useTicketGetter';
import { useTranslation } from '../../../i18n/useTranslation';
import { useToast } from '../../../ui/toasts/useToast';
import { construireArticlesForces, tousGroupesForces } from '../../options/groupesForces';
import { OptionsModal } from '../../options/OptionsModal';
import type { ArticleItem } from './GridItem';

type Asked = {
  readonly item: ArticleItem;
  readonly about: 'quantity' | 'options';
  /**
   * Carried along to the options dialog, which needs it when it confirms.
   */
  readonly quantity: number;
};

/** Asks what must be known of an article before it is sold: how many after a long press, and its options. */
export function useArticleQuestions(onArticleSelect: (articles: readonly ArticleChoisi[]) => void): {
  ask: (item: ArticleItem) => void;
  askQuantity: (item: ArticleItem) => void;
  questions: ReactNode;
} {
  const { t } = useTranslation();
  const { showWarning } = useToast();
  const getCart = useTicketGetter();
  const [asked, setAsked] = useState<Asked | null>(null);
  // A dialog that has been answered closes afterwards: by then the next one may be open.
  const close = (about: Asked['about']) => setAsked((latest) => (latest?.about === about ? null : latest));

  const askOptions = useCallback(
    (item: ArticleItem, quantity: number) => {
      // When tousGroupesForces holds there is nothing to ask, and the articles are built without a
      // dialog.
      if (tousGroupesForces(item.groupesOptions)) onArticleSelect(construireArticlesForces(item, quantity));
      else setAsked({ item, about: 'options', quantity });
    },
    [onArticleSelect],
  );
  const ask = useCallback(
    (item: ArticleItem) => {
      // What is typed for an open price is the price.
      const typed = estPrixOuvert(item) ? 1 : quantiteSaisie(getCart().numericInput);
      // Without options the item goes on as it is, with no quantity added here. The limit is
      // checked before askOptions, so a number above QUANTITE_MAX opens no dialog; the maximum
      // itself passes.
      if (item.groupesOptions.length === 0) onArticleSelect([item]);
      else if (typed > QUANTITE_MAX) showWarning(t('ticket.components.quantityModal.errors.maxQuantity'));
      else askOptions(item, typed);
    },
    [t, showWarning, askOptions, getCart, onArticleSelect],
  );
  const askQuantity = useCallback(
    (item: ArticleItem) => setAsked({ item, about: 'quantity', quantity: 1 }),
    [],
  );

  const item = asked?.item ?? null;
  const questions = (
    <>
      <QuantityModal
        visible={asked?.about === 'quantity'}
        article={item}
        onConfirm={(quantity) => {
          if (!item) return;
          // With 3 confirmed for an article with options, asked becomes 'options' with quantity 3.
          // A close('quantity') that follows finds 'options' there and leaves it open.
          if (item.groupesOptions.length > 0) askOptions(item, quantity);
          else onArticleSelect([{ ...item, quantity }]);
        }}
        onClose={() => close('quantity')}
      />
      <OptionsModal
        visible={asked?.about === 'options'}
        article={item}
        quantity={asked?.quantity ?? 1}
        onConfirm={onArticleSelect}
        onClose={() => close('options')}
      />
    </>
  );
  return { ask, askQuantity, questions };
}
