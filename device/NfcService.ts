/*
 * Hands the ids of cards from the reader to the page. Each open() listens to the reader and
 * collects what it reports in a list, from which next() takes the oldest or waits. Disposing, or
 * the end of the page, stops the listening and lets next() answer null.
 */
import { RpcTarget } from 'capnweb';
import type { DeviceApi, DeviceTags } from '../src/platform/link/DeviceApi';
import type { NfcTag } from '../src/platform/NfcReader';
import type { CardReader } from './CardReader';
import type { Holdings } from './Holdings';

export class NfcService extends RpcTarget implements Readonly<DeviceApi['nfc']> {
  readonly #reader: CardReader | undefined;
  readonly #holdings: Holdings;

  constructor(reader: CardReader | undefined, holdings: Holdings) {
    super();
    this.#reader = reader;
    this.#holdings = holdings;
  }

  async state() {
    if (!this.#reader) return 'absent';
    return this.#reader.isSwitchedOn ? 'on' : 'off';
  }

  async open(prompt: string | null): Promise<DeviceTags> {
    if (!this.#reader) throw new Error('This machine has no card reader');
    return new OpenTags(this.#reader, prompt, this.#holdings);
  }
}

class OpenTags extends RpcTarget implements DeviceTags {
  readonly #end: () => Promise<void>;
  readonly #waiting: NfcTag[] = [];
  #isEnded = false;
  #wake = () => {};

  constructor(reader: CardReader, prompt: string | null, holdings: Holdings) {
    super();
    const stop = reader.listen(prompt, (id) => {
      // The bytes 4 and 162 become '04A2'; an empty id becomes null.
      this.#waiting.push({ id: Buffer.from(id).toString('hex').toUpperCase() || null });
      this.#wake();
    });
    this.#end = holdings.hold(() => {
      stop();
      // Must be set before the wake, or a waiting next() would fall asleep again for good.
      this.#isEnded = true;
      this.#wake();
    });
  }

  async next(): Promise<NfcTag | null> {
    while (this.#waiting.length === 0) {
      // Reached only with an empty list, so tags read before the end are still delivered.
      if (this.#isEnded) return null;
      await new Promise<void>((wake) => {
        this.#wake = wake;
      });
    }
    return this.#waiting.shift()!;
  }

  [Symbol.dispose](): void {
    void this.#end();
  }
}
