import { i18n } from '../../i18n/i18n';
import { messageOf } from '../../platform/messageOf';
import type { cardPaymentWay } from '../../terminals/cardPaymentWay';
import { TpeError } from '../../terminals/TpeError';
import { terminalUse } from '../../terminals/terminalUse';
import type { CardPayment, CardTaken } from './CardPayment';
import type { CardProgress } from './CardProgress';
import { payAtTerminal } from './payAtTerminal';
import { payAtYavinTerminal } from './payAtYavinTerminal';
import { payInTapApp } from './payInTapApp';
import { payInYavinApp } from './payInYavinApp';
import type { Terminals } from './useTerminals';

/**
 * Takes the card wherever this way leads. Null when it wasn't charged: the operator has read why. "unknown" when nobody
 * knows yet.
 */
export async function takeCard(
  way: NonNullable<ReturnType<typeof cardPaymentWay>>,
  payment: CardPayment,
  screen: CardProgress,
  terminals: Terminals,
): Promise<CardTaken | 'unknown' | null> {
  if (way === 'taponmobile') return payInTapApp(payment, screen, terminals.taponmobile);
  if (way === 'zazivedor') return payInYavinApp(payment, screen, terminals.zazivedor);
  try {
    return await terminalUse.run((takenAway) =>
      way === 'yavin_local'
        ? payAtYavinTerminal(payment, screen, terminals.yavin_local)
        : payAtTerminal(payment, screen, way, terminals[way], takenAway),
    );
  } catch (error) {
    screen.refuse(i18n.t('modals.encaissement.errorTitles.communicationError'), messageOf(error));
    // One that was taken away may have charged the card, a busy one wasn't asked now.
    return payment.isRepeated || (error instanceof TpeError && error.answerLost) ? 'unknown' : null;
  }
}
