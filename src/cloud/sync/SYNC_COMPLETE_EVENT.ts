/** A sync of the catalogue is over, however it ended. */
export const SYNC_COMPLETE_EVENT = 'sorvakProgrammationSyncComplete';
