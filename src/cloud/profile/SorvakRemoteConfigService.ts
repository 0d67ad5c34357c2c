import { createQueue } from '../../platform/createQueue';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import { cloudEvents } from '../client/cloudEvents';
import { getJwt } from '../client/deviceToken';
import { PROFILE_KEYS, REVISION } from '../client/forgetCatalogue';
import { ifStillPaired } from '../client/ifStillPaired';
import { readStored } from '../client/readStored';
import { applyAccountingDay } from './applyAccountingDay';
import { applySubsets } from './applySubsets';
import { type AssignedRemoteConfig, fetchAssignedRemoteConfig } from './fetchAssignedRemoteConfig';
import { LOGO, storeLogo } from './storeLogo';
import { writeProfileRows } from './writeProfileRows';

/** They say more than a setting can hold, or concern the customer display. */
const SIDE_KEYS = [
  LOGO,
  'customer_display_device_id',
  'customer_display_link_key',
  'customer_display_config_id',
  'customer_display_config_rev',
];

export type ProfileOutcome = Partial<AssignedRemoteConfig> & {
  /** How many keys the profile has set. */
  readonly applied: number;
  /** The register has had this revision already. */
  readonly skipped: boolean;
};

const inTurn = createQueue();

export const SorvakRemoteConfigService = {
  /** Sets the register up as the back office wants it, in place of what the former profile had set. */
  applyAssignedRemoteConfigReplaceAll(): Promise<ProfileOutcome> {
    return inTurn(async () => {
      const token = await getJwt();
      const profile = await fetchAssignedRemoteConfig();
      // Not in the middle of a restore, nor after the register has moved to another house.
      const outcome = await ifStillPaired(token, () => apply(profile));
      if (!outcome) throw new Error('The profile is that of a former pairing');
      return outcome;
    });
  },
};

async function apply({ values, ...profile }: AssignedRemoteConfig): Promise<ProfileOutcome> {
  const { profileId, profileName, profileUpdatedAt: revision } = profile;
  const keys = Object.keys(values).filter((key) => !SIDE_KEYS.includes(key));
  const handled = applySubsets(values);
  cloudEvents.emit('profileRead', values);
  if (revision && revision === (await readStored(REVISION))) return { applied: 0, skipped: true, profileId };

  handled.push(...(await applyAccountingDay(values)));
  await storeLogo(values);
  const former = await readKeys();
  const written = await writeProfileRows({
    values: Object.fromEntries(keys.filter((key) => !handled.includes(key)).map((key) => [key, values[key]])),
    dropped: [LOGO, ...former.filter((key) => !keys.includes(key))],
    name: profileName ?? '',
  });
  cloudEvents.emit('profileApplied', values);

  if (!revision) await platform.keyValue.remove(REVISION);
  const set = JSON.stringify([...keys.filter((key) => handled.includes(key)), ...written]);
  await platform.keyValue.setMany({ [PROFILE_KEYS]: set, ...(revision && { [REVISION]: revision }) });
  return { applied: keys.length, skipped: false, ...profile };
}

async function readKeys(): Promise<string[]> {
  try {
    return (await storedJson<unknown[]>(PROFILE_KEYS, [])).filter((key) => typeof key === 'string');
  } catch {
    return [];
  }
}
