import { localPrints } from '../mesh/relay/localPrints';
import { PrintRelayService } from './PrintRelayService';
import { forgetSlip } from './slips/forgetSlip';
import type { SlipContext } from './slips/SlipContext';

localPrints.print = PrintRelayService.handleIncomingPrintJob;
localPrints.giveUp = ({ kind, contexte }) => {
  if (kind === 'production' && contexte) void forgetSlip(contexte as SlipContext);
};
