/*
 * Searches for services and announces them through the device. A search hands back its stop
 * function at once, while a loop in the background pulls one event after another; an announcement
 * is awaited, and made again when the connection reports the device found.
 */
import type { Connection } from '../Connection';
import type { Announcement, Discovery, DiscoveryEvents } from '../Discovery';
import type { DeviceApi } from './DeviceApi';

export function discoveryOver(device: () => DeviceApi, connection: Connection): Discovery {
  return {
    search(type, events) {
      const searching = { on: true, end: () => {} };
      void search(device, type, events, searching);
      return () => {
        searching.on = false;
        searching.end();
      };
    },
    async announce(announcement) {
      let standing = await device().discovery.announce(announcement);
      // The stop function below takes this listener away before it lets go of `standing`, so a
      // later `found` announces nothing again.
      const stop = connection.onFound(() => {
        void renew(device, announcement, (renewed) => {
          standing = renewed;
        });
      });
      return async () => {
        stop();
        standing[Symbol.dispose]();
      };
    },
  };
}

/** A device that was lost has forgotten what it announced. */
async function renew(
  device: () => DeviceApi,
  announcement: Announcement,
  use: (standing: Disposable) => void,
): Promise<void> {
  try {
    use(await device().discovery.announce(announcement));
  } catch (error) {
    console.warn('The announcement could not be renewed:', error);
  }
}

async function search(
  device: () => DeviceApi,
  type: string,
  { found, gone, error: failed }: DiscoveryEvents,
  searching: { on: boolean; end: () => void },
): Promise<void> {
  try {
    const open = await device().discovery.search(type);
    searching.end = () => open[Symbol.dispose]();
    // The caller may have stopped while the search was still being opened, when `end` did nothing
    // yet.
    if (!searching.on) searching.end();
    for (let next = await open.next(); next && searching.on; next = await open.next()) {
      if ('found' in next) found(next.found);
      else gone?.(next.gone);
    }
  } catch (error) {
    // After a stop, a failing `next` is no news for the caller.
    if (searching.on) failed?.(error as Error);
  }
}
