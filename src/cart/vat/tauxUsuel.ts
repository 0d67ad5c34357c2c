import { readSetting } from '../../data/settings/readSetting';
import { packFiscal } from '../../data/taxes/packFiscal';
import { TaxeService } from '../../data/taxes/TaxeService';

/** What restaurants charge in the register's country, at the rate that the house has entered for it. */
export function tauxUsuel(mode: 'sur_place' | 'emporte'): number {
  const { taxes, profils } = packFiscal(readSetting('pays'));
  const normal = profils.find(({ idKey }) => idKey === 'profilNormal')!;
  const { taxeCode } = normal.regles.find(({ condition }) => condition === mode)!;
  return (TaxeService.getTaxeByCode(taxeCode) ?? taxes.find(({ code }) => code === taxeCode)!).taux;
}
