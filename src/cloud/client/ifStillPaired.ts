import { inCatalogueQueue } from '../catalogueQueue';
import { getJwt } from './deviceToken';

/**
 * Does what an answer of the back office asks for, in its turn of the catalogue's queue; null when the register has
 * another pairing by then than the one whose token had asked. That house has no say here any more.
 */
export function ifStillPaired<R>(token: string | null, work: () => R | Promise<R>): Promise<R | null> {
  return inCatalogueQueue(async () => ((await getJwt()) === token ? work() : null));
}
