import { platform } from '../../platform/platform';
import { CATALOG_MAPS } from './catalogMaps';
import { PAIRING_STATE } from './deviceState';

/** What a sync was sending, by row: while it stands, nobody knows what of it arrived. */
export const UNDER_WAY = '@sorvak_catalog_under_way';
export const SEEDING = '@quillora_seeding_phase';

/** All that the register knows of its catalogue and the back office's: it holds for this database alone. */
export const CATALOG_STATE = [...CATALOG_MAPS, UNDER_WAY, SEEDING, 'sorvak_remote_config_revision'];

/** Of another house nothing holds, not even how much it shares. */
export async function forgetCatalogue({ isOtherHouse = false } = {}): Promise<void> {
  await platform.keyValue.remove(...CATALOG_STATE, ...(isOtherHouse ? PAIRING_STATE : []));
}
