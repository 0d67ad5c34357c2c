import { abandonnerPanier } from '../../cart/operation/abandonnerPanier';
import { whenCartIsFree } from '../../cart/operation/whenCartIsFree';
import { hasUnstoredMoney, whyCartStays } from '../../cart/paiements/hasUnstoredMoney';
import { DataService } from '../../data/DataService';
import { DefaultConfigService } from '../../data/DefaultConfigService';
import { hasArticlesOrSales } from '../../data/hasArticlesOrSales';
import { initializeTipModes } from '../../data/payment_modes/seedModes';
import { RealmService } from '../../data/RealmService';
import { TextError } from '../../i18n/TextError';
import { UserInitializationService } from '../../operators/UserInitializationService';
import { deviceEvents } from '../../platform/deviceEvents';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { BL_CHANGED_WIPED_EVENT } from '../BL_CHANGED_WIPED_EVENT';
import { inCatalogueQueue } from '../catalogueQueue';
import { askBackOffice, type BackOfficeAnswer, LONGEST_ANSWER } from '../client/askBackOffice';
import { buildDeviceIdentityPayload } from '../client/buildDeviceIdentityPayload';
import { setCatalogVersions } from '../client/catalogMaps';
import { clearPairing, forgetPairing } from '../client/clearPairing';
import { cloudEvents } from '../client/cloudEvents';
import {
  applyCloudDeviceIdentityFromBody,
  type BoSyncTier,
  getPairedBl,
  learnTier,
  persistBlNomFromResponse,
  setPairedBl,
  tierOf,
} from '../client/deviceState';
import { getJwt, setJwt } from '../client/deviceToken';
import { forgetCatalogue, PROFILE_KEYS, PROFILE_LOGO } from '../client/forgetCatalogue';
import { decodeJwtPayload } from '../decodeJwtPayload';
import { salesToPush } from '../sales/salesToPush';
import { sendLastSales } from '../sales/sendLastSales';
import { salesElsewhere } from '../salesElsewhere';
import { DeviceCatalogueMarker } from '../seeding/DeviceCatalogueMarker';
import { requestBlChangeWipeConfirm, requestDisplayConfirm } from './blChangeWipe';

const JSON_BODY = { 'Content-Type': 'application/json' };

export type Paired = {
  readonly token: string;
  readonly device_type?: 'afficheur';
  readonly bo_sync_tier?: BoSyncTier;
  readonly bo_cloud_sync?: boolean;
  readonly code_caisse?: string;
  readonly code_caisse_locked?: true;
};

/** The operator refused to have the register wiped for another business location. */
export class PairingCancelled extends TextError<'sorvakCloudPairing.blChangeCancelled'> {
  readonly code = 'PAIRING_CANCELLED_BL_CHANGE';
  constructor() {
    super('sorvakCloudPairing.blChangeCancelled');
  }
}

/** Links the device with the back office by the code that this has given out. Each failure says why. */
export async function pairWithCode(code: string): Promise<Paired> {
  const key = String(code ?? '')
    .trim()
    .toUpperCase();
  if (!key) throw new TextError('sorvakCloudPairing.codeRequired');
  // The former pairing may end with the new code.
  await sendLastSales();
  const { app_version, ...identity } = await buildDeviceIdentityPayload();
  const { device_brand: brand, device_model: model } = identity;
  const device_name = brand && model ? `Quillora ${brand} ${model}` : 'Quillora';
  const body = { cle_api: key, device_code: key, device_name, app_version, ...identity };
  const request = { method: 'POST', headers: JSON_BODY, body, within: LONGEST_ANSWER };
  const answer = await askBackOffice('/api/pairing/quillora', request).catch((error) => {
    if (error instanceof TextError) throw error;
    console.warn('[SorvakCloudService] pairing:', messageOf(error));
    throw new TextError('modals.sorvakSync.error.connectionFailed');
  });
  return accept(answer, { isRecovery: false });
}

/** A device that lost its data finds its pairing again by the machine that it is; false when it can't. */
export async function tryAutoRecoverPairing(): Promise<boolean> {
  if (await getJwt()) return true;
  try {
    const { hardware_fingerprint_sha256, app_version, ...identity } = await buildDeviceIdentityPayload();
    if (!hardware_fingerprint_sha256) return false;
    const body = { hardware_fingerprint_sha256, app_version, ...identity };
    const request = { method: 'POST', headers: JSON_BODY, body, within: LONGEST_ANSWER };
    await accept(await askBackOffice('/api/pairing/quillora/recover', request), { isRecovery: true });
    return true;
  } catch {
    return false;
  }
}

