import { createDevice } from '../../device/createDevice';
import { RealmService } from '../../src/data/RealmService';
import { providePlatform } from '../../src/platform/platform';
import { fillRestaurant, type RestaurantOptions } from './fillRestaurant';

/**
 * Puts the data of a register that holds the restaurant into an empty folder, ready for a register to start on. What
 * is to be done with it while it is open can be given along.
 */
export async function makeRestaurant<R = void>(
  dataFolder: string,
  options?: RestaurantOptions,
  more?: () => Promise<R>,
): Promise<R> {
  const device = await createDevice({ peripherals: {}, dataFolder });
  providePlatform(device.platform);
  try {
    await RealmService.init();
    await fillRestaurant(options);
    return (await more?.()) as R;
  } finally {
    RealmService.close();
    await device.stop();
  }
}
