/*
 * Sends bytes to Bluetooth devices through the serial channels that the machine has for them.
 * Where the machine has no Bluetooth part, the questions answer false or an empty list, switching
 * on does nothing and sending fails as not opened. A send looks its channel up anew and leaves the
 * queueing, the time limit and the closing to the serial lines.
 */
import { RpcTarget } from 'capnweb';
import type { Bluetooth, BluetoothDevice } from '../../src/platform/Bluetooth';
import { notOpened } from '../../src/platform/notOpened';
import type { Peripherals } from './Peripherals';
import type { SerialLines } from './SerialLines';

/** Time for the last bytes to cross before the connection ends. */
const LINGER_MS = 400;
/** These lines have no speed of their own, but the system asks for one. */
const BAUD_RATE = 115_200;

export class BluetoothService extends RpcTarget implements Bluetooth {
  readonly #lines: SerialLines;
  readonly #bluetooth: Peripherals['bluetooth'];

  constructor(lines: SerialLines, bluetooth: Peripherals['bluetooth']) {
    super();
    this.#lines = lines;
    this.#bluetooth = bluetooth;
  }

  async isPresent(): Promise<boolean> {
    // A Bluetooth that is switched off still counts as present.
    return this.#bluetooth !== undefined && this.#bluetooth.state() !== 'absent';
  }

  async isSwitchedOn(): Promise<boolean> {
    return this.#bluetooth?.state() === 'on';
  }

  async switchOn(): Promise<void> {
    await this.#bluetooth?.switchOn();
  }

  async list(): Promise<BluetoothDevice[]> {
    return (this.#bluetooth?.lines() ?? []).map(({ address }) => ({ address }));
  }

  async send(address: string, bytes: Uint8Array): Promise<void> {
    // The comparison is exact, so an address must be written as list() gives it.
    const line = this.#bluetooth?.lines().find((own) => own.address === address);
    if (!line) throw notOpened(`No serial channel to ${address}`);
    const { path, isConnected } = line;
    // The port is opened first, and then isConnected is asked until it says yes; only then are
    // bytes written. With 1152 bytes the limit is 100 ms on the wire, 400 ms of linger and 30 s of
    // patience. Without bytes the linger is 0.
    await this.#lines.send({ path, baudRate: BAUD_RATE }, bytes, {
      isReady: isConnected,
      linger: bytes.length && LINGER_MS,
    });
  }

  async probe(address: string): Promise<void> {
    // Sending nothing still opens the channel and waits for the connection, so this rejects when
    // the device can't be reached in time.
    await this.send(address, new Uint8Array());
  }
}
