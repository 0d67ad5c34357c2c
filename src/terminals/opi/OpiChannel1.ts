/*
 * Runs the server that the terminal connects to and turns the bytes of each accepted connection
 * into XML messages for one callback. listen opens the port, #accept checks the caller's address
 * and wires up its socket, and send writes to the connection accepted last. #clients holds the
 * accepted sockets so that hangUp can end them together, while #client is the one that gets what
 * the register sends. Nothing can arrive before listen has succeeded.
 */
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import type { TcpServer, TcpSocket } from '../../platform/Tcp';
import { TpeLogService } from '../TpeLogService';
import { extractMessages, frameMessage, isTooLong, joined } from './frames';
import { noteMessage } from './noteMessage';

const ACTION = 'NexiOPI:channel1';
/** Each entry of the journal is a write to the disk, and anybody in the network may knock without end. */
const BETWEEN_NOTED_REFUSALS = 60_000;

/** IPv4 as IPv6 writes it is the same address. */
const plain = (address: string | undefined) => address?.toLowerCase().replace(/^::ffff:/, '');

/** Where the terminal asks for something to be shown, printed or typed. Nobody else is heard. */
export class OpiChannel1 {
  /**
   * Asked again at each connection, so an address that becomes known later counts from then on.
   * Entries may be undefined and then match nobody.
   */
  readonly #terminalAddresses: () => readonly (string | undefined)[];
  readonly #hear: (xml: string) => void;
  #server: TcpServer | null = null;
  #isListening = false;
  readonly #clients = new Set<TcpSocket>();
  /** The one that came last. */
  #client: TcpSocket | null = null;
  /**
   * Starting at minus infinity lets the first refusal through: adding the interval to it still
   * gives minus infinity.
   */
  #lastNotedRefusal = Number.NEGATIVE_INFINITY;

  constructor(terminalAddresses: () => readonly (string | undefined)[], hear: (xml: string) => void) {
    this.#terminalAddresses = terminalAddresses;
    this.#hear = hear;
  }

  get isListening(): boolean {
    return this.#isListening;
  }

  async listen(port: number): Promise<void> {
    if (this.#server) {
      TpeLogService.info(ACTION, 'Fermeture ancien serveur Channel 1 (hot-reload)');
      await this.#stopListening();
    }
    await new Promise<void>((resolve, reject) => {
      const server = platform.tcp.listen(port, {
        listening: () => {
          this.#server = server;
          this.#isListening = true;
          TpeLogService.info(ACTION, `Serveur Channel 1 en écoute sur port ${port}`);
          resolve();
        },
        connection: (socket) => this.#accept(socket),
        error: (error) => {
          TpeLogService.error(ACTION, `Erreur serveur: ${messageOf(error)}`);
          // An error of a server that has been replaced must not mark its successor as closed.
          if (this.#server === server) this.#isListening = false;
          reject(error);
        },
      });
    });
  }

  /** To the connection that came last, whichever asked. */
  send(xml: string): void {
    if (!this.#client) {
      TpeLogService.warn(ACTION, "Pas de client Channel 1 connecté, impossible d'envoyer");
      return;
    }
    noteMessage('tx1', xml);
    void this.#client.write(frameMessage(xml));
  }

  hangUp(): void {
    for (const client of this.#clients) {
      client.listen({});
      client.destroy();
    }
    this.#clients.clear();
    this.#client = null;
  }

  async close(): Promise<void> {
    this.hangUp();
    await this.#stopListening();
  }

  async #stopListening(): Promise<void> {
    const server = this.#server;
    // Cleared before the wait, so isListening is already false while the old server closes.
    this.#server = null;
    this.#isListening = false;
    await server?.close();
  }

  #accept(socket: TcpSocket): void {
    // Without the check for an empty address, an unknown address would equal that of a socket that
    // has none, and the socket would be let in.
    const isTerminal = this.#terminalAddresses().some(
      (address) => address && plain(address) === plain(socket.remoteAddress),
    );
    if (!isTerminal) {
      socket.destroy();
      this.#noteRefusal(socket.remoteAddress);
      return;
    }
    TpeLogService.info(ACTION, 'PINpad connecté sur Channel 1');
    this.#clients.add(socket);
    this.#client = socket;
    // Each connection has its own buffer, which carries an incomplete message over to the next
    // bytes.
    let received: Uint8Array = new Uint8Array();
    socket.listen({
      data: (bytes) => {
        const { messages, remaining } = extractMessages(joined(received, bytes));
        received = remaining;
        for (const xml of messages) {
          noteMessage('rx1', xml);
          this.#hear(xml);
        }
        if (!isTooLong(received)) return;
        TpeLogService.warn(ACTION, 'Message trop long, connexion fermée');
        socket.destroy();
      },
      error: (error) => TpeLogService.error(ACTION, `Erreur client: ${messageOf(error)}`),
      close: () => {
        TpeLogService.info(ACTION, 'Client Channel 1 déconnecté');
        this.#clients.delete(socket);
        // When an older connection closes, the newer one stays in use.
        if (this.#client === socket) this.#client = null;
      },
    });
  }

  #noteRefusal(address: string | undefined): void {
    const now = performance.now();
    // After a refusal noted at 10,000 ms, those before 70,000 ms are turned away without an entry.
    if (now < this.#lastNotedRefusal + BETWEEN_NOTED_REFUSALS) return;
    this.#lastNotedRefusal = now;
    TpeLogService.warn(ACTION, `Connexion refusée: ${address} n'est pas le PINpad`);
  }
}
