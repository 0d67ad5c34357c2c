import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { DefaultConfigService } from '../data/DefaultConfigService';
import { InitializationService } from '../data/InitializationService';
import { ModePaiementService } from '../data/ModePaiementService';
import { ProfilTaxeService } from '../data/taxes/ProfilTaxeService';
import { TaxeService } from '../data/taxes/TaxeService';
import { UserInitializationService } from '../operators/UserInitializationService';
import { UserService } from '../operators/UserService';

/** Gives the register all that it needs to sell in this country. What it has already stays as it is. */
export async function createConfiguration(pays: 'CH' | 'FR'): Promise<void> {
  DefaultConfigService.initializeDefaultConfigurations();
  await InitializationService.initializeDefaults();
  // Refused once something was sold: the register then keeps its country.
  await InitializationService.appliquerPaysEtDevise(pays);
  const { pays: kept } = ConfigurationManagerService.getGeneralSettings();
  await TaxeService.initializeDefaultTaxes(kept);
  await ProfilTaxeService.initializeDefaultProfils(kept);
  await ModePaiementService.initializeDefaultModes();
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  // Never while somebody can log in: it would take the manager's PIN away.
  if (!UserService.getAllUsers().some(({ actif }) => actif))
    UserInitializationService.createDefaultAdminUser();
}
