import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { nameOfSale } from './isSameSale';

/** The sale that copies know by this name; null if it was cancelled, or isn't here yet. */
export function saleNamed(realm: ObjectStore, name: string): Ticket | null {
  const named = realm.all('Ticket').where({ numero: name.split(' ')[0]!, termine: 1 });
  return named.toArray().find((each) => !each.annule && nameOfSale(each) === name) ?? null;
}
