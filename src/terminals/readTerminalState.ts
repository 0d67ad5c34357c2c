import { terminalModelOf } from './TERMINAL_MODELS';
import type { TerminalChipState } from './TerminalChipState';

/** Asks the driver of the kind of terminal that the setting `tpe_model` names; null where none knows. */
export async function readTerminalState(tpeModel: string): Promise<TerminalChipState | null> {
  const { driver, tellsState } = terminalModelOf(tpeModel);
  if (!tellsState) return null;
  if (await driver.isReady()) return 'pret';
  return driver.isConnected ? 'connecte' : 'deconnecte';
}
