import { localPrints } from '../mesh/relay/localPrints';
import { PrintRelayService } from './PrintRelayService';
import { forgetSlip } from './slips/forgetSlip';
import type { SlipContext } from './slips/SlipContext';
import { slipQueue } from './slips/slipQueue';

localPrints.print = PrintRelayService.handleIncomingPrintJob;
localPrints.giveUp = ({ kind, contexte, message }, why) => {
  if (kind !== 'production' || !contexte) return;
  const slip = contexte as SlipContext & { readonly imprimante?: string | null };
  void forgetSlip(slip);
  // The relay tells itself of those that have waited too long.
  if (why === 'failed')
    slipQueue.failedElsewhere({
      imprimanteId: String(message.imprimanteId),
      imprimante: slip.imprimante ?? '?',
      contexte: slip,
    });
};
