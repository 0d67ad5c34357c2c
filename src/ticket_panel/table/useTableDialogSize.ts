import { useWindow } from '../../ui/useWindow';

export function useTableDialogSize() {
  return { width: 560, share: useWindow().isWide ? 0.58 : 0.92 };
}
