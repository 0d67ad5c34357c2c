/*
 * Reads from the back office the requests left waiting for this register and reports which ones
 * have been dealt with. Both queues share one fetching and one acknowledging function and differ
 * only in their paths. A refused answer throws in either direction, so the caller has to handle
 * the rejection.
 */
import { askBackOffice, LONGEST_ANSWER, refusal } from '../client/askBackOffice';
import { getAuthHeaders } from '../client/deviceToken';

/** What the back office asked for while the register may have been away. */
export type PendingRequest = { readonly request_id?: unknown };

async function fetchPending(queue: string): Promise<readonly PendingRequest[]> {
  const request = { headers: await getAuthHeaders(), within: LONGEST_ANSWER };
  const answer = await askBackOffice(`/api/quillora-device/${queue}`, request);
  if (!answer.ok) throw refusal(answer, queue);
  const { pending } = answer.body;
  // A body without a list counts as an empty queue. Null and plain values are dropped so that
  // callers can read `request_id` from whatever remains.
  return Array.isArray(pending) ? pending.filter((request) => request && typeof request === 'object') : [];
}

async function acknowledge(queue: string, ids: readonly unknown[]): Promise<object> {
  // Ids come unchecked from messages: [undefined, '', 'c1'] leaves ['c1'], and nothing is posted
  // if none is left.
  const requestIds = ids.filter((id) => typeof id === 'string' && id);
  if (requestIds.length === 0) return { acknowledged: 0 };
  const headers = await getAuthHeaders();
  const request = { method: 'POST', headers, body: { requestIds }, within: LONGEST_ANSWER };
  const answer = await askBackOffice(`/api/quillora-device/${queue}`, request);
  if (!answer.accepted) throw refusal(answer, queue);
  return answer.body;
}

export const fetchPendingResyncRequests = () => fetchPending('resync-pending');
export const fetchPendingConfigUpdateRequests = () => fetchPending('config-update-pending');
export const ackResyncRequests = (ids: readonly unknown[]) => acknowledge('resync-ack', ids);
export const ackConfigUpdateRequests = (ids: readonly unknown[]) => acknowledge('config-update-ack', ids);
