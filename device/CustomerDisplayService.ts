import { RpcTarget } from 'capnweb';
import type { CustomerScreenParams } from '../src/platform/CustomerDisplay';
import type { DeviceApi } from '../src/platform/link/DeviceApi';
import type { GuestWindows } from './GuestWindows';
import type { Holdings } from './Holdings';

/** What guests see on a second monitor, as long as the page is there that says it. */
export class CustomerDisplayService extends RpcTarget implements Readonly<DeviceApi['customerDisplay']> {
  readonly #windows: GuestWindows;

  constructor(windows: GuestWindows, holdings: Holdings) {
    super();
    this.#windows = windows;
    holdings.hold(() => windows.show(null));
  }

  async isSecondaryDisplayAvailable(): Promise<boolean> {
    return this.#windows.isOpen;
  }

  async updateContent(content: CustomerScreenParams): Promise<void> {
    this.#windows.show(content);
  }
}
