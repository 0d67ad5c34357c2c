import type { Connection } from '../Connection';
import type { CustomerDisplay, CustomerScreenParams } from '../CustomerDisplay';
import type { DeviceApi } from './DeviceApi';

/** A window on a second monitor. Nothing else needs that monitor, so it never steps aside. */
export function customerDisplayOver(device: () => DeviceApi, connection: Connection): CustomerDisplay {
  let last: CustomerScreenParams | undefined;
  connection.onFound(() => {
    // The device has lost it.
    if (last)
      device()
        .customerDisplay.updateContent(last)
        .catch(() => {});
  });
  return {
    isSecondaryDisplayAvailable: async () => device().customerDisplay.isSecondaryDisplayAvailable(),
    async updateContent(content) {
      last = content;
      await device().customerDisplay.updateContent(content);
    },
    pause: async () => false,
    resume: async () => false,
  };
}
