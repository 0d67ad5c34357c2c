import { AutoBackupService } from '../../backup/AutoBackupService';
import { SorvakCloudService } from '../../cloud/SorvakCloudService';
import { SeedingService } from '../../cloud/seeding/SeedingService';
import { BoWipeService } from '../../cloud/wipes/BoWipeService';
import { CustomerDisplayBroadcast } from '../../customer_display/CustomerDisplayBroadcast';
import { CustomerDisplaySenderService } from '../../customer_display/CustomerDisplaySenderService';
import { welcomeContent } from '../../customer_display/welcomeContent';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { DefaultConfigService } from '../../data/DefaultConfigService';
import { logFailure } from '../../data/logFailure';
import { updateRatesDaily } from '../../data/money/updateRatesDaily';
import { RealmService } from '../../data/RealmService';
import { followFoundRefunds } from '../../journal/refund/bookFoundRefunds';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { DallasBadgeService } from '../../operators/readers/DallasBadgeService';
import { UserInitializationService } from '../../operators/UserInitializationService';
import { wait } from '../../platform/time/wait';
import { ImprimanteIntegreeService } from '../../printing/ImprimanteIntegreeService';
import { slipOutbox } from '../../printing/slips/slipOutbox';
import { slipQueue } from '../../printing/slips/slipQueue';
import { readTpeModel } from '../../terminals/readTpeModel';
import { TERMINAL_MODELS } from '../../terminals/TERMINAL_MODELS';
import { TpeLogService } from '../../terminals/TpeLogService';
import type { AppScreen } from '../AppScreen';
import { MemoryOptimizationService } from './MemoryOptimizationService';
import { routeAfterData } from './routeAfterData';

const LONGEST_WIPE_CHECK = 5000;

/** Gets the whole register ready, one step after the other, and answers which screen comes first. */
export function checkAuthAndData(): Promise<AppScreen> {
  return logFailure("❌ Erreur lors de l'initialisation ou de la vérification:", async () => {
    await RealmService.init();
    const [isCustomerDisplay, isCatalogLocked] = await Promise.all([
      SorvakCloudService.isCustomerDisplay(),
      SorvakCloudService.isCatalogLockedByBo(),
      SorvakCloudService.backfillPairedBlMarker(),
    ]);
    if (isCustomerDisplay) return 'customerDisplay';
    MemoryOptimizationService.startRuntimeMemoryMonitoring();
    DefaultConfigService.initializeDefaultConfigurations();
    DefaultConfigService.fixExistingConfigurations();
    // Without them no operator that a catalogue brings would count as a manager.
    await UserInitializationService.initializeGroupsAndPermissionsOnly();
    // Before the lock holds: duplicates go away even where the back office owns the catalogue.
    await ImprimanteIntegreeService.dedoublonner();
    ConfigAuthorityService.setCatalogLocked(isCatalogLocked);
    await followBackOffice();
    await AutoBackupService.init();
    await slipQueue.restore();
    await MultiCaisseSyncService.init();
    // Some are for printers of other registers.
    await slipOutbox.send();
    void CustomerDisplaySenderService.init();
    CustomerDisplayBroadcast.updateContent(welcomeContent());
    void connectTerminal();
    await DallasBadgeService.init().catch((error) =>
      console.error('Badge Dallas: initialisation impossible', error),
    );
    TpeLogService.purgeOldLogs(90);
    updateRatesDaily();
    return await routeAfterData();
  });
}

/** Ends what the back office had begun or ordered. The register starts without it if it can't be reached. */
async function followBackOffice(): Promise<void> {
  await SeedingService.resumePendingSeeding().catch(() => {});
  const wiped = BoWipeService.checkPending({ timeoutMs: LONGEST_WIPE_CHECK })
    .catch(() => {})
    .then(() => BoWipeService.applyIfIdle())
    .catch((error) => console.error('[App] effacement BO au demarrage:', error));
  // A sync that goes on comes first, and the start doesn't wait for that.
  await Promise.race([wiped, wait(2 * LONGEST_WIPE_CHECK)]);
}

/** Connects the payment terminal that the register is set up for. */
async function connectTerminal(): Promise<void> {
  followFoundRefunds();
  const { label, driver } = TERMINAL_MODELS[readTpeModel()];
  try {
    await driver.autoConnect(5000, 3, 'app-bootstrap');
  } catch (error) {
    console.error(`TPE ${label}: connexion auto échouée`, error);
  }
}
