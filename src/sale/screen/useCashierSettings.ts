import { CashierPreloadService } from '../../data/preload/CashierPreloadService';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';

const settings = remembered(['Configuration'], (realm) => CashierPreloadService.loadSettings(realm));

/** How the sale screen is laid out and what it offers; it follows every change. */
export function useCashierSettings() {
  return useRemembered(settings);
}
