import type { HttpRequest } from '../../platform/HttpClient';
import { askBackOffice, refusal } from '../client/askBackOffice';
import { getAuthHeaders } from '../client/deviceToken';
import { toEpoch } from './BoWipeEpochs';

/** How many wipes of the sales there were, and how many of everything. */
export type Wipes = { readonly sales: number; readonly full: number };

const LONGEST = 10_000;

/** What the back office has ordered, and what it believes that this register has carried out. */
export async function fetchWipePending(within = LONGEST): Promise<{ ordered: Wipes; applied: Wipes }> {
  const headers = await getAuthHeaders();
  const answer = await askBackOffice('/api/quillora-device/wipe-pending', { headers, within });
  const { body } = answer;
  // Taken for 0, a missing number would let the next answer erase the register.
  if (!answer.ok || !('sales_wipe_epoch' in body && 'full_reset_epoch' in body))
    throw refusal(answer, 'wipe-pending');
  return {
    ordered: { sales: toEpoch(body.sales_wipe_epoch), full: toEpoch(body.full_reset_epoch) },
    applied: { sales: toEpoch(body.sales_wipe_epoch_applied), full: toEpoch(body.full_reset_epoch_applied) },
  };
}

export async function ackWipe({ sales, full }: Wipes, headers: HttpRequest['headers']): Promise<void> {
  const body = { sales_wipe_epoch: sales, full_reset_epoch: full };
  const request = { method: 'POST', headers, body, within: LONGEST };
  const answer = await askBackOffice('/api/quillora-device/wipe-ack', request);
  if (!answer.accepted) throw refusal(answer, 'wipe-ack');
}
