import type { cardPaymentWay } from '../../terminals/cardPaymentWay';
import type { CardPayment, CardTaken } from './CardPayment';
import type { CardProgress } from './CardProgress';
import { payAtTerminal } from './payAtTerminal';
import { payAtYavinTerminal } from './payAtYavinTerminal';
import { payInTapApp } from './payInTapApp';
import { payInYavinApp } from './payInYavinApp';
import type { Terminals } from './useTerminals';

/** Takes the card wherever this way leads. Null when it wasn't charged: the operator has read why. */
export function takeCard(
  way: NonNullable<ReturnType<typeof cardPaymentWay>>,
  payment: CardPayment,
  screen: CardProgress,
  terminals: Terminals,
): Promise<CardTaken | null> {
  switch (way) {
    case 'taponmobile':
      return payInTapApp(payment, screen, terminals.taponmobile);
    case 'zazivedor':
      return payInYavinApp(payment, screen, terminals.zazivedor);
    case 'yavin_local':
      return payAtYavinTerminal(payment, screen, terminals.yavin_local);
    default:
      return payAtTerminal(payment, screen, way, terminals[way]);
  }
}
