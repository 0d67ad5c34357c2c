import { createQueue } from '../../platform/createQueue';
import type { Announcement, FoundService } from '../../platform/Discovery';
import { Emitter } from '../../platform/Emitter';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { steadyInterval } from '../../platform/time/steadyInterval';
import {
  type DiscoveredService,
  dedupeByDeviceId,
  isCompatible,
  normalizeService,
  PROTOCOL_VERSION,
} from './MultiCaisseDiscoveryProtocol';

const SERVICE_TYPE = 'quillora';
const MESH_PORT = 8301;
/** How often it is asked anew who is there. */
const REARM_SECONDS = 30;
/** What a new search reports as gone right after its start is only being found again. */
const REARM_WINDOW_MS = 5000;
/** A machine that lost its power says no goodbye. */
const FORGET_MS = 60_000;

type Owner = 'maillage' | 'afficheur';
type Device = {
  readonly deviceId: string | null | undefined;
  readonly deviceName?: string | null;
  readonly bl?: string | null;
};
type Register = Device & { readonly codeCaisse?: string | number | null };
type Display = Device & { readonly port: number; readonly protocolVersion: number | string };
type Now = { readonly now?: number };
type Events = { resolved: DiscoveredService };

const keyOf = ({ name, deviceId, host }: DiscoveredService) => name ?? deviceId ?? host;

/** Finds the registers, hubs and customer displays on the local network and announces this device to them. */
class Discovery {
  private readonly _entries = new Map<
    string,
    { readonly service: DiscoveredService; readonly seenAt: number }
  >();
  private readonly _proprietaires = new Set<Owner>();
  private readonly _motifsEcartesTraces = new Map<string, string>();
  private readonly _events = new Emitter<Events>();
  private _rearmageJusqua = 0;
  private _stopRearming: (() => void) | undefined;
  private _endSearch: (() => void) | undefined;
  private _withdraw: (() => Promise<void>) | undefined;
  /** Announcements and withdrawals go one after the other. */
  private readonly _inTurn = createQueue();

  /** Searches for as long as one owner wants it. */
  start(owner: Owner = 'maillage'): void {
    this._proprietaires.add(owner);
    if (!this._endSearch) this._search();
    this._stopRearming ??= steadyInterval(() => {
      this._rearmageJusqua = Date.now() + REARM_WINDOW_MS;
      this._search();
    }, REARM_SECONDS);
  }

  stop(owner: Owner = 'maillage'): void {
    this._proprietaires.delete(owner);
    if (this._proprietaires.size > 0) return;
    this._stopRearming?.();
    this._stopRearming = undefined;
    this._rearmageJusqua = 0;
    this._endSearch?.();
    this._endSearch = undefined;
  }

  /** Announces this register to the others; false when that isn't possible. */
  publish({ deviceId, deviceName, bl, codeCaisse }: Register): Promise<boolean> {
    const txt = {
      role: 'peer',
      protocolversion: String(PROTOCOL_VERSION),
      codecaisse: String(codeCaisse ?? ''),
    };
    return this._announce({ deviceId, deviceName, bl }, MESH_PORT, txt, 'Annonce impossible:');
  }

  /** Announces this device as a screen that faces the guest. */
  publishDisplay({ port, protocolVersion, ...device }: Display): Promise<boolean> {
    const txt = { role: 'display', displayprotocol: String(protocolVersion) };
    return this._announce(device, port, txt, 'Annonce de l afficheur impossible:');
  }

  unpublish(): Promise<void> {
    return this._inTurn(() => this._takeBack());
  }

  /** Hears of every service as it is found, also of those that this register can't use. Returns the end of it. */
  onServiceResolved(listener: (service: DiscoveredService) => void): () => void {
    return this._events.on('resolved', listener);
  }

  /** All that were heard of lately. */
  getRawServices({ now = Date.now() }: Now = {}): DiscoveredService[] {
    for (const [key, { seenAt }] of this._entries) if (now - seenAt > FORGET_MS) this._forget(key);
    return dedupeByDeviceId([...this._entries.values()].map(({ service }) => service));
  }

