import type { Imprimante } from '../../data/records';
import { isNetworkTarget } from '../../platform/isNetworkTarget';
import { platform } from '../../platform/platform';
import type { TcpSocket } from '../../platform/Tcp';
import { inTime } from '../../platform/time/inTime';
import { untilAborted } from '../../platform/time/untilAborted';
import { wait } from '../../platform/time/wait';
import { bytesOf } from '../bytesOf';
import { NotReachedError } from './NotReachedError';
import { takeTurn } from './takeTurn';

type NetworkPrinter = Pick<Imprimante, 'adresse' | 'port'>;

/** Printers listen for plain bytes here; what else a port speaks is worth a try by HTTP. */
const RAW_PORTS = [9100, 9101, 9102];
const HTTP_PATHS = ['/print', '/', '/cgi-bin/eposprint.cgi', '/cgi-bin/eposprint.cgi?printer=epson'];

const CONNECT_MS = 10_000;
const PROBE_MS = 5_000;
const HTTP_MS = 10_000;
const SEND_MS = 30_000;
/** Time for a refusal to arrive once everything has left. */
const AFTER_WRITE_MS = 100;
/** A printer that another register is using refuses connections: this often it is asked again. */
const TRIES = 20;
const BETWEEN_TRIES_MS = 200;
/** Some printers never end their side of a connection: after this the next one is tried. */
const CLOSING_MS = 3000;

/** How many connections of ours their printer hasn't closed yet, by its address. */
const unclosed = new Map<string, number>();

/** The printers that didn't end theirs in time: the next one is tried at once, or a rush would outlast its prints. */
const leavingOpen = new Set<string>();

type Target = { readonly host: string; readonly port: number };
const nameOf = ({ host, port }: Target) => `${host}:${port}`;

function targetOf({ adresse, port }: NetworkPrinter): Target {
  const isOwnMachine = adresse === 'localhost' || adresse === '127.0.0.1';
  return { host: isOwnMachine ? platform.loopbackAddress : (adresse ?? ''), port: port ?? 0 };
}

function dial(target: Target) {
  const socket = platform.tcp.connect(target);
  let isOpen = () => {};
  const opened = new Promise<void>((resolve) => {
    isOpen = resolve;
  });
  // A printer waits for our side to end: one that hangs up first is busy, or speaks something else.
  let reason = new Error("L'imprimante a raccroché");
  const closed = new Promise<Error>((resolve) => {
    socket.listen({
      connect: () => isOpen(),
      error: (error) => {
        reason = error;
      },
      close: () => resolve(reason),
    });
  });
  return { socket, opened, closed };
}

async function reach(target: Target, signal: AbortSignal): Promise<ReturnType<typeof dial>> {
  for (let left = TRIES; ; left--) {
    const connection = dial(target);
    try {
      const failure = await inTime(CONNECT_MS, 'Timeout de connexion TCP', (late) =>
        untilAborted(AbortSignal.any([signal, late]), Promise.race([connection.opened, connection.closed])),
      );
      if (!failure) return connection;
      const isPatient = left > 0 || unclosed.has(nameOf(target));
      if (!isPatient || !failure.message.includes('ECONNREFUSED')) throw failure;
    } catch (error) {
      connection.socket.destroy();
      throw error;
    }
    await untilAborted(signal, wait(BETWEEN_TRIES_MS));
  }
}

function count(target: Target, change: 1 | -1): void {
  const name = nameOf(target);
  const open = (unclosed.get(name) ?? 0) + change;
  if (open > 0) unclosed.set(name, open);
  else unclosed.delete(name);
}

/** Does the work on a connection to the printer, and drops that when the work fails or the signal ends it. */
async function connected(
  printer: NetworkPrinter,
  signal: AbortSignal,
  whenConnected: (socket: TcpSocket) => Promise<void>,
): Promise<void> {
  const target = targetOf(printer);
  const endTurn = await takeTurn(nameOf(target), signal);
  const { socket, closed } = await reach(target, signal).catch((error: Error) => {
    endTurn(false);
    throw new NotReachedError(error.message);
  });
  count(target, 1);
  void closed.then(() => {
    count(target, -1);
    endTurn(true);
  });
  const hungUp = closed.then((reason) => Promise.reject(reason));
  try {
    await untilAborted(signal, Promise.race([whenConnected(socket), hungUp]));
    // The printer may still be reading: dropping the connection now would cut the receipt.
    socket.end();
    const name = nameOf(target);
    if (leavingOpen.has(name)) endTurn(true);
    void Promise.race([closed, wait(CLOSING_MS)]).then((end) => {
      if (end) leavingOpen.delete(name);
      else leavingOpen.add(name);
      endTurn(true);
    });
  } catch (error) {
    socket.destroy();
    throw error;
  }
}

export function sendToPrinterTCP(
  printer: NetworkPrinter,
  content: string,
  end = AbortSignal.timeout(SEND_MS),
  onReached = async () => {},
): Promise<void> {
  return connected(printer, end, async (socket) => {
    await onReached();
    await socket.write(bytesOf(content));
    await wait(AFTER_WRITE_MS);
  });
}

export async function sendToPrinterHTTP(
  { adresse, port }: NetworkPrinter,
  content: string,
  end = AbortSignal.timeout(SEND_MS),
): Promise<void> {
  const target = port || 80;
  const paths = isNetworkTarget(adresse, target) ? HTTP_PATHS : [];
  for (const path of paths) {
    try {
      const answer = await inTime(HTTP_MS, 'Pas de réponse HTTP', (late) =>
        platform.http.request({
          url: `http://${adresse}:${target}${path}`,
          method: 'POST',
          headers: { 'Content-Type': 'text/plain', 'User-Agent': 'Quillora/1.0' },
          body: bytesOf(content),
          signal: AbortSignal.any([end, late]),
        }),
      );
      if (answer.ok) return;
    } catch {
      // The next path may be the one that this printer knows.
    }
  }
  throw new Error('Tous les endpoints HTTP ont échoué');
}

/**
 * Answers within 30 seconds, the wait for other prints included: a printer out of paper takes no more bytes, and sales
 * go on. The first byte leaves once `onReached` has ended.
 */
export async function sendToPrinterIP(
  { adresse, port }: NetworkPrinter,
  content: string,
  onReached?: () => Promise<void>,
): Promise<void> {
  const printer = { adresse, port };
  const end = new AbortController();
  const timer = setTimeout(() => end.abort(new Error("L'imprimante ne prend plus de données")), SEND_MS);
  try {
    await sendToPrinterTCP(printer, content, end.signal, onReached);
  } catch (error) {
    if (error instanceof NotReachedError || RAW_PORTS.includes(Number(port))) throw error;
    await sendToPrinterHTTP(printer, content, end.signal);
  } finally {
    clearTimeout(timer);
  }
}

/** A printer that is just being used is there: it isn't disturbed. */
export async function probeNetworkPrinter(printer: NetworkPrinter): Promise<void> {
  if (unclosed.has(nameOf(targetOf(printer)))) return;
  await inTime(PROBE_MS, 'Timeout de connexion', (signal) => connected(printer, signal, async () => {}));
}
