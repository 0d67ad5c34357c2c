import { answerOr } from '../../data/answerOr';
import { readSetting } from '../../data/settings/readSetting';
import { inTime } from '../../platform/time/inTime';
import { readTerminalState } from '../readTerminalState';
import { terminalModelOf } from '../TERMINAL_MODELS';
import type { TerminalChipState } from '../TerminalChipState';
import { terminalUse } from '../terminalUse';

export type TerminalStatus = Readonly<Record<string, unknown>>;

export type TerminalReading = {
  /** Null where nobody knows it. */
  readonly state: TerminalChipState | null;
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
  return answerOr(nowhere, 'TPE: configuration illisible:', () => {
    const { terminalId, ipAddress, port } = terminalModelOf(tpeModel).connection;
    return {
      terminalId: terminalId ? readSetting(terminalId) : '',
      ipAddress: readSetting(ipAddress),
      port: readSetting(port),
    };
  });
}

/** How the terminal stands, and where it is looked for; never throws. */
export async function readTerminal(tpeModel: string): Promise<TerminalReading> {
  const connection = { ...readConnection(tpeModel), isInUse: terminalUse.isBusy };
  try {
    const state = await answered(() => readTerminalState(tpeModel));
    const status = await answered(() => terminalModelOf(tpeModel).driver.getStatus()).catch(() => null);
    return { ...connection, state, status: (status as TerminalStatus | null) || null };
  } catch {
    return { ...connection, state: 'inconnu', status: null };
  }
}
