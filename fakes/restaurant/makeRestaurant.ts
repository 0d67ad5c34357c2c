import { createDevice } from '../../device/createDevice';
import { RealmService } from '../../src/data/RealmService';
import { providePlatform } from '../../src/platform/platform';
import { fillRestaurant, type RestaurantOptions } from './fillRestaurant';

/** Puts the data of a register that holds the restaurant into an empty folder, ready for a register to start on. */
export async function makeRestaurant(dataFolder: string, options?: RestaurantOptions): Promise<void> {
  const device = await createDevice({ peripherals: {}, dataFolder });
  providePlatform(device.platform);
  try {
    await RealmService.init();
    await fillRestaurant(options);
  } finally {
    RealmService.close();
    await device.stop();
  }
}
