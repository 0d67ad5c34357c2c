import type { Imprimante } from '../../data/records';
import { isNetworkTarget } from '../../platform/isNetworkTarget';
import { platform } from '../../platform/platform';
import { inTime } from '../../platform/time/inTime';
import { untilAborted } from '../../platform/time/untilAborted';
import { wait } from '../../platform/time/wait';
import { bytesOf } from '../bytesOf';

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

/**
 * Does the work on a connection to the printer, and drops that when the work fails or the signal ends it. A printer
 * waits for our side to end: one that hangs up first is busy with another register, or speaks something else.
 */
async function connected(
  { adresse, port }: NetworkPrinter,
  signal: AbortSignal,
  whenConnected: (socket: ReturnType<typeof platform.tcp.connect>) => Promise<void>,
): Promise<void> {
  const isOwnMachine = adresse === 'localhost' || adresse === '127.0.0.1';
  const host = isOwnMachine ? platform.loopbackAddress : (adresse ?? '');
  const socket = platform.tcp.connect({ host, port: port ?? 0 });
  const done = new Promise<void>((resolve, reject) => {
    socket.listen({
      connect: () =>
        whenConnected(socket).then(() => {
          resolve();
          // The printer may still be reading: dropping the connection now would cut the receipt.
          socket.end();
        }, reject),
      error: reject,
      close: () => reject(new Error("L'imprimante a raccroché")),
    });
  });
  try {
    await untilAborted(signal, done);
  } catch (error) {
    socket.destroy();
    throw error;
  }
}

export async function sendToPrinterTCP(
  printer: NetworkPrinter,
  content: string,
  end = AbortSignal.timeout(SEND_MS),
): Promise<void> {
  const connecting = new AbortController();
  const timer = setTimeout(() => connecting.abort(new Error('Timeout de connexion TCP')), CONNECT_MS);
  try {
    await connected(printer, AbortSignal.any([end, connecting.signal]), async (socket) => {
      clearTimeout(timer);
      await socket.write(bytesOf(content));
      await wait(AFTER_WRITE_MS);
    });
  } finally {
    clearTimeout(timer);
  }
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

/** Answers within 30 seconds: a printer out of paper takes no more bytes, and sales go on. */
export function sendToPrinterIP({ adresse, port }: NetworkPrinter, content: string): Promise<void> {
  const printer = { adresse, port };
  return inTime(SEND_MS, "L'imprimante ne prend plus de données", async (end) => {
    try {
      await sendToPrinterTCP(printer, content, end);
    } catch (error) {
      if (!RAW_PORTS.includes(Number(port))) return sendToPrinterHTTP(printer, content, end);
      console.warn('TCP échoué sur port ESC/POS brut, pas de fallback HTTP:', error);
      throw error;
    }
  });
}

export function probeNetworkPrinter(printer: NetworkPrinter): Promise<void> {
  return inTime(PROBE_MS, 'Timeout de connexion', (signal) => connected(printer, signal, async () => {}));
}
