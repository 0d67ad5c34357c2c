import { useWorldlinePayment } from '../../terminals/apps/useWorldlinePayment';
import { useZaziveDor } from '../../terminals/apps/useZaziveDor';
import { useNexiOpi } from '../../terminals/useNexiOpi';
import { useWorldlineTim } from '../../terminals/useWorldlineTim';
import { useYavinLocal } from '../../terminals/yavin/useYavinLocal';

export type Terminals = ReturnType<typeof useTerminals>;

/** Everything that takes cards, for as long as the payment dialog is open. */
export function useTerminals() {
  return {
    taponmobile: useWorldlinePayment(),
    zazivedor: useZaziveDor(),
    yavin_local: useYavinLocal(),
    nexi_opi: useNexiOpi(),
    worldline_tim: useWorldlineTim(),
  };
}
