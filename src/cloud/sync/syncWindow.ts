import type { ProgrammationSyncResult } from './SorvakProgrammationSyncService';
import type { ReportProgress } from './SyncProgressReport';

export type RunSync = (report: ReportProgress) => Promise<ProgrammationSyncResult>;

/**
 * Runs a sync behind a window, which opens with its first report and tells how it ended. Resolves when the sync does,
 * and then can be closed while the sales go out; never fails.
 */
export type SyncWindow = (run: RunSync, introNote: string) => Promise<void>;

let mounted: SyncWindow | null = null;

export const syncWindow = {
  /** Returns the function that takes the window away. */
  register(window: SyncWindow): () => void {
    mounted = window;
    return () => {
      if (mounted === window) mounted = null;
    };
  },

  /** Without a window the sync's own failure reaches the caller. */
  async show(run: RunSync, introNote = ''): Promise<void> {
    if (mounted) await mounted(run, introNote);
    else await run(() => {});
  },
};
