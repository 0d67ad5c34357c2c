import { ticketEvents } from '../tickets/ticketEvents';
import { cloudEvents } from './client/cloudEvents';

export type SalesPushed = { readonly sent: number; readonly total: number; readonly failed: number };

/** Hands sales to the back office. It can't yet: nothing is sent. */
export const SorvakSaleSyncService = {
  /** Sends this ticket a moment after the last call for it. */
  schedulePushTicket(_ticketId: string): void {},

  /** Sends all that the back office doesn't have; never fails. */
  async pushUnsentTicketsAfterManualSync(
    _options: { readonly onProgress?: (done: number, total: number) => void } = {},
  ): Promise<SalesPushed> {
    return { sent: 0, total: 0, failed: 0 };
  },

  /** The register has another code: the next sale goes out under it. */
  resetLocalCodeCaisseCache(): void {},
};

cloudEvents.on('codeCaisseChanged', () => SorvakSaleSyncService.resetLocalCodeCaisseCache());
ticketEvents.on('changed', ({ id }) => SorvakSaleSyncService.schedulePushTicket(id));
