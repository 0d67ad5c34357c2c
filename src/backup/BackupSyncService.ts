/** The copy of the sales that the cloud backup keeps. There is none yet: nothing is sent. */
export const BackupSyncService = {
  /** Sends the sales that haven't been sent, a moment after the last call. */
  scheduleAutoSync(): void {},
};
