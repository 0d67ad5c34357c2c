import { type ReactNode, useCallback } from 'react';
import { RealmService } from '../../data/RealmService';
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../../ui/toasts/useToast';
import { estPrixOuvert } from '../lines/estPrixOuvert';
import { useTicketActions } from '../useTicketActions';
import { useTicketGetter } from '../useTicketGetter';
import type { ArticleChoisi } from './ArticleChoisi';
import { prixSaisi, quantiteSaisie } from './keypadEntry';
import { PriceInputModal } from './PriceInputModal';
import { usePriceInputModal } from './usePriceInputModal';

type Choice = readonly ArticleChoisi[];

/** Units with options of their own that are sold in one go: they have one price. */
type Waiting = ArticleChoisi & { readonly units: Choice };

/** Brings what was chosen in the catalogue into the cart, with the quantity or price that stands on the keypad. */
export function useArticleEntry(): {
  /** False while the price is being asked for. */
  handleArticleSelect: (articles: Choice) => boolean;
  priceDialog: ReactNode;
} {
  const { t } = useTranslation();
  const { showWarning } = useToast();
  const getCart = useTicketGetter();
  const { addItem, clearNumericInput } = useTicketActions();
  const { isVisible, selectedArticle, selectedQuantity, openModal, closeModal } =
    usePriceInputModal<Waiting>();

  const clearKeypad = useCallback(() => {
    if (getCart().numericInput) clearNumericInput();
  }, [getCart, clearNumericInput]);

  const handleArticleSelect = useCallback(
    (articles: Choice) => {
      const [first] = articles;
      if (!first) return true;
      // A button may outlive its article.
      if (!RealmService.getReadable().find('Article', first.id)?.actif) {
        showWarning(t('ticket.entry.noLongerSold', { nom: first.nom ?? '' }));
        return true;
      }
      const entry = getCart().numericInput;
      if (!estPrixOuvert(first)) {
        for (const article of articles) addItem(article, article.quantity || quantiteSaisie(entry));
        clearKeypad();
        return true;
      }
      const typed = prixSaisi(entry, first);
      if (typed) {
        // A single unit with options was never asked how many.
        const isAsked = articles.length > 1 || !first.originalQuantity;
        for (const article of articles) {
          addItem(article, (isAsked && article.quantity) || typed.quantite, typed.prix);
        }
        clearKeypad();
      } else {
        const quantity = articles.length > 1 ? articles.length : first.quantity || quantiteSaisie(entry);
        openModal({ ...first, units: articles }, quantity);
      }
      return typed !== null;
    },
    [t, showWarning, getCart, addItem, clearKeypad, openModal],
  );

  const priceDialog = (
    <PriceInputModal
      visible={isVisible}
      article={selectedArticle}
      quantity={selectedQuantity}
      onClose={closeModal}
      onConfirm={({ units }, quantity, price) => {
        for (const unit of units) addItem(unit, units.length > 1 ? 1 : quantity, price);
        clearKeypad();
      }}
    />
  );
  return { handleArticleSelect, priceDialog };
}
