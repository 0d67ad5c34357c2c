import { TextError } from '../../i18n/TextError';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { wait } from '../../platform/time/wait';

/** By then a register that wants the same has been heard of. */
const AGREE_MS = 500;

/** Two registers that cancel one sale at once would give its money back twice: the sale is claimed like a table. */
export const refundClaim = {
  /** Fails when another register has the sale. */
  async take(ticketId: string): Promise<void> {
    if (!MultiCaisseSyncService.enabled) return;
    const before = MultiCaisseSyncService.isTableLocked(ticketId);
    if (!before.locked) {
      MultiCaisseSyncService.lockTable(ticketId);
      await wait(AGREE_MS);
      if (MultiCaisseSyncService.holdsTable(ticketId)) return;
    }
    const { deviceName } = MultiCaisseSyncService.isTableLocked(ticketId);
    throw new TextError('services.tpeRefund.otherRegister', { device: deviceName ?? '?' });
  },

  /** Once the refund stands on the ticket, or surely didn't happen. */
  giveBack(ticketId: string): void {
    if (MultiCaisseSyncService.holdsTable(ticketId)) MultiCaisseSyncService.unlockTable(ticketId);
  },
};
