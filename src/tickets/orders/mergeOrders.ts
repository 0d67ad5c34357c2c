import type { CartItem } from '../../cart/CartItem';
import type { RemiseGlobale } from '../../cart/CartTotals';
import { byCourse } from '../../cart/lines/byCourse';
import { chiffrerLigne } from '../../cart/lines/chiffrerLigne';
import { cleDeLigne } from '../../cart/lines/cleDeLigne';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { followTickets } from '../copies/followTickets';
import { paiementsEnregistres } from '../paiementsEnregistres';
import { deleteOrder, recountOrder, touchOrder } from './changeOrder';
import { readCalledCourses } from './readCalledCourses';
import { remiseGlobaleDuTicket } from './remiseGlobaleDuTicket';

type Text = string | null | undefined;
type Remisable = Pick<Ticket, 'remiseType' | 'remiseValeur' | 'remiseLibelle'>;

/** The order that takes in the others: the oldest, and every register picks the same one. */
export function choisirTicketConserve<T extends Pick<Ticket, 'id' | 'dateCreation'>>(
  tickets: readonly T[],
): T | null {
  const [oldest = null] = tickets.toSorted(
    (a, b) => a.dateCreation.getTime() - b.dateCreation.getTime() || (a.id < b.id ? -1 : 1),
  );
  return oldest;
}

/** A course that was called for either order has been called; the kept order's time counts. */
function fusionnerSuitesAppelees(kept: Text, absorbed: Text): string | null {
  const suites = { ...readCalledCourses(absorbed), ...readCalledCourses(kept) };
  return Object.keys(suites).length > 0 ? JSON.stringify(suites) : null;
}

export function fusionnerCommentaires(kept: Text, absorbed: Text): string | null {
  const notes = [kept, absorbed].map((note) => note?.trim()).filter(Boolean);
  return [...new Set(notes)].join(' / ') || null;
}

export function remisesGlobalesDifferentes(tickets: readonly Remisable[]): boolean {
  const remises = tickets.map(remiseGlobaleDuTicket).filter((remise) => remise !== null);
  return new Set(remises.map(({ type, valeur }) => `${type} ${valeur}`)).size > 1;
}

/** The discount that counts for all dishes once an order has taken in another one, unless it did for each before. */
export function remiseDeFusion(kept: RemiseGlobale | null, absorbed: RemiseGlobale | null) {
  const isSame =
    kept?.type === 'pourcentage' && kept.type === absorbed?.type && kept.valeur === absorbed.valeur;
  return isSame ? null : (kept ?? absorbed);
}

/** What tells the orders of one table apart. */
export function resumerCommande({ id, caissier, dateCreation, lignes, totalTTC }: Ticket) {
  return {
    id,
    caissier,
    dateCreation,
    nbArticles: lignes.reduce((sum, { quantite }) => sum + quantite, 0),
    total: totalTTC,
  };
}

/** The lines of two orders as one: those that the cart itself would put together are put together. */
export function mergeLines(items: readonly CartItem[], added: readonly CartItem[]): CartItem[] {
  const merged = [...items];
  for (const line of added) {
    const cle = cleDeLigne(line);
    const place = merged.findIndex((item) => cleDeLigne(item) === cle);
    const same = merged[place];
    if (same) merged[place] = chiffrerLigne(same, same.quantity + line.quantity, same.remise + line.remise);
    else merged.push(line);
  }
  return byCourse(merged);
}

/** Everything of an order goes to another one, and the order ends, inside the caller's write transaction. */
export function absorbOrder(absorbed: Ticket, kept: Ticket, now: Date): void {
  followTickets([kept, absorbed], () => absorb(absorbed, kept, now));
}

function absorb(absorbed: Ticket, kept: Ticket, now: Date): void {
  const last = Math.max(-1, ...kept.lignes.map(({ ordre }) => ordre));
  const lignes = absorbed.lignes;
  for (const ligne of lignes) {
    ligne.ticket = kept;
    ligne.ordre += last + 1;
  }
  kept.lignes = [...kept.lignes, ...lignes];
  handOver(absorbed, kept);
  kept.suitesAppelees = fusionnerSuitesAppelees(kept.suitesAppelees, absorbed.suitesAppelees);
  kept.niveauCourant = Math.max(kept.niveauCourant ?? 0, absorbed.niveauCourant ?? 0);
  recountOrder(kept, remiseGlobaleDuTicket(kept) ?? remiseGlobaleDuTicket(absorbed));
  touchOrder(kept, now);
  deleteOrder(absorbed);
}

/** The note and the payments of an order go to another one, inside the caller's write transaction. */
export function handOver(from: Ticket, to: Ticket): void {
  const paiements = paiementsEnregistres(RealmService.getRealm(), from);
  for (const paiement of paiements) {
    paiement.ticket = to;
    paiement.ticketId = to.id;
  }
  to.paiements = [...to.paiements, ...paiements];
  to.commentaire = fusionnerCommentaires(to.commentaire, from.commentaire);
}
