/*
 * Plays one day at the register, from opening the drawer to counting it. `planDay` spreads the
 * visits over the day in order of time, and `sell` turns each one into a cart, payments and a
 * written ticket. The session has to be open before the first sale, because each ticket is tied to
 * it. Dates are set by hand afterwards, as the day played is usually in the past. A day that is
 * still running keeps its session open.
 */
import { CashSessionService } from '../../../src/cash_session/CashSessionService';
import { calculerTheorique } from '../../../src/cash_session/calculTiroir';
import { AccountingDateService } from '../../../src/data/dates/AccountingDateService';
import { generateUUID } from '../../../src/data/generateUUID';
import { RealmService } from '../../../src/data/RealmService';
import type { ObjectStore } from '../../../src/data/store/ObjectStore';
import { toTicket } from '../../../src/payment/finalising/toTicket';
import { sessionOuverte } from '../../../src/tickets/tiroir/sessionOuverte';
import { tiroir } from '../../../src/tickets/tiroir/tiroir';
import { writeTicket } from '../../../src/tickets/writeTicket';
import type { Chance } from './chance';
import { type Find, fillCart } from './fillCart';
import { payBill } from './payBill';
import { VISITS, type Visit } from './VISITS';

export type Staff = { readonly find: Find; readonly luck: Chance };
/**
 * `until` is the present moment on a day that is still running, and null on a day that is over.
 */
type Day = Staff & { readonly until: Date | null };

const OPENS = 7.5;
const CLOSES = 22.5;
const HOUR = 3_600_000;
/** How much busier than usual a weekday is, from Sunday on. */
const BUSY = [0.9, 0.7, 0.7, 0.8, 0.9, 1.3, 1.5];
const SERVEURS = ['Favre', 'Da Silva', 'Bernasconi', 'Zgraggen'];
/**
 * The front is drawn more often, the loyalty card about half the time. Names and values repeat the
 * discounts that `writeModes` stores, so change both together.
 */
const REMISES = [
  { type: 'pourcentage', valeur: 10, libelle: 'Carte de fidélité' },
  { type: 'montant', valeur: 5, libelle: 'Geste commercial' },
  { type: 'pourcentage', valeur: 30, libelle: 'Personnel' },
];
const MOTIFS = ['Erreur de saisie', 'Client parti sans commander', 'Encaissé deux fois'];

/** Whoever serves these guests, as a ticket knows them. */
export function pickServeur(realm: ObjectStore, luck: Chance) {
  const nom = luck.pick(SERVEURS);
  // Null when no user has that name; the ticket then keeps the name alone.
  return { caissier: nom, utilisateurId: realm.all('Utilisateur').where({ nom }).first()?.id ?? null };
}

/** When each guest pays, in order. On a day that isn't over all of them have come by now. */
function planDay(day: Date, { luck, until }: Day): { readonly at: Date; readonly visit: Visit }[] {
  const start = until ? AccountingDateService.getAccountingPeriodStart(until).getTime() : 0;
  // Given in minutes, as `setHours` drops fractions: 7.5 hours are 450 minutes, which is 07:30.
  const opening = new Date(day).setHours(0, OPENS * 60);
  // Keeps the start before now even early in the morning. At 08:00, in a period that began at
  // 05:00, the visits start at 06:30; at 14:00 the midpoint is 09:30, so the usual 07:30 holds.
  const from = until ? Math.min(opening, (start + until.getTime()) / 2) : opening;
  const to = Math.min(until?.getTime() ?? Number.POSITIVE_INFINITY, opening + (CLOSES - OPENS) * HOUR);
  // Eight visits on a Friday become 8 × 1.3 × 0.8 to 1.2, so 8 to 12. They are sorted at the end
  // because the caller takes the first and last as the bounds of the day.
  return VISITS.flatMap((visit) =>
    Array.from({ length: Math.round(visit.count * BUSY[day.getDay()]! * (0.8 + luck.next() * 0.4)) }, () => {
      const [first, last] = visit.hours;
      // The visit's place in the opening hours, from 0 to 1: 15:00 is 0.5. On a day cut off at
      // 13:30 that lands halfway from 07:30, at 10:30.
      const share = (first + luck.next() * (last - first) - OPENS) / (CLOSES - OPENS);
      return { at: new Date(from + share * (to - from)), visit };
    }),
  ).sort((a, b) => a.at.getTime() - b.at.getTime());
}

function sell(realm: ObjectStore, at: Date, visit: Visit, { find, luck }: Staff): void {
  const cart = fillCart(visit, { find, luck }, luck.is(0.05) ? luck.pick(REMISES) : null);
  const { items, total, tax, subtotal, montantRemise, cartId } = cart;
  const paid = payBill(total, at, luck);
  const tableNumber = visit.tables ? luck.pick(visit.tables) : null;
  const sale = { items, total, tax, subtotal, montantRemise, cartId, tableNumber, ...paid };
  const data = { ...toTicket(sale, generateUUID(), at), ...pickServeur(realm, luck) };
  const ticket = writeTicket(realm, data, at);
  // Relies on the session that `sellForADay` has opened; without one this throws.
  ticket.sessionCaisseId = sessionOuverte()!.id;
  if (!luck.is(0.015)) return;
  // About one sale in 65 is cancelled a minute later, and its payments are handed back through the
  // drawer.
  tiroir.rendre(realm, ticket.id, ticket.paiements);
  ticket.annule = true;
  ticket.motifAnnulation = luck.pick(MOTIFS);
  ticket.dateAnnulation = new Date(at.getTime() + 60_000);
}

/** Opens the drawer, sells, and counts the drawer unless the day isn't over. */
export async function sellForADay(day: Date, how: Day): Promise<void> {
  const { luck, until } = how;
  const realm = RealmService.getRealm();
  const visits = planDay(day, how);
  const fondsParDevise = { CHF: { montant: 300 }, EUR: { montant: 100 } };
  const session = await CashSessionService.ouvrirSession({ fondsParDevise, caissier: 'Rochat' });
  realm.write(() => {
    // Moved back to the first sale, so that no ticket is older than its session.
    session.dateOuverture = visits[0]!.at;
    for (const { at, visit } of visits) sell(realm, at, visit, how);
  });
  if (luck.is(0.3)) {
    const depense = { type: 'depense', codeDevise: 'CHF', montant: luck.between(10, 60) };
    await CashSessionService.enregistrerMouvement({ ...depense, motif: 'Fleurs', caissier: 'Favre' });
  }
  // Half an hour after the last payment, or now while the day is running.
  const end = until ?? new Date(visits.at(-1)!.at.getTime() + HOUR / 2);
  realm.write(() => {
    for (const mouvement of session.mouvements) mouvement.date = end;
  });
  if (until) return;

  const comptages = Object.fromEntries(
    session.fonds.map((fond) => {
      // Needs the day's movements, so the count comes after all sales and the expense.
      const theorique = calculerTheorique(fond, session.mouvements);
      // One count in five may be off, from 2 too much to 4 too little in steps of 0.5.
      return [fond.codeDevise, { montant: luck.is(0.8) ? theorique : theorique - luck.between(-4, 8) / 2 }];
    }),
  );
  await CashSessionService.fermerSession({ comptages, caissier: 'Rochat' });
  realm.write(() => {
    session.dateFermeture = end;
  });
}
