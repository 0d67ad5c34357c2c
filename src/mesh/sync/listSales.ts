import { RealmService } from '../../data/RealmService';
import { oneOf } from '../../data/store/conditions';
import { nextTurn } from '../../platform/time/nextTurn';
import { ticketNumbers } from '../../tickets/ticketNumbers';
import { numeroVersSequence } from './ticketNumeros';

const AT_ONCE = 200;

/**
 * The ids of one register's sales above a number, lowest first. They are looked up by their numbers, piece by piece,
 * between which taps have their turn: the register may hold years of them, or none for thousands of numbers.
 */
export async function* listSales(codeCaisse: number, above: number, last = Number.POSITIVE_INFINITY) {
  for (let from = above + 1; from <= last; from += AT_ONCE) {
    if (from > above + 1) await nextTurn();
    const count = Math.min(AT_ONCE, last - from + 1);
    const numeros = Array.from({ length: count }, (_, at) =>
      ticketNumbers.formatTicketNumber(codeCaisse, from + at),
    );
    const found = RealmService.getReadable()
      .all('Ticket')
      .where({ numero: oneOf(numeros), codecaisse: codeCaisse })
      .toArray()
      .map(({ id, numero }) => ({ id, sequence: numeroVersSequence(numero) ?? 0 }));
    if (found.length === 0 && last === Number.POSITIVE_INFINITY) return;
    found.sort((a, b) => a.sequence - b.sequence);
    for (const { id } of found) yield id;
  }
}
