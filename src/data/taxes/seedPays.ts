import type { ObjectStore } from '../store/ObjectStore';
import { seedProfils } from './seedProfils';
import { seedTaxes } from './seedTaxes';

/** The taxes and tax profiles of a country, where there are none. Runs inside the caller's write transaction. */
export function seedPays(realm: ObjectStore, pays: string): void {
  seedTaxes(realm, pays);
  seedProfils(realm, pays);
}