async function accept(answer: BackOfficeAnswer, { isRecovery }: { isRecovery: boolean }): Promise<Paired> {
  const { accepted, status, body } = answer;
  const { token, error } = body;
  if (!accepted) {
    if (typeof error === 'string' && error) throw new Error(error);
    throw new TextError('sorvakCloudPairing.refused', { status });
  }
  if (typeof token !== 'string' || !token) throw new TextError('sorvakCloudPairing.unreadable');

  const isDisplay = body.device_type === 'afficheur';
  if (isDisplay && hasArticlesOrSales() && !(await requestDisplayConfirm()))
    throw new TextError('sorvakCloudPairing.displayCancelled');
  const location = decodeJwtPayload(token)?.business_location_id;
  const newBl = location ? String(location) : null;
  if (!newBl) console.warn('[SorvakCloudService] pairing: business_location_id absent du token');
  const previousBl = newBl && (await getPairedBl());
  const isOtherHouse = Boolean(previousBl) && previousBl !== newBl;
  if (isOtherHouse) {
    const change = { previousBl: previousBl!, newBl: newBl!, unsent: (await salesToPush()).length };
    if (!(await requestBlChangeWipeConfirm(change))) {
      // A display's code has nothing to do with this register's own pairing.
      if (!isDisplay) await clearPairing();
      throw new PairingCancelled();
    }
  }

  const takeOver = async () => {
    if (isOtherHouse) await wipeForOtherHouse();
    await setJwt(token);
    if (newBl) await setPairedBl(newBl);
    await persistBlNomFromResponse(body);
    if (isDisplay) return false;
    if (!isRecovery) await setCatalogVersions({});
    const isFull = await learnTier(body);
    await applyCloudDeviceIdentityFromBody(body);
    if (!isRecovery) DeviceCatalogueMarker.noteDeviceCatalogueAtPairing();
    return isFull;
  };
  // A sync that runs goes on with the former token, so it has to end first.
  const inTurn = () => inCatalogueQueue(takeOver);
  const becameFull = await (isOtherHouse ? withoutMoney(inTurn) : inTurn());
  cloudEvents.emit('paired');
  if (becameFull) cloudEvents.emit('becameFull', { virgin: false });
  return pairedAs(token, body);
}

/** What a guest is paying would be lost with the sales. */
function withoutMoney<R>(work: () => Promise<R>): Promise<R> {
  return whenCartIsFree(() => {
    if (hasUnstoredMoney()) throw new TextError(whyCartStays());
    return work();
  });
}

/** Before the new token is stored: with it the sales and the catalogue of one house would go to the other. */
async function wipeForOtherHouse(): Promise<void> {
  await salesElsewhere.forget('moved');
  await forgetCatalogue();
  await DataService.resetAllData().catch((error) => {
    // The register goes on with the former house, and with its other registers.
    cloudEvents.emit('tierChanged');
    throw error;
  });
  abandonnerPanier();
  await forgetPairing();
  await platform.keyValue.remove(PROFILE_KEYS, PROFILE_LOGO);
  try {
    DefaultConfigService.initializeDefaultConfigurations();
    // Without them nobody of the new house counts as a manager, and its catalogue brings no operator.
    await UserInitializationService.initializeGroupsAndPermissionsOnly();
  } catch (error) {
    console.warn('[SorvakCloudService] initializeDefaultConfigurations:', messageOf(error));
  }
  initializeTipModes(RealmService);
  deviceEvents.emit(BL_CHANGED_WIPED_EVENT);
}

function pairedAs(token: string, body: BackOfficeAnswer['body']): Paired {
  if (body.device_type === 'afficheur') return { token, device_type: 'afficheur' };
  const tier = tierOf(body);
  const code = String(body.code_caisse ?? '').trim();
  return {
    token,
    ...(tier && { bo_sync_tier: tier }),
    ...(typeof body.bo_cloud_sync === 'boolean' && { bo_cloud_sync: body.bo_cloud_sync }),
    ...(code && { code_caisse: code }),
    ...(body.code_caisse_locked === true && { code_caisse_locked: true as const }),
  };
}
