import { formerDeviceCodes } from '../../cloud/client/formerDeviceCodes';
import { RealmService } from '../../data/RealmService';
import { ImprimanteIntegreeService } from '../../printing/ImprimanteIntegreeService';
import { getDeviceCode, setDeviceCode } from '../cloud/deviceCode';

export type OtherRegister = { readonly code: string; readonly printers: readonly string[] };

/** The registers on which printers hang that this one doesn't reach itself. */
export async function printersOfOthers(): Promise<OtherRegister[]> {
  const own = [await getDeviceCode(), ...(await formerDeviceCodes.all().catch(() => []))];
  const others = new Map<string, string[]>();
  for (const { ownerDeviceId, libelle } of RealmService.getReadable().all('Imprimante'))
    if (ownerDeviceId && !own.includes(ownerDeviceId))
      others.set(ownerDeviceId, [...(others.get(ownerDeviceId) ?? []), libelle]);
  return Array.from(others, ([code, printers]) => ({ code, printers }));
}

/**
 * This register stands where the other one stood, and goes by its code: so the back office's catalogue and the other
 * registers name the printers that hang here now, and what waits for them finds its way. Its own printers come along.
 */
export async function takePlaceOf({ code }: OtherRegister): Promise<void> {
  await formerDeviceCodes.noteCurrent();
  await setDeviceCode(code);
  await ImprimanteIntegreeService.dedoublonner();
}
