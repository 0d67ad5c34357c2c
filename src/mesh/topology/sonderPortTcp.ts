/*
 * Opens a TCP connection only to see how it ends, then gives it up. Success, error, timeout and
 * exception all go through finish, and the promise keeps the first result.
 */
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import type { TcpSocket } from '../../platform/Tcp';
import { detruireSocket } from '../transport/MultiCaisseSocketHelpers';

export type ResultatSonde = 'joignable' | 'refusee' | 'delai_depasse';

/** Whether a machine takes connections on a port. Never fails. */
export function sonderPortTcp(host: string, port: number, delaiMs: number): Promise<ResultatSonde> {
  return new Promise((resolve) => {
    let socket: TcpSocket | undefined;
    const finish = (result: ResultatSonde) => {
      clearTimeout(timer);
      detruireSocket(socket);
      resolve(result);
    };
    // Set before connecting, because finish clears it and would throw if it ran before this line.
    const timer = setTimeout(() => finish('delai_depasse'), delaiMs);
    try {
      socket = platform.tcp.connect({ host, port });
      socket.listen({
        connect: () => finish('joignable'),
        // An error other than a refusal, such as an unreachable network, counts as silence.
        error: (error) =>
          finish(/econnrefused|refused/i.test(messageOf(error)) ? 'refusee' : 'delai_depasse'),
      });
    } catch (error) {
      console.warn(`[Maillage] Sonde impossible vers ${host}: ${messageOf(error)}`);
      finish('refusee');
    }
  });
}
