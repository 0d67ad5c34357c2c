import { BackupSyncService } from '../../backup/BackupSyncService';
import { SorvakCloudService } from '../../cloud/SorvakCloudService';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { createQueue } from '../../platform/createQueue';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { MultiCaisseDiscoveryService } from '../transport/MultiCaisseDiscoveryService';
import { MeshForegroundService } from './MeshForegroundService';
import { type ConfigurationBo, lireConfigurationBo } from './MultiCaisseConfigurationBo';

/** From when the register kept the switch itself. */
const FORMER_KEYS = ['@quillora_multicaisse_enabled', '@quillora_multicaisse_server_ip'];

const { getConfiguration } = ConfigurationManagerService;

type Requests = {
  readonly onConnectRequested: () => void;
  readonly onDisconnectRequested: () => void;
  readonly onListenStartRequested: () => void;
  readonly onListenStopRequested: () => void;
  readonly onMeshCloseRequested: () => void;
};

export type ChangementBo = 'active' | 'desactive' | 'adresse';

/** Whether this register works with others, as the back office decides, and how it presents itself to them. */
export class MultiCaisseSettingsStore {
  enabled = false;
  /** Set by hand in the back office, for a network on which registers don't find each other. */
  serverIp: string | null = null;
  deviceId: string | null = null;
  pairedBl: string | null = null;
  isInitialised = false;
  readonly #requests: Requests;
  #announced: string | null = null;
  #followsForeground = false;
  /** Decisions are carried out one after the other. */
  readonly #inTurn = createQueue();

  constructor(requests: Requests) {
    this.#requests = requests;
  }

  /** The register's number, by which its sales are told from those of the others. */
  get codeCaisse(): string | null {
    return getConfiguration('code_caisse') || null;
  }

  get deviceName(): string | null {
    const name = this.codeCaisse ?? this.deviceId;
    return name && `Caisse ${name}`;
  }

  get secret(): string | null {
    const secret = (platform.settings.meshSecret ?? '').toLowerCase();
    return /^[0-9a-f]{64}$/.test(secret) ? secret : null;
  }

  /** Only a register that shares everything with the back office has the same catalogue as the others. */
  async isMultiCaisseAllowed(): Promise<boolean> {
    try {
      const tier = await SorvakCloudService.getBoSyncTier();
      if (tier === 'full') return true;
      console.info(`[MultiCaisse] Désactivé : tier BO non full (tier actuel: ${tier})`);
    } catch (error) {
      console.warn('[MultiCaisse] Impossible de vérifier le tier BO, connexion bloquée:', messageOf(error));
    }
    return false;
  }

  /** True when the register knows who it is. */
  async ensureIdentity(force = false): Promise<boolean> {
    if (this.deviceId && !force) return true;
    try {
      this.deviceId = await BackupSyncService.getDeviceCode();
      this.pairedBl = await SorvakCloudService.getPairedBl();
    } catch (error) {
      console.warn('[MultiCaisse] Identite de caisse illisible:', messageOf(error));
    }
    return Boolean(this.deviceId);
  }

  init(): Promise<void> {
    return this.#inTurn(async () => {
      try {
        this.#followForeground();
        await platform.keyValue.remove(...FORMER_KEYS);
        const { enabled, serverIp } = this.lireConfigurationBo();
        this.serverIp = serverIp;
        await this.ensureIdentity(true);
        if (enabled && (await this.isMultiCaisseAllowed())) await this.#switchOn();
      } catch (error) {
        console.error('[MultiCaisse] Erreur init:', messageOf(error));
      }
      this.isInitialised = true;
    });
  }

  async getSettings(): Promise<{ enabled: boolean; serverIp: string | null; deviceId: string | null }> {
    const { enabled, serverIp, deviceId } = this;
    return { enabled, serverIp, deviceId };
  }

  lireConfigurationBo(): ConfigurationBo {
    return lireConfigurationBo(getConfiguration);
  }

  lireNomConfiguration(): string | null {
    return getConfiguration('assigned_config_name') || null;
  }

  /** Carries out what the back office decided, and says what changed by it. */
  appliquerConfigurationBo({ enabled, serverIp }: ConfigurationBo): Promise<ChangementBo | null> {
    return this.#inTurn(async () => {
      const isWanted = enabled && (await this.isMultiCaisseAllowed());
      const isMoved = (serverIp || null) !== this.serverIp;
      this.serverIp = serverIp || null;
      if (isWanted !== this.enabled) {
        await (isWanted ? this.#switchOn() : this.#switchOff());
        return isWanted ? 'active' : 'desactive';
      }
      if (!isWanted || !isMoved) return null;
      this.#requests.onDisconnectRequested();
      if (this.serverIp) await this.#dialServer();
      return 'adresse';
    });
  }

  setEnabled(enabled: boolean): Promise<void> {
    return this.#inTurn(async () => {
      if (!enabled) await this.#switchOff();
      else if (await this.isMultiCaisseAllowed()) await this.#switchOn();
    });
  }

  async surRetourPremierPlan(): Promise<void> {
    if (this.enabled) await MeshForegroundService.start();
  }

  /** Tells the others who and where this register is. */
  async announce(): Promise<boolean> {
    const { deviceId, deviceName, pairedBl: bl, codeCaisse } = this;
    const isAnnounced = await MultiCaisseDiscoveryService.publish({ deviceId, deviceName, bl, codeCaisse });
    this.#announced = isAnnounced ? this.#presentation() : null;
    return isAnnounced;
  }

  /** Does it again if the register has another place or number since, or the last time failed. */
  async announceAnew(): Promise<void> {
    if (this.#announced !== this.#presentation()) await this.announce();
  }

  #presentation(): string {
    return JSON.stringify([this.deviceId, this.deviceName, this.pairedBl]);
  }

  async #switchOn(): Promise<void> {
    this.enabled = true;
    if (!this.secret)
      console.warn(
        '[MultiCaisse] Secret partage absent ou mal forme (meshSecret) : aucune caisse ne se liera',
      );
    await MeshForegroundService.start();
    // Since the start it may have been paired, or have taken the place of a lost register.
    await this.ensureIdentity(true);
    this.#requests.onListenStartRequested();
    await this.announce();
    MultiCaisseDiscoveryService.start('maillage');
    if (this.serverIp) await this.#dialServer();
  }

  async #switchOff(): Promise<void> {
    this.enabled = false;
    await MeshForegroundService.stop();
    this.#requests.onListenStopRequested();
    this.#requests.onDisconnectRequested();
    this.#requests.onMeshCloseRequested();
    await MultiCaisseDiscoveryService.unpublish();
    MultiCaisseDiscoveryService.stop('maillage');
  }

  async #dialServer(): Promise<void> {
    await this.ensureIdentity();
    this.#requests.onConnectRequested();
  }

  #followForeground(): void {
    if (this.#followsForeground) return;
    this.#followsForeground = true;
    platform.foreground.onChange((isActive) => {
      if (isActive) void this.surRetourPremierPlan();
    });
  }
}
