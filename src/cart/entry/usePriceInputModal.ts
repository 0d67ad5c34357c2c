/*
 * Keeps the open flag, the article and the quantity in one state value, so that opening and
 * closing replace all three together.
 */
import { useCallback, useState } from 'react';
import type { ArticleVendu } from '../ArticleVendu';

/**
 * Closing returns to this too: no article stays selected and the quantity is 1 again.
 */
const CLOSED = { isVisible: false, selectedArticle: null, selectedQuantity: 1 } as const;

type State<A> = {
  readonly isVisible: boolean;
  readonly selectedArticle: A | null;
  readonly selectedQuantity: number;
};

/** For which article, and how many of it, the open-price dialog is open. */
export function usePriceInputModal<A = ArticleVendu>() {
  const [state, setState] = useState<State<A>>(CLOSED);
  const openModal = useCallback(
    (article: A, quantity = 1) =>
      setState({ isVisible: true, selectedArticle: article, selectedQuantity: quantity }),
    [],
  );
  const closeModal = useCallback(() => setState(CLOSED), []);
  // Only packs its arguments; the dialog stays open until closeModal is called.
  const handlePriceConfirm = useCallback(
    (article: A, quantity: number, customPrice: number) => ({ article, quantity, customPrice }),
    [],
  );
  return { ...state, openModal, closeModal, handlePriceConfirm };
}
