import { twoDigits } from '../data/dates/twoDigits';
import { RealmService } from '../data/RealmService';
import { atLeast } from '../data/store/conditions';
import type { ObjectStore } from '../data/store/ObjectStore';
import { writeSetting } from '../data/writeSetting';
import { partsOfNumero } from './partsOfNumero';

const COUNTER = 'ticket_sequence_caisse_';
/** So many numbers in a row may be unknown here, and later ones given. */
const MOST_MISSING = 50;
/** So many tickets are looked at for a lost counter. */
const NEWEST = 1000;
const counterKey = (codeCaisse: number) => `${COUNTER}${twoDigits(codeCaisse)}` as const;
/** The digits that a text begins with, as a number. */
const leadingNumber = (text: string | null | undefined) => Number.parseInt(text ?? '', 10) || 0;

/** Every register numbers its own sales; tickets that aren't paid yet share the sequence of code 0. */
export const ticketNumbers = {
  /** The next number, such as 01-0042. It counts once the write transaction that it belongs to does. */
  generateTicketNumber(codeCaisse = 1, db: ObjectStore = RealmService.getRealm()): string {
    let last = ticketNumbers.getLastNumber(db, codeCaisse);
    const isGiven = (sequence: number) =>
      db
        .all('Ticket')
        .where({ numero: ticketNumbers.formatTicketNumber(codeCaisse, sequence) })
        .exists();
    // Other registers count their orders, too. And whoever takes a lost machine's place has its latest sales from them,
    // but maybe not all.
    if (isGiven(last + 1))
      for (let at = last + 1; at <= last + MOST_MISSING; at++) if (isGiven(at)) last = at;
    ticketNumbers.setSequenceCounter(db, codeCaisse, last + 1);
    return ticketNumbers.formatTicketNumber(codeCaisse, last + 1);
  },

  formatTicketNumber: (codeCaisse: number, sequence: number): string =>
    `${twoDigits(codeCaisse)}-${String(sequence).padStart(4, '0')}`,

  /** The last number given, also where the counter isn't there yet; 0 before the first. */
  getLastNumber: (db: ObjectStore, codeCaisse: number): number =>
    ticketNumbers.getSequenceCounter(db, codeCaisse) ||
    ticketNumbers.initializeSequenceCounter(db, codeCaisse),

  /** What the counter says; 0 when there is none. */
  getSequenceCounter(db: ObjectStore, codeCaisse: number): number {
    return leadingNumber(
      db
        .all('Configuration')
        .where({ cle: counterKey(codeCaisse) })
        .first()?.valeur,
    );
  },

  /** The last number that this register gave a sale under each code that it has had. */
  getLastNumbers(db: ObjectStore): ReadonlyMap<number, number> {
    const counters = Array.from(db.all('Configuration')).filter(({ cle }) => cle.startsWith(COUNTER));
    const last = counters.map(
      ({ cle, valeur }) => [leadingNumber(cle.slice(COUNTER.length)), leadingNumber(valeur)] as const,
    );
    return new Map(last.filter(([codeCaisse]) => codeCaisse > 0));
  },

  setSequenceCounter(db: ObjectStore, codeCaisse: number, value: number): void {
    writeSetting(db, counterKey(codeCaisse), String(value), {
      type: 'number',
      description: `Compteur de séquence des tickets pour la caisse ${codeCaisse}`,
      categorie: 'system',
    });
  },

  /** The highest number on the newest tickets of this register: going through years of them takes minutes. */
  initializeSequenceCounter(db: ObjectStore, codecaisse: number): number {
    const own = db.all('Ticket').where({ codecaisse });
    const isMore = own.limit(NEWEST + 1).count() > NEWEST;
    // Without a date in it the database would sort all of them.
    const newest = own.where({ dateCreation: atLeast(new Date(0)) }).sortBy('dateCreation', 'descending');
    let highest = 0;
    for (const { numero } of isMore ? newest.limit(NEWEST) : own)
      highest = Math.max(highest, ticketNumbers.extractSequenceNumber(numero) ?? 0);
    return highest;
  },

  extractSequenceNumber(numero: string | null | undefined): number | null {
    const number = Number.parseInt(partsOfNumero(numero)?.[1] ?? '', 10);
    return Number.isNaN(number) ? null : number;
  },
};
