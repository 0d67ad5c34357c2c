import { isObject } from '../../platform/isObject';
import { askBackOffice, LONGEST_ANSWER, refusal } from '../client/askBackOffice';
import { getAuthHeaders } from '../client/deviceToken';
import type { ProfileValues } from './ProfileValues';

/** The settings that the back office has chosen for this device. */
export type AssignedRemoteConfig = {
  readonly profileId: string | null;
  readonly profileName: string | null;
  /** Another one with each change of the profile. */
  readonly profileUpdatedAt: string | null;
  readonly values: ProfileValues;
};

/** The device's own, and what only an editor of the logo needs. */
const REFUSED = [
  'code_caisse',
  'backup_selected_volume_path',
  'ticket_logo_bitmap_base64',
  'ticket_logo_width_px',
  'ticket_logo_height_px',
  'ticket_logo_name',
  'ticket_logo_updated_at',
  'ticket_logo_align',
];
/** Counters and notes by which the register knows what it has done: another value erases sales or numbers them twice. */
const OWN_STATE = /^(bo_wipe_|ticket_sequence_caisse_|sep_conv_|sorvak_profile_flags$)/;

const isRefused = (key: string) => REFUSED.includes(key) || OWN_STATE.test(key);

/** Asks for the device's profile; fails when the back office can't be reached or refuses. */
export async function fetchAssignedRemoteConfig(): Promise<AssignedRemoteConfig> {
  const answer = await askBackOffice('/api/quillora-device/remote-config', {
    headers: await getAuthHeaders(),
    silence: LONGEST_ANSWER,
  });
  if (!answer.ok) throw refusal(answer, 'remote-config');
  const { profile_id, profile_name, profile_updated_at, values } = answer.body;
  return {
    profileId: textOrNull(profile_id),
    profileName: textOrNull(profile_name),
    profileUpdatedAt: textOrNull(profile_updated_at),
    values: Object.fromEntries(
      Object.entries(isObject(values) ? values : {}).filter(([key]) => !isRefused(key)),
    ),
  };
}

const textOrNull = (value: unknown) => (value ? String(value) : null);
