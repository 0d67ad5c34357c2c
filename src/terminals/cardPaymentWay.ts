import type { ModePaiement } from '../data/records';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { readTpeModel } from './readTpeModel';
import type { TpeModel } from './TpeModel';

/** Where a payment in this mode is taken: at a terminal, in an app on this device, or, when null, at neither. */
export function cardPaymentWay(
  mode: Partial<Pick<ModePaiement, 'tpeEnabled' | 'tpeType'>> | null | undefined,
): TpeModel | 'taponmobile' | 'zazivedor' | null {
  const type = ModePaiementService.getTpeType(mode);
  if (type === 'worldline_tim') return readTpeModel();
  return type === 'taponmobile' || type === 'zazivedor' ? type : null;
}
