/*
 * Turns calls into actions for the one ticketStore and tells listeners of some of them through
 * cartEvents. Input is prepared first, an addition by preparerAjout and notes by normaliserNote,
 * then dispatched, and an event comes last, so that listeners hear of a change the store already
 * holds. Calls that need the cart read a new snapshot at that moment, because one taken before a
 * dispatch shows the older state.
 */
import type { ArticleVendu } from './ArticleVendu';
import type { RemiseGlobale } from './CartTotals';
import { cartEvents } from './cartEvents';
import { preparerAjout } from './lines/preparerAjout';
import type { RemiseDUnites } from './lines/remiserUnites';
import { retaxerLigne } from './lines/retaxerLigne';
import { trouverLigne } from './lines/trouverLigne';
import { LIGNE_NOTE_MAX_LENGTH, normaliserNote } from './normaliserNote';
import type { LineReference } from './TicketAction';
import type { OrderType } from './TicketState';
import { ticketStore } from './ticketStore';

/**
 * Both are called without the store in front of them, so neither may depend on its receiver.
 */
const { dispatch, getSnapshot } = ticketStore;

type AddOptions = { readonly tauxTva?: number | null; readonly remiseDirecte?: number | null };

/** Everything that screens and services do to the cart. Each call has taken effect when it returns. */
export const ticketActions = {
  /** Tells whether the article is in the cart now. */
  addItem(
    article: ArticleVendu,
    quantity = 1,
    customPrice: number | null = null,
    { tauxTva, remiseDirecte }: AddOptions = {},
  ): boolean {
    const start = performance.now();
    try {
      // The cart is passed as it stands before the addition. If this throws, nothing has been
      // dispatched and the caller gets false instead of the error.
      const payload = preparerAjout(getSnapshot(), article, {
        quantity,
        customPrice,
        tauxTva,
        remiseDirecte,
      });
      dispatch({ type: 'ADD_ITEM', payload });
      // A copy, so that the price shown does not get into the dispatched line. A typed price of 0
      // is shown as 0; only null falls back to the article's own.
      const shown = { ...payload.article, prix: customPrice ?? payload.article.prix };
      cartEvents.emit('article', { article: shown, quantity });
      return true;
    } catch (error) {
      const elapsed = (performance.now() - start).toFixed(1);
      console.error(`Erreur lors de l'ajout de l'article après ${elapsed}ms:`, error);
      return false;
    }
  },

  /** The line with this id, else the last one that looks like this. */
  removeItem(
    articleId: string,
    tauxTva: number | null = null,
    customPrice: number | null = null,
    remise = 0,
    itemId: string | null = null,
  ): void {
    dispatch({ type: 'REMOVE_ITEM', payload: { articleId, tauxTva, customPrice, remise, itemId } });
  },

  /** Of the line with this id, else of the first one that looks like this; 0 removes it. */
  updateQuantity(
    articleId: string,
    quantity: number,
    tauxTva: number | null = null,
    customPrice: number | null = null,
    remise = 0,
    itemId: string | null = null,
  ): void {
    const description = { articleId, tauxTva, customPrice, remise, itemId };
    dispatch({ type: 'UPDATE_QUANTITY', payload: { ...description, quantity } });
    if (quantity === 0) cartEvents.emit('total');
    if (quantity <= 0) return;
    // Looked up after the change, so the event carries the article as the store now has it, with
    // the quantity that was asked for. Without a line there is no event.
    const ligne = trouverLigne(getSnapshot().items, description);
    if (ligne) cartEvents.emit('article', { article: ligne.article, quantity });
  },

  /** Gives units of a line a discount of their own; false when the line is no longer there. */
  remiserUnites(units: RemiseDUnites): boolean {
    // Checked by id before the dispatch, so a line that has gone causes neither an action nor an
    // event.
    if (!getSnapshot().items.some(({ itemId }) => itemId === units.itemId)) return false;
    dispatch({ type: 'DISCOUNT_UNITS', payload: units });
    cartEvents.emit('total');
    return true;
  },

  /** Keeps the order type and the table. */
  clearCart(): void {
    dispatch({ type: 'CLEAR_CART' });
    cartEvents.emit('cleared');
  },

  setOrderType(orderType: OrderType): void {
    dispatch({ type: 'SET_ORDER_TYPE', payload: { orderType } });
    // SET_ORDER_TYPE alone leaves the lines at their rates. With forceProfileOnTicket,
    // retaxerLigne rebuilds each line for the new type, and the second action has the totals
    // counted again.
    const { forceProfileOnTicket, items } = getSnapshot();
    if (!forceProfileOnTicket) return;
    dispatch({
      type: 'UPDATE_ITEMS_TVA',
      payload: { items: items.map((item) => retaxerLigne(item, orderType)) },
    });
  },

  setTable(tableNumber: string | number | null): void {
    dispatch({ type: 'SET_TABLE', payload: { tableNumber } });
  },

  setCurrentPendingTicketId(ticketId: string | null): void {
    dispatch({ type: 'SET_CURRENT_PENDING_TICKET_ID', payload: { ticketId } });
  },

  setNumericInput(text: string): void {
    dispatch({ type: 'SET_NUMERIC_INPUT', payload: text });
  },

  clearNumericInput(): void {
    dispatch({ type: 'CLEAR_NUMERIC_INPUT' });
  },

  completeTicket(): void {
    dispatch({ type: 'SET_TICKET_STATUS', payload: { status: 'completed' } });
  },

  setRemiseGlobale(remiseGlobale: RemiseGlobale | null): void {
    dispatch({ type: 'SET_REMISE_GLOBALE', payload: { remiseGlobale } });
  },

  setNote(text: string | null): void {
    dispatch({ type: 'SET_NOTE', payload: { note: normaliserNote(text) } });
  },

  setNiveauCourant(niveau: number): void {
    dispatch({ type: 'SET_NIVEAU_COURANT', payload: { niveau } });
  },

  changeItemSuite(change: LineReference & { readonly niveau: number }): void {
    dispatch({ type: 'CHANGE_ITEM_SUITE', payload: change });
  },

  setItemNote({ note, ...line }: LineReference & { readonly note: string | null }): void {
    // What is left of the argument names the line. The note is normalised here because the reducer
    // stores what it is given.
    dispatch({
      type: 'SET_ITEM_NOTE',
      payload: { ...line, note: normaliserNote(note, LIGNE_NOTE_MAX_LENGTH) },
    });
  },

  dispatch,
};
