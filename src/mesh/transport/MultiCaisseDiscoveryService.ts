/*
 * Keeps a list of the machines heard on the local network and holds at most one announcement of
 * this device. A search runs while at least one owner wants it and is renewed at intervals; what
 * it finds is normalized, stored with the time and passed to listeners. Readers get the stored
 * records, and reading is also what drops those grown too old. Publishing and withdrawing share
 * one queue, so that each change starts from a settled state.
 */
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
  MESH_PORT,
  normalizeService,
  PROTOCOL_VERSION,
} from './MultiCaisseDiscoveryProtocol';

const SERVICE_TYPE = 'quillora';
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

/**
 * The name comes first because a goodbye gives nothing but a name, and that has to match the key
 * of the entry.
 */
const keyOf = ({ name, deviceId, host }: DiscoveredService) => name ?? deviceId ?? host;

/** Finds the registers, hubs and customer displays on the local network and announces this device to them. */
class Discovery {
  readonly #entries = new Map<string, { readonly service: DiscoveredService; readonly seenAt: number }>();
  /**
   * A set, so an owner that starts twice still needs only one stop.
   */
  readonly #proprietaires = new Set<Owner>();
  /**
   * The last reason told for each key. getServices is called over and over, and without this every
   * call would log the same refusals.
   */
  readonly #motifsEcartesTraces = new Map<string, string>();
  readonly #events = new Emitter<Events>();
  /**
   * Until this time goodbyes are ignored; 0 means that they count at once.
   */
  #rearmageJusqua = 0;
  #stopRearming: (() => void) | undefined;
  #endSearch: (() => void) | undefined;
  /**
   * Takes back the announcement that stands; undefined when there is none.
   */
  #withdraw: (() => Promise<void>) | undefined;
  /** Announcements and withdrawals go one after the other. */
  readonly #inTurn = createQueue();

