import type { WebSocket } from 'ws';

const LONGEST_QUEUE = 4 * 1024 * 1024;

/** The windows on second monitors that face the guest. They hear what the register's page says, and nothing else. */
export class GuestWindows {
  /** Null while no page has the register. */
  #content = 'null';
  readonly #windows = new Set<WebSocket>();

  get isOpen(): boolean {
    return this.#windows.size > 0;
  }

  add(window: WebSocket): void {
    this.#windows.add(window);
    window.on('close', () => this.#windows.delete(window));
    window.send(this.#content);
  }

  show(content: object | null): void {
    this.#content = JSON.stringify(content);
    for (const window of this.#windows) {
      // One that stands still comes back by itself, and is told the latest.
      if (window.bufferedAmount > LONGEST_QUEUE) window.terminate();
      else window.send(this.#content);
    }
  }
}
