import type { Socket } from 'node:net';

/** A connection on which every text goes behind the number of its bytes. */
export class FramedLine {
  readonly #socket: Socket;
  readonly #waiting: ((text: string | null) => void)[] = [];
  #received = Buffer.alloc(0);

  constructor(socket: Socket, onText?: (text: string) => void) {
    this.#socket = socket;
    socket.on('error', () => {});
    socket.on('close', () => {
      for (const answer of this.#waiting.splice(0)) answer(null);
    });
    socket.on('data', (bytes) => {
      this.#received = Buffer.concat([this.#received, bytes]);
      while (this.#received.length >= 4 && this.#received.length >= 4 + this.#received.readUInt32BE()) {
        const end = 4 + this.#received.readUInt32BE();
        const text = this.#received.toString('utf8', 4, end);
        this.#received = this.#received.subarray(end);
        (this.#waiting.shift() ?? onText)?.(text);
      }
    });
  }

  get isOpen(): boolean {
    return this.#socket.readyState === 'open';
  }

  send(text: string): void {
    const bytes = Buffer.from(text);
    const length = Buffer.alloc(4);
    length.writeUInt32BE(bytes.length);
    this.#socket.write(Buffer.concat([length, bytes]));
  }

  /** Sends a text and waits for the one that comes back; nothing comes when the other side goes. */
  ask(text: string): Promise<string | null> {
    return new Promise((resolve) => {
      this.#waiting.push(resolve);
      this.send(text);
    });
  }

  hangUp(): void {
    this.#socket.destroy();
  }
}
