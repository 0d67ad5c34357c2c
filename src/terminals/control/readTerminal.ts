import { answerOr } from '../../data/answerOr';
import { loadRealmConfig } from '../../data/loadRealmConfig';
import { inTime } from '../../platform/time/inTime';
import { driverOf } from '../driverOf';
import { readTerminalState } from '../readTerminalState';
import type { TerminalChipState } from '../TerminalChipState';
import { terminalUse } from '../terminalUse';

export type TerminalStatus = Readonly<Record<string, unknown>>;

export type TerminalReading = {
  readonly state: TerminalChipState;
  /** Something runs at it, or hangs. */
  readonly isInUse: boolean;
  /** As the driver gives it; null when it gave none. */
  readonly status: TerminalStatus | null;
  readonly terminalId: string;
  readonly ipAddress: string;
  readonly port: string;
};

/** The terminal only tells what it is doing: that takes it no time. */
const answered = <R>(question: () => Promise<R>) => inTime(10_000, 'Le terminal ne répond pas.', question);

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
  const connection = { ...readConnection(tpeModel), isInUse: terminalUse.isBusy };
  try {
    const state = await answered(() => readTerminalState(tpeModel));
    const status = await answered(() => driverOf(tpeModel).getStatus()).catch(() => null);
    return { ...connection, state, status: (status as TerminalStatus | null) || null };
  } catch {
    return { ...connection, state: 'inconnu', status: null };
  }
}
