import { cloudEvents } from '../cloud/client/cloudEvents';
import { onTellOthers } from '../data/tellOthers';
import { Emitter } from '../platform/Emitter';
import type { PrintRequest } from './PrintRequest';

export type TableHolder = {
  readonly deviceId: string;
  readonly deviceName: string | null;
  /** Milliseconds since 1970. */
  readonly acquiredAt: number;
};

type Winner = Pick<TableHolder, 'deviceId' | 'deviceName'> & { readonly tableNumber: string };

export type MeshEvents = {
  connectionChange: { readonly authenticated: boolean };
  /** Another register has taken or left a table, or all of them may have changed. */
  tableLockChange: { readonly locked: boolean | null; readonly tableNumber?: string };
  /** Another register has won a table that this one held. */
  tableLockDenied: Winner;
};

const events = new Emitter<MeshEvents>();

/** The link between the registers of one business. There is none yet: nothing is sent and nothing is kept. */
export const MultiCaisseSyncService = {
  /** Takes up the link where the last run left it; never fails. */
  async init(): Promise<void> {},

  /** The back office says whether the registers work together: reads again what it says. */
  async reevaluerConfigurationBo(): Promise<void> {},

  /** Whether this register works together with others. */
  enabled: false,

  /** Hears of an event; returns the function that ends it. */
  on: events.on.bind(events) as typeof events.on,
  /** For the parts of the link itself. */
  _emit: events.emit.bind(events) as typeof events.emit,

  /** Hands a change to the other registers; true when it has left. */
  sendEvent(_type: string, _data: unknown): boolean {
    return false;
  },

  /** Answers at once whether the job has left for the printer's register. */
  sendPrintRequest(_request: PrintRequest): { correlationId: number | null; sent: boolean } {
    return { correlationId: null, sent: false };
  },

  /** The tables that other registers hold, and who. */
  lockedTables: new Map<string, TableHolder>(),

  /** Whether another register holds the table. */
  isTableLocked(table: string | number): { locked: boolean; deviceName?: string | null } {
    const holder = MultiCaisseSyncService.lockedTables.get(String(table));
    return holder ? { locked: true, deviceName: holder.deviceName } : { locked: false };
  },

  /** Claims the table for this register, as of the time when its order was begun; true when the others heard of it. */
  lockTable(_table: string, _acquiredAt?: number): boolean {
    return false;
  },

  unlockTable(_table: string): boolean {
    return false;
  },
};

cloudEvents.on('tierChanged', () => {
  MultiCaisseSyncService.reevaluerConfigurationBo().catch((error) =>
    console.warn('[MultiCaisse] configuration du back-office:', error),
  );
});
onTellOthers(({ type, data }) => MultiCaisseSyncService.sendEvent(type, data));
