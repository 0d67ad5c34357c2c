import { computeCartTotals } from '../../cart/computeCartTotals';
import { arrondiDevise } from '../../data/money/getDeviseActive';
import { isSome } from '../../data/quantities';
import { RealmService } from '../../data/RealmService';
import type { LigneTicket, Ticket } from '../../data/records';
import { type Convives, saveSeparationConvives } from '../../tickets/convives';
import { followTickets } from '../../tickets/copies/followTickets';
import { notePaidLate, type PaidLate } from '../../tickets/copies/notePaidLate';
import { orderIdOf } from '../../tickets/copies/notes';
import { originsOfLines } from '../../tickets/copies/originsOfLines';
import { ticketIdOf } from '../../tickets/copies/ticketIdOf';
import { deleteLine, resizeLine } from '../../tickets/orders/changeLine';
import { recountOrder, touchOrder } from '../../tickets/orders/changeOrder';
import type { PartItem } from './PartItem';
import { consolidatePartItems } from './parts';
import { remiseDuReste } from './remiseDuReste';

/** Takes a part off a line, and gives how much of it the line didn't have. */
function takeOff(ligne: LigneTicket, quantity: number, total: number): number {
  const left = ligne.quantite - quantity;
  const leftTotal = arrondiDevise(ligne.prixTotal - total);
  // Of a few centimes one share pays all, and only its quantity tells how much is left of what was given away.
  if (isSome(left) && (ligne.prixTotal === 0 || leftTotal !== 0)) {
    resizeLine(ligne, left, leftTotal);
    return 0;
  }
  deleteLine(ligne);
  return Math.max(0, -left);
}

function amountOf(order: Ticket): number {
  const lines = order.lignes.map(({ prixTotal }) => ({ total: prixTotal }));
  return computeCartTotals(lines, remiseDuReste(order)).montantRemise;
}

type Extraction = {
  readonly sourceTicketId: string;
  readonly partItems: readonly PartItem[];
  /** What the lines of the order were ordered as, when the part was made up. */
  readonly origins: ReadonlyMap<string, readonly string[]>;
  /** What the part had of the discount on the whole order. */
  readonly partRemise: number;
  /** Those left after this part, when guests share the bill. */
  readonly convives: Convives | null;
};

/** Gives what of the part isn't on the order any more. */
function extract(
  order: Ticket,
  { partItems, origins, partRemise, convives }: Extraction,
): readonly PaidLate[] {
  const libelle = remiseDuReste(order)?.libelle ?? 'Remise';
  const valeur = arrondiDevise(Math.max(0, amountOf(order) - partRemise));
  const originsNow = originsOfLines(RealmService.getRealm(), order);
  const late = consolidatePartItems(partItems).map(({ itemId, quantity, total }) => {
    const own = order.lignes.find(({ id }) => id === itemId);
    let missing = own ? takeOff(own, quantity, total) : quantity;
    // Another register may have given the dish, or some of it, a new note or price meanwhile.
    const isOfPart = (id: string) =>
      originsNow.get(id)?.some((origin) => origins.get(itemId)?.includes(origin));
    for (const ligne of order.lignes.filter(({ id }) => id !== itemId && isOfPart(id)))
      if (isSome(missing)) missing = takeOff(ligne, missing, (missing * ligne.prixTotal) / ligne.quantite);
    return { origins: origins.get(itemId) ?? [], quantity: missing };
  });

  const isOver = order.lignes.length === 0;
  saveSeparationConvives(order.id, isOver ? null : convives);
  recountOrder(order, valeur > 0 && !isOver ? { type: 'montant', valeur, libelle } : null);
  order.totalHT = order.totalTTC - order.totalTVA;
  touchOrder(order, new Date());
  return late;
}

/**
 * Takes a part that is being paid off its order, inside the write transaction that stores the part's sale. The order
 * ends with its last line, unless another register has taken money for it meanwhile. The guest has paid: the sale counts,
 * whatever became of the order there.
 */
export function applyExtraction(sale: Ticket, extraction: Extraction): void {
  const realm = RealmService.getRealm();
  const { sourceTicketId, partItems, origins } = extraction;
  const orderId = orderIdOf(realm, sourceTicketId);
  const order = realm.find('Ticket', ticketIdOf(realm, orderId));
  let late: readonly PaidLate[] = consolidatePartItems(partItems).map(({ itemId, quantity }) => ({
    origins: origins.get(itemId) ?? [],
    quantity,
  }));
  if (order)
    followTickets(
      [order],
      () => {
        late = extract(order, extraction);
      },
      sale,
    );
  if (late.some(({ quantity }) => isSome(quantity))) notePaidLate(realm, orderId, sale, late);
}
