import { platform } from '../../platform/platform';
import { CATALOG_MAPS } from './catalogMaps';

/** What a sync was sending, by row: while it stands, nobody knows what of it arrived. */
export const UNDER_WAY = '@sorvak_catalog_under_way';
export const SEEDING = '@quillora_seeding_phase';

/** Of the last profile that was applied. */
export const REVISION = 'sorvak_remote_config_revision';

/** The keys that the last profile has set: what the next one leaves out is emptied. */
export const PROFILE_KEYS = 'sorvak_remote_config_keys';
/** The picture above receipts, which a profile brings. */
export const PROFILE_LOGO = 'sorvak_ticket_logo_escpos_base64';

/** All that the register knows of its catalogue and the back office's: it holds for this database alone. */
export const CATALOG_STATE = [...CATALOG_MAPS, UNDER_WAY, SEEDING, REVISION];

export async function forgetCatalogue({ keepsSeeding = false } = {}): Promise<void> {
  await platform.keyValue.remove(...CATALOG_STATE.filter((key) => !keepsSeeding || key !== SEEDING));
}
