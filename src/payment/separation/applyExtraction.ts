import { computeCartTotals } from '../../cart/computeCartTotals';
import { arrondiDevise } from '../../data/money/getDeviseActive';
import { RealmService } from '../../data/RealmService';
import type { LigneTicket, Ticket } from '../../data/records';
import { type Convives, saveSeparationConvives } from '../../tickets/convives';
import { followTickets } from '../../tickets/copies/followTickets';
import { estVente } from '../../tickets/estVente';
import { deleteLine, resizeLine } from '../../tickets/orders/changeLine';
import { deleteOrder, recountOrder, touchOrder } from '../../tickets/orders/changeOrder';
import type { PartItem } from './PartItem';
import { consolidatePartItems } from './parts';
import { remiseDuReste } from './remiseDuReste';

/** What is left of a line once this part of it is paid. */
function leftOf({ quantite, prixTotal }: LigneTicket, paid: PartItem) {
  const total = arrondiDevise(prixTotal - paid.total);
  const quantity = quantite - paid.quantity;
  // Of a few centimes one share pays all, and only its quantity tells how much is left of what was given away.
  const isOver = Math.abs(quantity) < 1e-6 || (prixTotal !== 0 && total === 0);
  return isOver ? { total: 0, quantity: 0 } : { total, quantity };
}

function amountOf(order: Ticket): number {
  const lines = order.lignes.map(({ prixTotal }) => ({ total: prixTotal }));
  return computeCartTotals(lines, remiseDuReste(order)).montantRemise;
}

type Extraction = {
  readonly sourceTicketId: string;
  readonly partItems: readonly PartItem[];
  /** What the part had of the discount on the whole order. */
  readonly partRemise: number;
  /** Those left after this part, when guests share the bill. */
  readonly convives: Convives | null;
};

function extract(order: Ticket, { partItems, partRemise, convives }: Extraction): void {
  const libelle = remiseDuReste(order)?.libelle ?? 'Remise';
  const valeur = arrondiDevise(Math.max(0, amountOf(order) - partRemise));
  const paid = new Map(consolidatePartItems(partItems).map((item) => [item.itemId, item]));
  for (const ligne of order.lignes) {
    const part = paid.get(ligne.id);
    if (!part) continue;
    const { total, quantity } = leftOf(ligne, part);
    if (quantity) resizeLine(ligne, quantity, total);
    else deleteLine(ligne);
  }

  if (order.lignes.length === 0) {
    deleteOrder(order);
    return;
  }
  saveSeparationConvives(order.id, convives);
  recountOrder(order, valeur > 0 ? { type: 'montant', valeur, libelle } : null);
  order.totalHT = order.totalTTC - order.totalTVA;
  touchOrder(order, new Date());
}

/**
 * Takes a part that is being paid off its order, inside the write transaction that stores the part's sale. The order
 * ends with its last line.
 */
export function applyExtraction(sale: Ticket, extraction: Extraction): void {
  const order = RealmService.getRealm().find('Ticket', extraction.sourceTicketId);
  // The guest has paid: the sale counts, whatever became of the order on another register.
  if (!order || estVente(order)) return;
  followTickets([order], () => extract(order, extraction), sale);
}
