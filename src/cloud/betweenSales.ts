import { isCartAtRest, whenCartIsEmpty } from '../cart/whenCartIsEmpty';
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
    await whenCartIsEmpty();
    const prepared = await prepare();
    await inCatalogueQueue(() => {});
    const hasFailed = syncRest.get() !== null && syncRest.get() !== rest;
    if (isCartAtRest() && !hasFailed) return prepared;
  }
}
