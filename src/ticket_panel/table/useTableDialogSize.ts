import { useWindow } from '../../ui/useWindow';

/** Narrow beside a wide sale, so that the ticket stays in sight; elsewhere as wide as any dialog. */
export function useTableDialogSize(): { width: number; share?: number } {
  return useWindow().isWide ? { width: 560, share: 0.58 } : { width: 560 };
}
