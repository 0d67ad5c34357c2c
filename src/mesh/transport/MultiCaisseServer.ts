import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import type { TcpServer, TcpSocket } from '../../platform/Tcp';
import { detruireSocket, reglerSocket } from './MultiCaisseSocketHelpers';

const RETRY_MS = 10_000;
/** So many who haven't proved themselves yet are heard at a time. */
export const STRANGERS = 20;

type Options = {
  readonly port: number;
  /** The socket is the owner's from then on, and outlives the server. */
  readonly onSocketAccepted: (socket: TcpSocket) => void;
};

/** Listens on a port, and keeps trying for as long as its owner wants it to. */
export class MultiCaisseServer {
  listening = false;
  readonly port: number;
  readonly #onSocketAccepted: Options['onSocketAccepted'];
  #server: TcpServer | null = null;
  #nouvelEssaiTimer: ReturnType<typeof setTimeout> | undefined;

  constructor({ port, onSocketAccepted }: Options) {
    this.port = port;
    this.#onSocketAccepted = onSocketAccepted;
  }

  start(): void {
    if (this.listening) return;
    try {
      const server: TcpServer = platform.tcp.listen(
        this.port,
        {
          connection: (socket) => {
            if (server !== this.#server) return detruireSocket(socket);
            reglerSocket(socket);
            this.#onSocketAccepted(socket);
          },
          error: (error) => {
            if (server !== this.#server) return;
            const reason = messageOf(error, 'raison inconnue');
            console.warn('[Maillage] Ecoute impossible, nouvel essai dans 10 s:', reason);
            this.#retryLater();
          },
        },
        'registers',
      );
      this.#server = server;
      this.listening = true;
    } catch (error) {
      console.warn('[Maillage] Ouverture de l ecoute impossible:', messageOf(error));
      this.#retryLater();
    }
  }

  /** Resolves when the port is free again. */
  async stop(): Promise<void> {
    clearTimeout(this.#nouvelEssaiTimer);
    this.#nouvelEssaiTimer = undefined;
    const server = this.#server;
    this.#server = null;
    this.listening = false;
    await server
      ?.close()
      .catch((error) => console.warn('[Maillage] Fermeture de l ecoute impossible:', messageOf(error)));
  }

  #retryLater(): void {
    this.listening = false;
    this.#server = null;
    this.#nouvelEssaiTimer ??= setTimeout(() => {
      this.#nouvelEssaiTimer = undefined;
      this.start();
    }, RETRY_MS);
  }
}
