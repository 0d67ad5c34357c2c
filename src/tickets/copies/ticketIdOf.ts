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

/** A sale keeps the id of its order. If something is left on it, ordered elsewhere meanwhile, that goes by the next one. */
export function ticketIdOf(realm: ObjectStore, orderId: string): string {
  let id = orderId;
  for (let ticket = realm.find('Ticket', id); ticket && estVente(ticket); ticket = realm.find('Ticket', id))
    id = followingId(id);
  return id;
}
