import { answerOr } from '../../data/answerOr';
import { loadRealmConfig } from '../../data/loadRealmConfig';
import { driverOf } from '../driverOf';
import { inTime } from '../inTime';
import { readTerminalState } from '../readTerminalState';
import type { TerminalChipState } from '../TerminalChipState';

export type TerminalStatus = Readonly<Record<string, unknown>>;

export type TerminalReading = {
  readonly state: TerminalChipState;
  /** As the driver gives it; null when it gave none. */
  readonly status: TerminalStatus | null;
  readonly terminalId: string;
  readonly ipAddress: string;
  readonly port: string;
};

/** A terminal is asked what it is doing, not for anything that takes it time. */
const PATIENCE = 10_000;

function readConnection(tpeModel: string) {
  const nowhere = { terminalId: '', ipAddress: '', port: '' };
  return answerOr(nowhere, 'TPE: configuration illisible:', () =>
    tpeModel === 'nexi_opi'
      ? {
          terminalId: '',
          ipAddress: loadRealmConfig('nexi_ip_address') || '',
          port: loadRealmConfig('nexi_port') || '4100',
        }
      : {
          terminalId: loadRealmConfig('tim_terminal_id') || '',
          ipAddress: loadRealmConfig('tim_ip_address') || '',
          port: loadRealmConfig('tim_port') || '7784',
        },
  );
}

/** How the terminal stands, and where it is looked for; never throws. */
export async function readTerminal(tpeModel: string): Promise<TerminalReading> {
  const connection = readConnection(tpeModel);
  try {
    const state = await inTime(PATIENCE, readTerminalState(tpeModel));
    const status = await inTime(PATIENCE, driverOf(tpeModel).getStatus()).catch(() => null);
    return { ...connection, state, status: (status as TerminalStatus | null) || null };
  } catch {
    return { ...connection, state: 'inconnu', status: null };
  }
}
