import type { IncomingJob, StoredJob } from './MultiCaissePrintRelay';

/** What this register's own printing does for the relay. It needs the relay itself, and so fills this when it is loaded. */
export const localPrints = {
  /** Prints a job of another register here; never fails. `begin` ends before the printer gets anything. */
  print: async (
    _job: IncomingJob,
    _begin: () => Promise<void>,
  ): Promise<{ readonly success: boolean; readonly error?: string }> => ({
    success: false,
    error: 'Erreur impression locale',
  }),
  /** The jobs as they are wanted now. */
  renew: (jobs: readonly StoredJob[]): readonly StoredJob[] => jobs,
  /** When the job was last asked for, in milliseconds since 1970. */
  wantedSince: ({ creeLe }: StoredJob, _jobs: readonly StoredJob[]): number => creeLe,
  /** Another register has printed the job. */
  printed: (_job: StoredJob): void => {},
  /** Another register didn't print the job, and never will. */
  giveUp: (_job: StoredJob, _why: 'failed' | 'expired'): void => {},
};
