import { generateUUID } from '../../data/generateUUID';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { TapOnMobileService } from './TapOnMobileService';
import type { WpiResponse } from './WpiResponse';

async function onAndroid(what: string, work: () => Promise<WpiResponse>): Promise<WpiResponse> {
  try {
    if (platform.os === 'android') return await work();
    throw new Error(`Worldline ${what} is only available on Android`);
  } catch (error) {
    const remark = messageOf(error);
    return { result: 'WPI_RESULT_FAILURE', errorCondition: 'WPI_ERR_COND_INTERNAL', remark };
  }
}

const operations = {
  /** Amounts are in the currency, not in cents. */
  startPayment: (amount: number, reference: string, tipAmount: number | null = null) =>
    onAndroid('payment', () =>
      TapOnMobileService.startPayment({ amount, reference, tipAmount, sessionId: generateUUID() }),
    ),
  /** Gives money back that isn't that of an earlier payment. */
  startRefund: (amount: number, reference: string) =>
    onAndroid('refund', () =>
      TapOnMobileService.refundPayment({ amount, reference, sessionId: generateUUID() }),
    ),
};

/** Card payments on this very device, in the Worldline payment app. */
export const useWorldlinePayment = () => operations;
