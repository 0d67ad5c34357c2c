import { useWindow } from '../../ui/useWindow';

/** Whether the settings show what concerns a tablet's sale screen, and have room for explanations. */
export const useTabletPage = (): boolean => useWindow().width >= 768;
