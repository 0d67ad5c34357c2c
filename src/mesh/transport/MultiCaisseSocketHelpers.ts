import { messageOf } from '../../platform/messageOf';
import type { TcpSocket } from '../../platform/Tcp';

const KEEP_ALIVE_MS = 30_000;

/** Small frames leave at once, and a line that has gone dead is noticed. */
export function reglerSocket(socket: TcpSocket): void {
  try {
    socket.setNoDelay(true);
    socket.setKeepAlive(true, KEEP_ALIVE_MS);
  } catch (error) {
    console.warn('[MultiCaisse] Reglages de socket impossibles:', messageOf(error));
  }
}

export function detruireSocket(socket: TcpSocket | null | undefined): void {
  try {
    socket?.destroy();
  } catch (error) {
    console.debug('[MultiCaisse] Socket deja fermee cote natif:', messageOf(error));
  }
}

/** Where the other side is, without the prefix by which IPv6 writes an IPv4 address. */
export function ipDistante(socket: Pick<TcpSocket, 'remoteAddress'> | null | undefined): string | null {
  return socket?.remoteAddress?.replace(/^::ffff:/i, '') || null;
}
