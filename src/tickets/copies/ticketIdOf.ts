import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { estVente } from '../estVente';

/** An id that every register makes of the same texts. */
export function followingId(...texts: readonly string[]): string {
  const hex = bytesToHex(sha256(utf8ToBytes(texts.join(' '))));
  const parts = [
    hex.slice(0, 8),
    hex.slice(8, 12),
    `5${hex.slice(13, 16)}`,
    `a${hex.slice(17, 20)}`,
    hex.slice(20, 32),
  ];
  return parts.join('-');
}

/**
 * The sales of an order that was sold whole, and what is left of it: a sale keeps the id of its order, and if something is
 * left on that, ordered elsewhere meanwhile, it goes by the next one.
 */
export function ticketIdsOf(realm: ObjectStore, orderId: string): string[] {
  const ids = [orderId];
  for (let ticket = realm.find('Ticket', orderId); ticket && estVente(ticket); ) {
    const next = followingId(ticket.id);
    ids.push(next);
    ticket = realm.find('Ticket', next);
  }
  return ids;
}

/** What is left of an order goes by the last of its ids. */
export const ticketIdOf = (realm: ObjectStore, orderId: string): string =>
  ticketIdsOf(realm, orderId).at(-1)!;
