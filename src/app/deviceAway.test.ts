/*
 * Takes one register through three stages: set up and logged in, cut off from its device, and
 * opened again. One bundle of reads is taken before the loss and once more during it, and the two
 * are compared as a whole, so a read that came to need the open database would show as a
 * difference. Two writers are then tried without the device, and one of them again after
 * `RealmService.init()`. The first bundle has to be taken before `loseDevice()`, as it is the
 * yardstick for the second.
 */
import { expect, test } from 'vitest';
import { restaurantSuisse } from '../../fakes/configurator/restaurantSuisse';
import { BarcodeService } from '../catalogue/BarcodeService';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { InitializationService } from '../data/InitializationService';
import { DeviseService } from '../data/money/DeviseService';
import { RealmService } from '../data/RealmService';
import { ProfilTaxeService } from '../data/taxes/ProfilTaxeService';
import { TaxeService } from '../data/taxes/TaxeService';
import { i18n } from '../i18n/i18n';
import { ConfigurationService } from '../onboarding/import/ConfigurationService';
import { AuthService } from '../operators/AuthService';
import { UserService } from '../operators/UserService';
import { railData } from '../sale/rail/railData';
import { createArticleSearch } from '../sale/search/createArticleSearch';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister } from '../testing/freshRegister';
import { TicketService } from '../tickets/TicketService';
import { routeAfterData } from './start/routeAfterData';

test('whatever only reads answers without the device as before; a writer says no until it is back', async () => {
  expectConsole('Realm est fermé, réinitialisation...');
  const register = await freshRegister();
  await ConfigurationService.saveConfigurationToRealm(restaurantSuisse);
  const [claire] = UserService.getAllUsers().filter(({ prenom }) => prenom === 'Claire');
  UserService.setDallasBadge(claire!.id, '1F09');
  await AuthService.login(claire!);
  // Takes the first hit that has a barcode at all, so that the lookup by barcode below is asked
  // for a code that is in the catalogue.
  const [scanned] = createArticleSearch()('eau').filter(({ codesBarre }) => codesBarre?.length);

  const [{ code } = { code: '' }] = TaxeService.getAllTaxes();

  // A function, so that each call reads everything anew. A record that isn't found becomes
  // undefined through `?.` instead of throwing here.
  const ask = async () => ({
    header: ConfigurationManagerService.getHeaderConfigurations(),
    general: ConfigurationManagerService.getGeneralSettings(),
    found: createArticleSearch()('pizza').map(({ libelle }) => libelle),
    scanned: BarcodeService.findArticleByBarcode(scanned?.codesBarre?.[0])?.libelle,
    operators: UserService.getAllUsers(),
    groups: UserService.getAllGroups().map(({ id, permissions }) => [id, permissions.length]),
    badge: UserService.getUserByDallasBadge('1F09')?.nom,
    mayConfigure: AuthService.hasPermission('CONFIGURATION_MODIFIER'),
    isAdmin: AuthService.isAdmin(),
    rail: railData(),
    taxe: TaxeService.getTaxeByCode(code)?.taux,
    profil: ProfilTaxeService.getProfilByNom('Normal')?.id,
    devise: DeviseService.getDefaultDevise()?.code,
    isLocked: InitializationService.isDeviseLocked(),
    screen: await routeAfterData(),
  });
  const before = await ask();
  expect(before).toMatchObject({ badge: 'Rochat', mayConfigure: true, isLocked: false, screen: 'login' });
  // Two missing answers would also be equal, and the comparison below would prove nothing. This
  // lists the entries that are null or undefined by name; false and empty lists pass.
  expect(Object.entries(before).filter(([, answer]) => answer === undefined || answer === null)).toEqual([]);

  await register.loseDevice();
  expect(await ask()).toEqual(before);

  expectConsole('Realm est fermé. Réinitialisez');
  // The same change is refused while the device is away and accepted after `init()`, so the
  // refusal is down to the device and not to the setting.
  const rename = () => ConfigurationManagerService.updateConfiguration('nom_entreprise', 'Nouveau');
  expect(rename()).toBe(false);
  const payment = { ticketId: '1', paiementId: '1', newModePaiementId: '1' };
  const refusal = await TicketService.changeTicketPaymentMode(payment);
  expect(refusal).toEqual({ success: false, error: i18n.t('device.cannotStore') });
  await RealmService.init();
  expect(rename()).toBe(true);
  await register.close();
});
