import type { ModePaiement } from '../data/records';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { readTpeModel } from './readTpeModel';
import { isTpeModel, TERMINAL_MODELS, type TpeModel } from './TERMINAL_MODELS';

/** A terminal, or an app on this device. */
export type CardWay = TpeModel | 'taponmobile' | 'zazivedor';

export const isAtTerminal = (way: CardWay | null): way is TpeModel => isTpeModel(way);

/** Whether a card can pay more than what is due. */
export const takesTips = (way: CardWay): boolean => !isAtTerminal(way) || TERMINAL_MODELS[way].takesTips;

/** Where a payment in this mode is taken: at a terminal, in an app on this device, or, when null, at neither. */
export function cardPaymentWay(
  mode: Partial<Pick<ModePaiement, 'tpeEnabled' | 'tpeType'>> | null | undefined,
): CardWay | null {
  const type = ModePaiementService.getTpeType(mode);
  if (type === 'worldline_tim') return readTpeModel();
  return type === 'taponmobile' || type === 'zazivedor' ? type : null;
}
