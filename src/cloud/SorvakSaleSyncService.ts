import { ticketEvents } from '../tickets/ticketEvents';
import { cloudEvents } from './client/cloudEvents';

/** Hands sales to the back office. It can't yet: nothing is sent. */
export const SorvakSaleSyncService = {
  /** Sends this ticket a moment after the last call for it. */
  schedulePushTicket(_ticketId: string): void {},

  /** The register has another code: the next sale goes out under it. */
  resetLocalCodeCaisseCache(): void {},
};

cloudEvents.on('codeCaisseChanged', () => SorvakSaleSyncService.resetLocalCodeCaisseCache());
ticketEvents.on('changed', ({ id }) => SorvakSaleSyncService.schedulePushTicket(id));
