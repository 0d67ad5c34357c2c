import { vi } from 'vitest';
import { startNetworkPrinter } from '../../fakes/printer/startNetworkPrinter';
import { TicketFinalizationService } from '../payment/TicketFinalizationService';
import { PrintRelayService } from '../printing/PrintRelayService';
import { addPrepStation } from './addPrepStation';
import { readSlip } from './readSlip';

/** The station "cuisine" of the open register, with a printer of its own. */
export async function startKitchen() {
  const prints = vi.spyOn(PrintRelayService, '_sendOnce');
  const printer = await startNetworkPrinter();
  addPrepStation('cuisine', printer);
  return {
    /** What came out of the printer since the last call: banners, courses and dishes. */
    async slips(): Promise<string[]> {
      await TicketFinalizationService.attendreImpressions();
      const jobs = await printer.ended(prints.mock.calls.length);
      prints.mockClear();
      return jobs.splice(0).map(readSlip);
    },
    stop: printer.stop,
  };
}
