import { ConfigurationManagerService } from '../data/ConfigurationManagerService';

/** By which the sales of this register are told from those of the others. */
export function codeCaisse(): number {
  return Number.parseInt(ConfigurationManagerService.getConfiguration('code_caisse') ?? '', 10) || 1;
}
