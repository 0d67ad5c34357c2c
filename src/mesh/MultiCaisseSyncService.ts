/** The link between the registers of one business. There is none yet: nothing is sent and nothing is kept. */
export const MultiCaisseSyncService = {
  /** Takes up the link where the last run left it; never fails. */
  async init(): Promise<void> {},

  /** Hands a change to the other registers; true when it has left. */
  sendEvent(_type: string, _data: unknown): boolean {
    return false;
  },
};
