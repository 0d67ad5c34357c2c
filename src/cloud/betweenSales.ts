import { isAtRest, whenAtRest } from '../cart/whenAtRest';
import { inCatalogueQueue } from './catalogueQueue';
import { syncRest } from './syncRest';

/**
 * Before a window that nobody here has asked for: all that is waited for is waited for first, so that it opens while
 * nobody sells.
 */
export async function betweenSales<R>(prepare: () => R | Promise<R>): Promise<R> {
  for (;;) {
    const rest = syncRest.get();
    await rest;
    await whenAtRest();
    const prepared = await prepare();
    await inCatalogueQueue(() => {});
    const hasFailed = syncRest.get() !== null && syncRest.get() !== rest;
    if (isAtRest() && !hasFailed) return prepared;
  }
}
