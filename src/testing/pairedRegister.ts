import { type PlayedBackOffice, startBackOffice } from '../../fakes/back_office/startBackOffice';
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { platform, providePlatform } from '../platform/platform';
import { freshRegister, type TestRegister } from './freshRegister';

/** Lets this process's register find the back office, also after it was started anew. */
export function reachBackOffice({ address }: Pick<PlayedBackOffice, 'address'>): void {
  // The device takes it from here, as the page can't choose where its line leads.
  process.env.QUILLORA_BACK_OFFICE_ADDRESS = address;
  providePlatform({ ...platform, settings: { ...platform.settings, backOfficeAddress: address } });
}

/** A register that holds a token of a back office of its own. */
export async function pairedRegister(): Promise<{
  readonly register: TestRegister;
  readonly office: PlayedBackOffice;
  /** Ends both. */
  close(): Promise<void>;
}> {
  const office = await startBackOffice();
  const register = await freshRegister();
  reachBackOffice(office);
  await SorvakCloudService.setJwt(office.pairings.tokenFor(office));
  await SorvakCloudService.persistBoSyncTierFromResponse({ bo_sync_tier: office.house.tier });
  return {
    register,
    office,
    async close() {
      await register.close();
      await office.close();
    },
  };
}
