import { answerOr } from '../../data/answerOr';
import { generateUUID } from '../../data/generateUUID';
import { createQueue } from '../../platform/createQueue';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import { carriedName } from '../carriedName';
import { isTryOf } from '../isTryOf';

/** The key of a payment; `isNew` unless an earlier try had it, and may have charged the card. */
export type PaymentKey = {
  readonly idempotentUuid: string;
  readonly isNew: boolean;
  /** In cents: what the terminal was asked for with this key. The sale may cost more or less by now. */
  readonly amount: number;
};

type OpenPayment = { readonly payment: string; readonly idempotentUuid: string };
type Payment = readonly [sale: string, transactionType: string, amount: number];

const STORE = 'yavin_open_payments';
/** Sales that were given up leave theirs behind. */
const MOST = 50;

/** Two taps must find the same key. */
const inTurn = createQueue();

type Change<R> = (open: readonly OpenPayment[]) => [R, readonly OpenPayment[]];

/** Fails when the change can't be kept. */
function changeSurely<R>(otherwise: R, work: Change<R>): Promise<R> {
  return inTurn(async () => {
    const [answer, changed] = await answerOr(
      [otherwise, null],
      'Yavin: paiements en cours illisibles:',
      async () => {
        const stored = await storedJson<OpenPayment[]>(STORE, []);
        const [found, open] = work(stored);
        return [found, open === stored ? null : open] as const;
      },
    );
    if (changed) await platform.keyValue.set(STORE, JSON.stringify(changed.slice(-MOST)));
    return answer;
  });
}

const change = <R>(otherwise: R, work: Change<R>): Promise<R> =>
  answerOr(otherwise, 'Yavin: paiement en cours non noté:', () => changeSurely(otherwise, work));

/**
 * The keys of payments of which the register has read no answer yet; they outlive a power cut. The terminal answers
 * a key that it knows with the payment that it holds, so the next try doesn't charge the card again.
 */
export const yavinPayments = {
  /** `sale` is the same text for each try of the same sale. The terminal isn't asked when this fails. */
  keyOf([sale, transactionType, amount]: Payment): Promise<PaymentKey> {
    const idempotentUuid = generateUUID();
    const key = { idempotentUuid, isNew: true, amount };
    return changeSurely(key, (open) => {
      for (const { payment, idempotentUuid: known } of open) {
        const [itsSale, itsType, asked] = JSON.parse(payment) as Payment;
        if (isTryOf(sale, itsSale) && itsType === transactionType)
          return [{ idempotentUuid: known, isNew: false, amount: asked }, open];
      }
      return [key, [...open, { payment: JSON.stringify([sale, transactionType, amount]), idempotentUuid }]];
    });
  },

  /** The open payment of this sale, or of a part of it; null when there is none. */
  find(
    sale: string,
  ): Promise<(PaymentKey & { readonly isRefund: boolean; readonly isOfPart: boolean }) | null> {
    return change(null, (open) => {
      for (const { payment, idempotentUuid } of open) {
        const [itsSale, type, amount] = JSON.parse(payment) as Payment;
        if (isTryOf(sale, itsSale))
          return [
            {
              ...{ idempotentUuid, isNew: false, amount, isRefund: type === 'REFUND' },
              isOfPart: itsSale.includes('/') && itsSale !== sale,
            },
            open,
          ];
      }
      return [null, open];
    });
  },

  /** See `carriedName`. */
  carry(names: readonly string[], orderId: string): Promise<void> {
    return change(undefined, (open) => {
      const carried = open.map(({ payment, idempotentUuid }) => {
        const [sale, type, amount] = JSON.parse(payment) as Payment;
        return { payment: JSON.stringify([carriedName(sale, names, orderId), type, amount]), idempotentUuid };
      });
      return [undefined, carried.some(({ payment }, at) => payment !== open[at]!.payment) ? carried : open];
    });
  },

  close(idempotentUuid: string): Promise<void> {
    return change(undefined, (open) => {
      const others = open.filter((other) => other.idempotentUuid !== idempotentUuid);
      return [undefined, others.length < open.length ? others : open];
    });
  },
};
