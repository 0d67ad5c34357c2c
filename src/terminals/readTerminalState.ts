import { terminalModelOf } from './TERMINAL_MODELS';
import type { TerminalChipState } from './TerminalChipState';

/** Asks the driver of the kind of terminal that the setting `tpe_model` names. */
export async function readTerminalState(tpeModel: string): Promise<TerminalChipState> {
  const { driver } = terminalModelOf(tpeModel);
  if (await driver.isReady()) return 'pret';
  return driver.isConnected ? 'connecte' : 'deconnecte';
}
