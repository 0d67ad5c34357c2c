import { hasMoney, whyCartStays } from '../cart/paiements/hasUnstoredMoney';
import { ticketStore } from '../cart/ticketStore';
import { isSome, totalQuantity } from '../data/quantities';
import { RealmService } from '../data/RealmService';
import { TextError } from '../i18n/TextError';
import { ProductionPrintService } from '../printing/ProductionPrintService';
import { type Convives, getSeparationConvives } from '../tickets/convives';
import { originsOfLines } from '../tickets/copies/originsOfLines';
import { estVente } from '../tickets/estVente';
import { isCartStored } from '../tickets/orders/isCartStored';
import { ligneEnPanier } from '../tickets/orders/ligneEnPanier';
import { openInCart } from '../tickets/orders/openOrder';
import { remiseGlobaleDuTicket } from '../tickets/orders/remiseGlobaleDuTicket';
import { tellChanged } from '../tickets/orders/tellChanged';
import { readTicket, type TicketLu } from '../tickets/readTicket';
import { ticketOfCart } from '../tickets/ticketOfCart';
import { saveChangedCart } from './moves/saveChangedCart';
import { applyExtraction } from './separation/applyExtraction';
import type { PartItem } from './separation/PartItem';
import {
  apportionRemise,
  buildConviveParts,
  buildPartTicket,
  computeArticlePart,
  consolidatePartItems,
  explodeLine,
} from './separation/parts';
import { remiseDuReste } from './separation/remiseDuReste';
import type { SeparationContext } from './separation/SeparationContext';
import { TicketFinalizationService } from './TicketFinalizationService';

/** Null once it is sold, whoever sold it: nothing of it is left to pay. */
function readUnpaid(id: string): TicketLu | null {
  const ticket = readTicket(id);
  return ticket && !estVente(ticket) ? ticket : null;
}

/** The cart shows what is left to pay. Whatever happens here, the part is paid. */
function showRest(sourceTicketId: string): void {
  const { orderType } = ticketStore.getSnapshot();
  try {
    const rest = readUnpaid(sourceTicketId);
    if (rest) openInCart(rest, remiseGlobaleDuTicket(rest), orderType);
    else ticketStore.dispatch({ type: 'CLEAR_CART' });
  } catch (error) {
    console.error('Erreur lors de la mise à jour du panier après une part:', error);
    ticketStore.dispatch({ type: 'CLEAR_CART' });
  }
}

/** No part could tell whose it is. */
function refuseMoney(): void {
  if (hasMoney()) throw new TextError(whyCartStays());
}

/** Splits the bill of a stored order into parts that are paid one by one; what isn't paid stays on the order. */
export const SeparationNoteService = {
  computeArticlePart,
  apportionRemise,
  explodeLine,
  buildConviveParts,
  consolidatePartItems,
  buildPartTicket,
  getSeparationConvives,

  /**
   * Gives the id of the order in the cart, which holds all that the cart does by then. Fails when the cart was never
   * stored, and when money was recorded for it: no part could tell whose it is. Dishes may leave the order once its
   * slips have ended: they tell what the kitchen knows.
   */
  async ensurePendingSource(): Promise<string> {
    const order = readTicket(ticketStore.getSnapshot().currentPendingTicketId ?? '');
    const isStored = order !== null && isCartStored(order);
    refuseMoney();
    const id = await saveChangedCart();
    if (!id) throw new TextError('modals.separationNote.errors.initFailed');
    // What was deleted in the cart is off its order by now; another register may have taken some.
    refuseMoney();
    // Parts print no slips: dishes that a printer refused before would never be made.
    if (isStored) await ProductionPrintService.printProductionTickets(order);
    return id;
  },

  /** What is left to pay of an order. */
  getRemainder(sourceTicketId: string) {
    const order = readUnpaid(sourceTicketId);
    const items: PartItem[] = order?.lignes.map(ligneEnPanier) ?? [];
    return { items, remiseGlobale: order && remiseDuReste(order), isEmpty: items.length === 0 };
  },

  /** A part as the payment dialog takes it. `convives` are those left once it is paid, when guests share the bill. */
  preparePart(
    sourceTicketId: string,
    partItems: readonly PartItem[],
    convives: Convives | null = null,
  ): SeparationContext {
    const { items: sourceItems, remiseGlobale } = SeparationNoteService.getRemainder(sourceTicketId);
    const dishesLeft = () => totalQuantity(SeparationNoteService.getRemainder(sourceTicketId).items);
    const before = dishesLeft();
    const part = buildPartTicket({ partItems, sourceItems, sourceRemiseGlobale: remiseGlobale });
    const realm = RealmService.getReadable();
    const order = realm.find('Ticket', sourceTicketId);
    const origins = order ? originsOfLines(realm, order) : new Map<string, string[]>();
    // The cart still holds the whole bill: sold with the part's sale, it doesn't come back after a restart.
    const { cartId } = ticketStore.getSnapshot();
    const ownCartId = ticketOfCart(cartId) ? null : cartId;
    return {
      ...part,
      isDue() {
        const left = new Map(
          SeparationNoteService.getRemainder(sourceTicketId).items.map((item) => [
            item.itemId,
            item.quantity,
          ]),
        );
        return part.items.every(({ itemId, quantity }) => !isSome(quantity - (left.get(itemId) ?? 0)));
      },
      async encaisser(payment) {
        const ticket = await TicketFinalizationService.finalizeTicket({
          ...part,
          ...payment,
          cartId: ownCartId,
          skipProduction: true,
          alongside: (sale) =>
            applyExtraction(sale, {
              sourceTicketId,
              partItems,
              origins,
              partRemise: part.montantRemise,
              // Who has paid at another register meanwhile is no guest here any more.
              convives: isSome(before - dishesLeft()) ? null : convives,
            }),
        });
        tellChanged('[MultiCaisse] Erreur sync séparation de note:', [sourceTicketId]);
        showRest(sourceTicketId);
        return ticket;
      },
    };
  },
};
