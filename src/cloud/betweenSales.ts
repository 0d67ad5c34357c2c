import { isCartAtRest, whenCartIsEmpty } from '../cart/whenCartIsEmpty';
import { inCatalogueQueue } from './catalogueQueue';

/**
 * Before a window that nobody here has asked for: all that is waited for is waited for first, so that it opens while
 * nobody sells.
 */
export async function betweenSales<R>(prepare: () => R | Promise<R>): Promise<R> {
  for (;;) {
    await whenCartIsEmpty();
    const prepared = await prepare();
    await inCatalogueQueue(() => {});
    if (isCartAtRest()) return prepared;
  }
}