  /** Those that this register may link to. */
  getServices({
    pairedBl = null,
    now,
  }: Now & { readonly pairedBl?: string | null } = {}): DiscoveredService[] {
    return this.getRawServices({ now }).filter((service) => {
      if (isCompatible(service, { pairedBl })) return true;
      this._tellRefusal(service, pairedBl);
      return false;
    });
  }

  findDisplay(displayDeviceId: string | null | undefined, options: Now = {}): DiscoveredService | null {
    if (!displayDeviceId) return null;
    const isIt = ({ role, deviceId, ip }: DiscoveredService) =>
      role === 'display' && deviceId === displayDeviceId && ip !== null;
    return this.getRawServices(options).find(isIt) ?? null;
  }

  private _search(): void {
    this._endSearch?.();
    this._endSearch = undefined;
    try {
      this._endSearch = platform.discovery.search(SERVICE_TYPE, {
        found: (found) => this._hearOf(found),
        gone: (name) => {
          if (Date.now() >= this._rearmageJusqua) this._forget(name);
        },
        error: (error) => console.warn('[MultiCaisseDecouverte] Erreur du resolveur mDNS:', messageOf(error)),
      });
    } catch (error) {
      console.warn('[MultiCaisseDecouverte] Scan impossible:', messageOf(error));
    }
  }

  private _hearOf(found: FoundService): void {
    try {
      const service = normalizeService(found);
      const key = keyOf(service);
      if (key === null) return;
      this._entries.set(key, { service, seenAt: Date.now() });
      this._events.emit('resolved', service);
    } catch (error) {
      console.warn('[MultiCaisseDecouverte] Service illisible:', messageOf(error));
    }
  }

  private _forget(key: string): void {
    this._entries.delete(key);
    this._motifsEcartesTraces.delete(key);
  }

  private _tellRefusal(service: DiscoveredService, pairedBl: string | null): void {
    const key = keyOf(service);
    const reason = reasonAgainst(service, pairedBl);
    if (key !== null && this._motifsEcartesTraces.get(key) === reason) return;
    if (key !== null) this._motifsEcartesTraces.set(key, reason);
    console.warn(`[MultiCaisseDecouverte] Service ecarte (${service.deviceName ?? key ?? '?'}) : ${reason}`);
  }

  private async _announce(
    { deviceId, deviceName, bl }: Device,
    port: number,
    said: Announcement['txt'],
    failure: string,
  ): Promise<boolean> {
    if (!deviceId) return false;
    const txt = { ...said, deviceid: deviceId, devicename: deviceName || deviceId, ...(bl && { bl }) };
    return this._inTurn(async () => {
      // The network only takes note of a change once the old announcement has gone.
      await this._takeBack();
      try {
        const name = `Quillora ${deviceId}`;
        this._withdraw = await platform.discovery.announce({ name, type: SERVICE_TYPE, port, txt });
        return true;
      } catch (error) {
        console.warn(`[MultiCaisseDecouverte] ${failure}`, messageOf(error));
        return false;
      }
    });
  }

  private async _takeBack(): Promise<void> {
    const withdraw = this._withdraw;
    this._withdraw = undefined;
    try {
      await withdraw?.();
    } catch (error) {
      console.warn('[MultiCaisseDecouverte] Retrait de l annonce impossible:', messageOf(error));
    }
  }
}

function reasonAgainst(
  { role, ip, protocolVersion, bl }: DiscoveredService,
  pairedBl: string | null,
): string {
  if (role === 'display') return 'afficheur client (hors maillage)';
  if (!ip) return 'aucune adresse IPv4 exploitable (probablement resolu en IPv6 seul)';
  if (protocolVersion !== PROTOCOL_VERSION)
    return `version de protocole incompatible (reçue ${protocolVersion ?? Number.NaN}, attendue ${PROTOCOL_VERSION})`;
  if (bl && pairedBl) return `point de vente different (service ${bl}, caisse ${pairedBl})`;
  return `point de vente inconnu (service ${bl ?? 'aucun'}, caisse ${pairedBl ?? 'aucun'})`;
}

export const MultiCaisseDiscoveryService = new Discovery();
