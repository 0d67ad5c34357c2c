import { formerDeviceCodes } from '../../cloud/client/formerDeviceCodes';
import { RealmService } from '../../data/RealmService';
import { ImprimanteIntegreeService } from '../../printing/ImprimanteIntegreeService';
import { getDeviceCode } from '../cloud/deviceCode';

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

/** This register stands where the other one stood: its printers hang here now. */
export async function takePlaceOf({ code }: OtherRegister): Promise<void> {
  await formerDeviceCodes.note(code);
  await ImprimanteIntegreeService.dedoublonner();
}
