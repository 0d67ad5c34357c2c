import type { ChangeType } from '../../data/ChangeType';

/** What registers say to each other, and what a hub says besides. */
export type FrameType =
  | 'AUTH'
  | 'AUTH_OK'
  | 'PING'
  | 'PONG'
  | 'EVENT'
  | 'HELLO_SINCE'
  | 'TICKETS'
  | 'OPEN_TICKETS'
  | 'PRINTERS'
  | 'PEERS'
  | 'TABLE_LOCK'
  | 'TABLE_UNLOCK'
  | 'TABLE_LOCK_DENIED'
  | 'TABLE_LOCKS_STATE'
  | 'PRINT_JOB'
  | 'PRINT_RESULT'
  | 'DEVICE_CONNECTED'
  | 'ERROR';

/** One message between registers. Its type is all that is sure of one that came from outside, and may be unknown here. */
export type MeshFrame = { readonly type: string; readonly [member: string]: unknown };

/** One that this register sends. */
export type SentFrame = MeshFrame & { readonly type: FrameType; readonly eventType?: ChangeType };

export const isMeshFrame = (value: unknown): value is MeshFrame =>
  typeof value === 'object' && value !== null && typeof (value as { type?: unknown }).type === 'string';

/** What a frame names by text or number, as text; null when it names nothing. */
export const nameIn = (value: unknown): string | null =>
  (typeof value === 'string' && value !== '') || typeof value === 'number' ? String(value) : null;
