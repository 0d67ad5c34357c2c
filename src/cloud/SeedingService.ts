import { cloudEvents } from './client/cloudEvents';

/** Makes the register's catalogue and the back office's into one, once. It can't yet. */
export const SeedingService = {
  /** Decides which of the two catalogues counts; never fails. */
  async runSeedingDecision(): Promise<void> {},

  /** True when an interrupted run was taken up again. */
  async resumePendingSeeding(): Promise<boolean> {
    return false;
  },
};

cloudEvents.on('becameFull', () => void SeedingService.runSeedingDecision());
