/*
 * Lets WebSocket lines share the port of an HTTP server. A line joins `open` once its "auth"
 * message brings a token that `deviceOf` knows, and leaves it on closing. `say` reaches these
 * alone, while `cut` also breaks lines that haven't said who they are.
 */
import type { Server } from 'node:http';
import { type WebSocket, WebSocketServer } from 'ws';
import type { Device } from './Exchange';

/** The direct lines to the devices. */
export class Lines {
  /** Those that have said who they are. */
  readonly open = new Map<WebSocket, Device>();
  answersPings = true;
  /**
   * Has no port of its own: it gets a connection when the upgrade listener hands one over.
   */
  readonly #server = new WebSocketServer({ noServer: true });

  constructor(server: Server, deviceOf: (token: string) => Device | undefined) {
    server.on('upgrade', (request, socket, head) => {
      if (request.url !== '/ws/quillora') return socket.destroy();
      this.#server.handleUpgrade(request, socket, head, (line) => {
        line.on('close', () => this.open.delete(line));
        line.on('message', (text) => {
          const { type, token } = JSON.parse(String(text));
          // Pings are answered before "auth", too.
          if (type === 'ping' && this.answersPings) line.send('{"type":"pong"}');
          if (type !== 'auth') return;
          const device = deviceOf(token);
          if (!device) return line.close();
          this.open.set(line, device);
          line.send('{"type":"ready"}');
        });
      });
    });
  }

  /** Says this on every line. */
  say(message: object): void {
    for (const line of this.open.keys()) line.send(JSON.stringify(message));
  }

  /** All lines break. */
  cut(): void {
    for (const line of this.#server.clients) line.terminate();
  }
}
