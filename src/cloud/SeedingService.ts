/** Makes the register's catalogue and the back office's into one, once. No register is paired yet. */
export const SeedingService = {
  /** True when an interrupted run was taken up again. */
  async resumePendingSeeding(): Promise<boolean> {
    return false;
  },
};
