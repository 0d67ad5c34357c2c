import { failedResult } from './failedResult';
import type { TpeDriver } from './TpeDriver';
import { TpeError } from './TpeError';
import type { TpeTransactionResult } from './TpeTransactionResult';

const underWay = new WeakSet<TpeDriver>();

/**
 * A payment from its first step on, which makes the terminal ready. Whatever fails is a result too. A second one
 * meanwhile is refused: it would charge the guest again as soon as the first has ended.
 */
export async function attemptPayment(
  driver: TpeDriver,
  pay: (cancelled: AbortSignal) => Promise<TpeTransactionResult>,
): Promise<TpeTransactionResult> {
  if (underWay.has(driver)) {
    return failedResult(
      new TpeError('Une opération TPE est déjà en cours. Réessayez dans quelques instants.'),
    );
  }
  underWay.add(driver);
  try {
    return await pay(driver.nextCancel);
  } catch (error) {
    console.error('TPE: paiement échoué:', error);
    return failedResult(error);
  } finally {
    underWay.delete(driver);
  }
}
