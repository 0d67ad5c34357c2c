import { readSetting } from '../../data/settings/readSetting';
import { packFiscal } from '../../data/taxes/packFiscal';

/** What restaurants charge in the register's country: 8.1 and 2.6 % in Switzerland, 10 and 5.5 % in France. */
export function tauxDuPack(mode: 'sur_place' | 'emporte'): number {
  const { taxes, profils } = packFiscal(readSetting('pays'));
  const normal = profils.find(({ idKey }) => idKey === 'profilNormal')!;
  const regle = normal.regles.find(({ condition }) => condition === mode)!;
  return taxes.find(({ code }) => code === regle.taxeCode)!.taux;
}
