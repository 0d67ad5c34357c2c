import { cartOperation } from './cartOperation';

/** Waits for the end of what happens to the cart, such as a payment. Nothing else does until the work is done. */
export function whenCartIsFree<R>(work: () => Promise<R>): Promise<R> {
  return new Promise((resolve, reject) => {
    cartOperation.whenFree(() =>
      // It is free now, so the work runs.
      cartOperation.run(work).then((result) => resolve(result as R), reject),
    );
  });
}
