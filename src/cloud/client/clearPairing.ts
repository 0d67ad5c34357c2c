import { platform } from '../../platform/platform';
import { inCatalogueQueue } from '../catalogueQueue';
import { cloudEvents } from './cloudEvents';
import { PAIRING_STATE } from './deviceState';
import { setJwt } from './deviceToken';
import { CATALOG_STATE } from './forgetCatalogue';
import { formerDeviceCodes } from './formerDeviceCodes';

/** With the keys by which register and display know each other. */
const DISPLAY_LINKS = ['@quillora_customer_display_link', '@quillora_customer_display_receiver_link'];

/** Ends the pairing, once a running sync is over. The register remembers whose data it holds. */
export function clearPairing(): Promise<void> {
  return inCatalogueQueue(forgetPairing);
}

/**
 * The same in the caller's turn of the queue. The device code opens the register's copy in the cloud, which stays with
 * the house: the next start makes another one.
 */
export async function forgetPairing(): Promise<void> {
  await setJwt(null);
  await formerDeviceCodes.noteCurrent();
  await platform.keyValue.remove(...CATALOG_STATE, ...PAIRING_STATE, '@quillora_device_code');
  await platform.secure.remove(...DISPLAY_LINKS);
  cloudEvents.emit('unpaired');
}
