/*
 * Lets a caller send to a serial line, or ask whether it opens, by name and speed. Both calls
 * first turn the name into a device file of this machine, and only that file goes on to the serial
 * lines.
 */
import { RpcTarget } from 'capnweb';
import { notOpened } from '../../src/platform/notOpened';
import type { Serial, SerialLine } from '../../src/platform/Serial';
import type { SerialLines } from './SerialLines';

export class SerialService extends RpcTarget implements Serial {
  readonly #lines: SerialLines;
  readonly #fileOf: (name: string) => string | undefined;

  constructor(lines: SerialLines, fileOf: (name: string) => string | undefined) {
    super();
    this.#lines = lines;
    this.#fileOf = fileOf;
  }

  async send(line: SerialLine, bytes: Uint8Array): Promise<void> {
    await this.#lines.send(this.#known(line), bytes);
  }

  /**
   * False means that the line didn't open, while an unknown name or a bad speed rejects. A line
   * that is in use counts as opening.
   */
  async opens(line: SerialLine): Promise<boolean> {
    return this.#lines.opens(this.#known(line));
  }

  /** Names also come from other registers and from the back office: nothing but a serial line may be opened. */
  #known({ path, baudRate }: SerialLine): SerialLine {
    const file = this.#fileOf(path);
    if (!file) throw notOpened(`Not a serial line of this machine: ${path}`);
    // The time limit for a send is divided by the speed, so zero must not get through. 9600
    // passes; 0, -1 and 9600.5 don't.
    if (!Number.isInteger(baudRate) || baudRate < 1) throw new Error(`Not a speed: ${baudRate}`);
    return { path: file, baudRate };
  }
}
