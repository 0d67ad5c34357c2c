/** How far a sync is; each phase has a title among the texts. */
export type SyncPhase = 'auth' | 'export' | 'push' | 'pull' | 'import' | 'finalize' | 'sorvak_sales';

/** `progress` goes from 0 to 1. */
export type ReportProgress = (phase: SyncPhase, progress: number) => void;
