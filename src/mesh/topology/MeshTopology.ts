import { messageOf } from '../../platform/messageOf';
import { steadyInterval } from '../../platform/time/steadyInterval';
import type { MeshLinks } from '../links/MeshLinks';
import type { MultiCaisseSettingsStore } from '../settings/MultiCaisseSettingsStore';
import { type DiscoveredService, estNotreHub } from '../transport/MultiCaisseDiscoveryProtocol';
import { MultiCaisseDiscoveryService } from '../transport/MultiCaisseDiscoveryService';
import { deciderTopologie, type TopologieEtat } from './deciderTopologie';

const EVERY_SECONDS = 10;
/** How long a lost hub is given to come back. */
const HUB_GRACE_MS = 60_000;

type Options = {
  readonly settings: MultiCaisseSettingsStore;
  readonly links: MeshLinks;
  /** The hub hasn't come back: what was learnt through it may be outdated. */
  readonly onHubLost: () => void;
  readonly onEvaluated: () => void;
};

const ALONE: TopologieEtat = {
  topologie: null,
  hubVuA: null,
  hubAnnonce: false,
  hubInjoignableDepuis: null,
};

/** Decides again and again whom this register links to, from what the network announces. */
export class MeshTopology {
  etat: TopologieEtat = ALONE;
  readonly #options: Options;
  #stop: (() => void) | undefined;
  /** The number by which the links know this register. */
  #codeCaisse: string | null = null;
  /** When a link to a hub last stood; null once its loss was dealt with. */
  #hubRelieA: number | null = null;

  constructor(options: Options) {
    this.#options = options;
  }

  start(): void {
    if (this.#stop) return;
    this.#codeCaisse = this.#options.settings.codeCaisse;
    this.#stop = steadyInterval(() => void this.evaluate(), EVERY_SECONDS);
    void this.evaluate();
  }

  stop(): void {
    this.#stop?.();
    this.#stop = undefined;
  }

  findHub(): DiscoveredService | undefined {
    const { pairedBl, deviceId } = this.#options.settings;
    return MultiCaisseDiscoveryService.getRawServices().find((service) =>
      estNotreHub(service, { pairedBl, selfDeviceId: deviceId }),
    );
  }

  getServices(): DiscoveredService[] {
    return MultiCaisseDiscoveryService.getServices({ pairedBl: this.#options.settings.pairedBl });
  }

  async evaluate(): Promise<void> {
    const { settings, onEvaluated } = this.#options;
    try {
      if (!settings.enabled) return;
      await this.#followIdentity();
      // Switched off meanwhile.
      if (!settings.enabled) return;
      this.#decide();
      this.#noticeLostHub();
      onEvaluated();
    } catch (error) {
      console.error('[MultiCaisse] Erreur evaluation de la topologie:', messageOf(error));
    }
  }

  #decide(): void {
    const { settings, links } = this.#options;
    const now = Date.now();
    const previous = this.etat;
    const services = this.getServices();
    const isUnreachable = !services.some(({ role }) => role === 'hub') && this.findHub() !== undefined;
    if (!links.hub && isUnreachable) {
      const hubInjoignableDepuis = previous.hubInjoignableDepuis ?? now;
      this.etat = { topologie: 'solo', hubVuA: previous.hubVuA, hubAnnonce: true, hubInjoignableDepuis };
      links.closeIncoming();
      links.syncTargets([], { force: true });
      return;
    }
    let since = links.hub ? null : previous.hubInjoignableDepuis;
    if (!links.hub && previous.topologie === 'etoile') since ??= now;
    const decision = deciderTopologie(
      services,
      { ...previous, hubInjoignableDepuis: since },
      { now, selfDeviceId: settings.deviceId },
    );
    const { topologie, hubVuA, hubAnnonce, hubCible, cibles } = decision;
    const isCutOff = topologie === 'solo' && hubAnnonce;
    this.etat = { topologie, hubVuA, hubAnnonce, hubInjoignableDepuis: isCutOff ? since : null };
    if (hubAnnonce) links.closeIncoming();
    links.syncTargets(hubCible ? [hubCible] : cibles, { force: hubAnnonce });
  }

  #noticeLostHub(): void {
    const now = Date.now();
    if (this.#options.links.hub) this.#hubRelieA = now;
    else if (this.#hubRelieA !== null && now - this.#hubRelieA >= HUB_GRACE_MS) {
      this.#hubRelieA = null;
      this.#options.onHubLost();
    }
  }

  /** The register may have been paired to another place, have taken that of a lost one, or got another number. */
  async #followIdentity(): Promise<void> {
    const { settings, links } = this.#options;
    const { deviceId, pairedBl: former } = settings;
    await settings.ensureIdentity(true);
    // Switched off meanwhile, it isn't to be announced again.
    if (!settings.enabled) return;
    const bl = settings.pairedBl;
    const hasMoved = (bl || null) !== (former || null);
    if (hasMoved)
      console.warn(`[MultiCaisse] Point de vente recale : ${former || 'aucun'} -> ${bl || 'aucun'}`);
    const { codeCaisse } = settings;
    const isRenumbered = codeCaisse !== this.#codeCaisse;
    this.#codeCaisse = codeCaisse;
    if (hasMoved || isRenumbered || settings.deviceId !== deviceId) {
      // The others know it by what it was, and those of the former place have nothing to do with it any more.
      links.closeAll();
      links.connectManual();
    }
    await settings.announceAnew();
  }
}
