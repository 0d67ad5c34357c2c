import { NexiOpiService } from './NexiOpiService';
import type { TerminalState } from './TerminalState';
import { WorldlineTimService } from './WorldlineTimService';

/** Asks the driver of the kind of terminal that the setting `tpe_model` names. */
export async function readTerminalState(tpeModel: string): Promise<TerminalState> {
  const driver = tpeModel === 'nexi_opi' ? NexiOpiService : WorldlineTimService;
  if (await driver.isReady()) return 'pret';
  return driver.isConnected ? 'connecte' : 'deconnecte';
}
