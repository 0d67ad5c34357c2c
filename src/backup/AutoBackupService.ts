/** Backs the register up by itself. It can't yet. */
export const AutoBackupService = {
  /** Starts the schedule when automatic backups are switched on. */
  async init(): Promise<void> {},
};
