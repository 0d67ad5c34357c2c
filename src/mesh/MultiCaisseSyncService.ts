import type { PrintRequest } from './PrintRequest';

/** The link between the registers of one business. There is none yet: nothing is sent and nothing is kept. */
export const MultiCaisseSyncService = {
  /** Takes up the link where the last run left it; never fails. */
  async init(): Promise<void> {},

  /** Whether this register works together with others. */
  enabled: false,

  /** Hands a change to the other registers; true when it has left. */
  sendEvent(_type: string, _data: unknown): boolean {
    return false;
  },

  /** Answers at once whether the job has left for the printer's register. */
  sendPrintRequest(_request: PrintRequest): { correlationId: number | null; sent: boolean } {
    return { correlationId: null, sent: false };
  },
};