  /** Searches for as long as one owner wants it. */
  start(owner: Owner = 'maillage'): void {
    this.#proprietaires.add(owner);
    // Also true after a search that couldn't be started, so another start tries again, as does
    // each renewal.
    if (!this.#endSearch) this.#search();
    this.#stopRearming ??= steadyInterval(() => {
      // Set before the search begins, so that even a goodbye it reports immediately falls within
      // the window. A renewal at 30 s shields the entries until 35 s.
      this.#rearmageJusqua = Date.now() + REARM_WINDOW_MS;
      this.#search();
    }, REARM_SECONDS);
  }

  /**
   * Ends the search with its last owner. The entries stay, and can be read until they are too old.
   */
  stop(owner: Owner = 'maillage'): void {
    this.#proprietaires.delete(owner);
    if (this.#proprietaires.size > 0) return;
    this.#stopRearming?.();
    this.#stopRearming = undefined;
    this.#rearmageJusqua = 0;
    this.#endSearch?.();
    this.#endSearch = undefined;
  }

  /** Announces this register to the others; false when that isn't possible. */
  publish({ deviceId, deviceName, bl, codeCaisse }: Register): Promise<boolean> {
    const txt = {
      role: 'peer',
      protocolversion: String(PROTOCOL_VERSION),
      codecaisse: String(codeCaisse ?? ''),
    };
    return this.#announce({ deviceId, deviceName, bl }, MESH_PORT, txt, 'Annonce impossible:');
  }

  /** Announces this device as a screen that faces the guest. */
  publishDisplay({ port, protocolVersion, ...device }: Display): Promise<boolean> {
    // The version goes under a key of its own, not protocolversion, so a display that is found has
    // a null protocolVersion.
    const txt = { role: 'display', displayprotocol: String(protocolVersion) };
    return this.#announce(device, port, txt, 'Annonce de l afficheur impossible:');
  }

  unpublish(): Promise<void> {
    // Queued, so it can't overtake an announcement still under way and leave that one standing.
    return this.#inTurn(() => this.#takeBack());
  }

  /** Hears of every service as it is found, also of those that this register can't use. Returns the end of it. */
  onServiceResolved(listener: (service: DiscoveredService) => void): () => void {
    return this.#events.on('resolved', listener);
  }

  /** All that were heard of lately. */
  getRawServices({ now = Date.now() }: Now = {}): DiscoveredService[] {
    // No timer does this, so an old entry stays in memory until the next read. An age of exactly
    // 60 s is still accepted.
    for (const [key, { seenAt }] of this.#entries) if (now - seenAt > FORGET_MS) this.#forget(key);
    // A device that changed its name is stored under two keys; this makes one record of it.
    return dedupeByDeviceId([...this.#entries.values()].map(({ service }) => service));
  }

  /** Those that this register may link to. */
  getServices({
    pairedBl = null,
    now,
  }: Now & { readonly pairedBl?: string | null } = {}): DiscoveredService[] {
    // Records are filtered at each call and not when they are heard, so a register that is paired
    // to another place sees the right ones without a new search.
    return this.getRawServices({ now }).filter((service) => {
      if (isCompatible(service, { pairedBl })) return true;
      this.#tellRefusal(service, pairedBl);
      return false;
    });
  }

  findDisplay(displayDeviceId: string | null | undefined, options: Now = {}): DiscoveredService | null {
    if (!displayDeviceId) return null;
    // Neither place nor protocol version is compared here: the caller already knows which display
    // it wants.
    const isIt = ({ role, deviceId, ip }: DiscoveredService) =>
      role === 'display' && deviceId === displayDeviceId && ip !== null;
    return this.getRawServices(options).find(isIt) ?? null;
  }

  #search(): void {
    // Ended and cleared first: two searches would report everything twice, and if the new one
    // fails, the empty field lets start try again.
    this.#endSearch?.();
    this.#endSearch = undefined;
    try {
      this.#endSearch = platform.discovery.search(SERVICE_TYPE, {
        found: (found) => this.#hearOf(found),
        gone: (name) => {
          if (Date.now() >= this.#rearmageJusqua) this.#forget(name);
        },
        error: (error) => console.warn('[MultiCaisseDecouverte] Erreur du resolveur mDNS:', messageOf(error)),
      });
    } catch (error) {
      console.warn('[MultiCaisseDecouverte] Scan impossible:', messageOf(error));
    }
  }

  #hearOf(found: FoundService): void {
    try {
      const service = normalizeService(found);
      const key = keyOf(service);
      if (key === null) return;
      // Stored before the event goes out, so a listener that reads the list finds the service in
      // it. Hearing a machine again replaces its record and renews its time.
      this.#entries.set(key, { service, seenAt: Date.now() });
      this.#events.emit('resolved', service);
    } catch (error) {
      console.warn('[MultiCaisseDecouverte] Service illisible:', messageOf(error));
    }
  }

  #forget(key: string): void {
    this.#entries.delete(key);
    // Should the machine come back and still not fit, the reason is told anew.
    this.#motifsEcartesTraces.delete(key);
  }

  #tellRefusal(service: DiscoveredService, pairedBl: string | null): void {
    const key = keyOf(service);
    const reason = reasonAgainst(service, pairedBl);
    // The reason contains the places and versions concerned, so a change in any of them makes a
    // new text and is logged once more.
    if (key !== null && this.#motifsEcartesTraces.get(key) === reason) return;
    if (key !== null) this.#motifsEcartesTraces.set(key, reason);
    console.warn(`[MultiCaisseDecouverte] Service ecarte (${service.deviceName ?? key ?? '?'}) : ${reason}`);
  }

  async #announce(
    { deviceId, deviceName, bl }: Device,
    port: number,
    said: Announcement['txt'],
    failure: string,
  ): Promise<boolean> {
    // Refused before it joins the queue, so an announcement that already stands is left alone.
    if (!deviceId) return false;
    // An empty place is left out altogether. The device name falls back to the id, so others have
    // something to show.
    const txt = { ...said, deviceid: deviceId, devicename: deviceName || deviceId, ...(bl && { bl }) };
    // Withdrawal and announcement share one turn, so nothing comes between them. Calling unpublish
    // here instead would wait for a turn that can't come before this one ends.
    return this.#inTurn(async () => {
      // The network only takes note of a change once the old announcement has gone.
      await this.#takeBack();
      try {
        const name = `Quillora ${deviceId}`;
        this.#withdraw = await platform.discovery.announce({ name, type: SERVICE_TYPE, port, txt });
        return true;
      } catch (error) {
        console.warn(`[MultiCaisseDecouverte] ${failure}`, messageOf(error));
        return false;
      }
    });
  }

  async #takeBack(): Promise<void> {
    const withdraw = this.#withdraw;
    // Cleared before the wait, so the same withdrawal isn't called twice. A failure is only
    // logged, and a new announcement can still follow.
    this.#withdraw = undefined;
    try {
      await withdraw?.();
    } catch (error) {
      console.warn('[MultiCaisseDecouverte] Retrait de l annonce impossible:', messageOf(error));
    }
  }
}

/**
 * Tests in the same order as isCompatible and is called only after that has refused, so what
 * passes the first three checks can only have failed on the place.
 */
function reasonAgainst(
  { role, ip, protocolVersion, bl }: DiscoveredService,
  pairedBl: string | null,
): string {
  if (role === 'display') return 'afficheur client (hors maillage)';
  if (!ip) return 'aucune adresse IPv4 exploitable (probablement resolu en IPv6 seul)';
  if (protocolVersion !== PROTOCOL_VERSION)
    return `version de protocole incompatible (reçue ${protocolVersion ?? Number.NaN}, attendue ${PROTOCOL_VERSION})`;
  // Both places are known and differ. Otherwise at least one is missing, which rules out a
  // register but not a hub.
  if (bl && pairedBl) return `point de vente different (service ${bl}, caisse ${pairedBl})`;
  return `point de vente inconnu (service ${bl ?? 'aucun'}, caisse ${pairedBl ?? 'aucun'})`;
}

/**
 * Everyone has to share this one instance: owners are counted and announcements queued in it, and
 * a second one would know nothing of either.
 */
export const MultiCaisseDiscoveryService = new Discovery();
