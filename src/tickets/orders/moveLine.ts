import { cleDeLigne } from '../../cart/lines/cleDeLigne';
import { arrondiDevise } from '../../data/money/getDeviseActive';
import { arrondiCentime } from '../../data/money/roundToStep';
import type { LigneTicket, Ticket } from '../../data/records';
import { followTickets } from '../copies/followTickets';
import { copyLine, deleteLine, resizeLine } from './changeLine';
import { deleteOrder, recountOrder, touchOrder } from './changeOrder';
import { ligneEnPanier } from './ligneEnPanier';
import { handOver } from './mergeOrders';
import { remiseGlobaleDuTicket } from './remiseGlobaleDuTicket';

/** An order without a discount on the whole of it shows what its lines have off. */
function recount(ticket: Ticket): void {
  const remiseGlobale = remiseGlobaleDuTicket(ticket);
  recountOrder(ticket, remiseGlobale);
  if (remiseGlobale) return;
  const { totalTTC, totalTVA, lignes } = ticket;
  ticket.totalTTC = arrondiCentime(totalTTC);
  ticket.totalTVA = arrondiCentime(totalTVA);
  ticket.totalHT = arrondiCentime(totalTTC - totalTVA);
  ticket.remise = arrondiCentime(lignes.reduce((sum, { remise }) => sum + (remise ?? 0), 0));
}

/** What belonged to the order as a whole follows its last line. */
function endEmptied(source: Ticket, target: Ticket): void {
  handOver(source, target);
  if (source.remiseType === 'montant' && !remiseGlobaleDuTicket(target)) {
    target.remiseType = source.remiseType;
    target.remiseValeur = source.remiseValeur;
    target.remiseLibelle = source.remiseLibelle;
  }
  deleteOrder(source);
}

/**
 * Moves units of a line to another order, with their part of its amounts and as much as the kitchen was told of them,
 * inside the caller's write transaction. The order that they leave ends with its last line.
 */
export function moveLine(
  source: Ticket,
  ligne: LigneTicket,
  quantity: number,
  target: Ticket,
  now: Date,
): void {
  followTickets([source, target], () => move(source, ligne, quantity, target, now));
}

function move(source: Ticket, ligne: LigneTicket, quantity: number, target: Ticket, now: Date): void {
  const { quantite, prixTotal } = ligne;
  const isWhole = quantity >= quantite;
  // What can be paid: a third of 10.00 isn't.
  const total = isWhole ? prixTotal : arrondiDevise((prixTotal * quantity) / quantite);
  const cle = cleDeLigne(ligneEnPanier(ligne));
  const same = target.lignes.find((other) => cleDeLigne(ligneEnPanier(other)) === cle);
  if (same) resizeLine(same, same.quantite + quantity, same.prixTotal + total);
  else resizeLine(copyLine(ligne, target, now), quantity, total);
  if (isWhole) deleteLine(ligne);
  else resizeLine(ligne, quantite - quantity, prixTotal - total);

  const isSourceEmpty = source.lignes.length === 0;
  if (isSourceEmpty) endEmptied(source, target);
  for (const order of isSourceEmpty ? [target] : [source, target]) {
    recount(order);
    touchOrder(order, now);
  }
}
