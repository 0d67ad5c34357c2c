import { messageOf } from '../../platform/messageOf';
import type { TcpSocket } from '../../platform/Tcp';
import { whoMakesRoom } from '../../platform/whoMakesRoom';
import { normaliserCodeCaisse } from '../sync/ticketNumeros';
import type { MeshFrame, SentFrame } from '../transport/MeshFrame';
import { type DiscoveredService, MESH_PORT } from '../transport/MultiCaisseDiscoveryProtocol';
import {
  type LinkOptions,
  type LinkState,
  type MeshIdentity,
  MultiCaisseLink,
  type RefusalReason,
} from '../transport/MultiCaisseLink';
import { STRANGERS } from '../transport/MultiCaisseServer';

const REFUSALS = 50;

/** `code`: two registers have the same number. */
export type Refusal = RefusalReason | 'code';

type Owner = {
  readonly identity: MeshIdentity;
  readonly getWipeEpoch: () => number;
  /** Whether the mesh is on: without it nobody is dialled again. */
  readonly isOn: () => boolean;
  /** The address set by hand, if there is one. */
  readonly getServerIp: () => string | null;
  /** Where a hub is announced, registers don't link to each other. */
  readonly isHubAnnounced: () => boolean;
  readonly onFrame: (frame: MeshFrame, link: MultiCaisseLink) => void;
  /** The link to a device stands. */
  readonly onLinked: (link: MultiCaisseLink) => void;
  /** No connection reaches this device any more. */
  readonly onLost: (deviceId: string) => void;
  readonly onManualChange: (state: LinkState) => void;
};

/** Every connection to another register or the hub; one of them for each device. */
export class MeshLinks {
  /** By the device at the other end. */
  readonly registered = new Map<string, MultiCaisseLink>();
  /** Why the registers that aren't linked were refused last. */
  readonly refusals = new Map<string, Refusal>();
  readonly #actifs = new Set<MultiCaisseLink>();
  readonly #refusedCodes = new Set<string>();
  readonly #owner: Owner;

  constructor(owner: Owner) {
    this.#owner = owner;
  }

  get connected(): boolean {
    return [...this.#actifs].some(({ connected }) => connected);
  }

  get manual(): MultiCaisseLink | undefined {
    return [...this.#actifs].find(({ manuel }) => manuel);
  }

  get hub(): MultiCaisseLink | undefined {
    return [...this.registered.values()].find(({ remoteRole }) => remoteRole === 'hub');
  }

  /** The links to other registers. */
  get peers(): MultiCaisseLink[] {
    return [...this.registered.values()].filter(({ remoteRole }) => remoteRole !== 'hub');
  }

  /** Dials the address that was set by hand. */
  connectManual(): void {
    const ip = this.#owner.getServerIp();
    if (!ip || !this.#owner.isOn()) return;
    const existing = this.manual;
    const link =
      existing ??
      this.#make({ ip, canReconnect: () => this.#owner.isOn() && this.#owner.getServerIp() !== null });
    link.ip = ip;
    link.manuel = true;
    link.dial();
  }

  disconnectManual(): void {
    const link = this.manual;
    if (link) this.#end(link);
    else this.#owner.onManualChange({ connected: false });
  }

  accept(socket: TcpSocket): void {
    if (this.#owner.isHubAnnounced()) {
      try {
        socket.destroy();
      } catch (error) {
        console.warn(
          '[MultiCaisse] Erreur fermeture socket entrante refusee (concentrateur annonce):',
          messageOf(error),
        );
      }
      return;
    }
    const strangers = [...this.#actifs].filter((link) => link.entrant && !link.authenticated);
    if (strangers.length >= STRANGERS) this.#end(whoMakesRoom(strangers, ({ remoteIp }) => remoteIp)!);
    this.#make({}).adopt(socket);
  }

  /** Dials these devices unless a link to them stands. Working links to others stay, unless `force` is given. */
  syncTargets(targets: readonly DiscoveredService[], { force = false } = {}): void {
    const wanted = new Map(targets.map(({ deviceId, ip }) => [deviceId, ip]));
    for (const link of [...this.#actifs]) {
      if (link.cibleDeviceId === null) continue;
      const isWanted = wanted.has(link.cibleDeviceId);
      // A router that was restarted gives out other addresses: the old one would be dialled for ever.
      const hasMoved = isWanted && !link.connected && wanted.get(link.cibleDeviceId) !== link.ip;
      if (hasMoved || (!isWanted && (force || !link.authenticated))) this.#end(link);
    }
    const linked = new Set<string | null>(this.registered.keys());
    for (const { cibleDeviceId, manuel, remoteDeviceId } of this.#actifs)
      linked.add(manuel ? remoteDeviceId : cibleDeviceId);
    for (const { deviceId, ip, port } of targets) {
      if (!deviceId || linked.has(deviceId)) continue;
      const link = this.#make({ ip, port: port ?? MESH_PORT, canReconnect: this.#owner.isOn });
      link.cibleDeviceId = deviceId;
      link.dial();
    }
  }

  /** With a hub, registers don't dial each other. */
  closeIncoming(): void {
    for (const link of [...this.#actifs]) if (link.entrant) this.#end(link);
  }

  closeAll(): void {
    this.refusals.clear();
    for (const link of [...this.#actifs]) this.#end(link);
  }

  /** To all other registers: by the hub alone where there is one. True when somebody got it. */
  send(frame: SentFrame): boolean {
    const { hub } = this;
    if (hub) return hub.send(frame);
    if (this.#owner.isHubAnnounced()) return false;
    const written = [...this.#actifs].map((link) => link.authenticated && link.send(frame));
    return written.includes(true);
  }

  sendTo(deviceId: string, frame: SentFrame): boolean {
    return this.registered.get(deviceId)?.send(frame) ?? false;
  }

  sendViaHub(frame: SentFrame): boolean {
    return this.hub?.send(frame) ?? false;
  }

  #make(options: Partial<LinkOptions>): MultiCaisseLink {
    const { identity, getWipeEpoch, onFrame } = this.#owner;
    const link: MultiCaisseLink = new MultiCaisseLink({
      port: MESH_PORT,
      identity,
      getWipeEpoch,
      onMessage: (frame) => onFrame(frame, link),
      onStateChange: (state) => this.#hear(link, state),
      ...options,
    });
    this.#actifs.add(link);
    return link;
  }

  #hear(link: MultiCaisseLink, state: LinkState): void {
    if (link.manuel) this.#owner.onManualChange(state);
    if (state.connected) {
      if (!state.authenticated) return;
      this.#register(link);
      if (this.#isRegistered(link)) this.#owner.onLinked(link);
      return;
    }
    // An outgoing link that dropped dials again by itself.
    if (state.rejected || link.entrant) this.#actifs.delete(link);
    if (state.rejected && state.reason) this.#noteRefusal(link.refusedDeviceId, state.reason);
    this.#unregister(link);
  }

  #isRegistered(link: MultiCaisseLink): boolean {
    return link.connected && this.registered.get(link.remoteDeviceId ?? '') === link;
  }

  /** Of several links to one device one stays, the same at both ends. */
  #register(link: MultiCaisseLink): void {
    const id = link.remoteDeviceId;
    if (!id) {
      console.warn('[MultiCaisse] Lien authentifie sans identite distante, non enregistre');
      this.#end(link);
      return;
    }
    if (this.#hasTakenCode(link)) {
      this.#noteRefusal(id, 'code');
      this.#end(link);
      return;
    }
    const former = this.registered.get(id);
    if (former && former !== link && former.connected) {
      const isKept = former.entrant !== link.entrant && link.entrant === this.#isDialledByOther(id);
      this.#end(isKept ? former : link);
      if (!isKept) return;
    } else if (former && former !== link) this.#end(former);
    this.registered.set(id, link);
    this.refusals.delete(id);
  }

  /** Anybody may call himself by the name of a register: only so many are remembered. */
  #noteRefusal(deviceId: string | null, reason: Refusal): void {
    if (deviceId && (this.refusals.has(deviceId) || this.refusals.size < REFUSALS))
      this.refusals.set(deviceId, reason);
  }

  /** Between two registers the connection counts that the lesser name dialled. */
  #isDialledByOther(id: string): boolean {
    return id < (this.#owner.identity.deviceId ?? '');
  }

  /** Two registers with one code would give the same numbers to their sales. */
  #hasTakenCode({ remoteCodeCaisse, remoteDeviceId, remoteDeviceName }: MultiCaisseLink): boolean {
    const code = normaliserCodeCaisse(remoteCodeCaisse);
    if (code === null) return false;
    const isTaken =
      code === normaliserCodeCaisse(this.#owner.identity.codeCaisse) ||
      [...this.registered].some(
        ([id, link]) => id !== remoteDeviceId && normaliserCodeCaisse(link.remoteCodeCaisse) === code,
      );
    const known = `${remoteDeviceId} ${code}`;
    if (isTaken && !this.#refusedCodes.has(known))
      console.warn(`[MultiCaisse] ${remoteDeviceName} refusee : le code caisse ${code} est deja pris`);
    if (isTaken) this.#refusedCodes.add(known);
    else this.#refusedCodes.delete(known);
    return isTaken;
  }

  #isOwnCodeTaken(): boolean {
    const own = normaliserCodeCaisse(this.#owner.identity.codeCaisse);
    return [...this.#refusedCodes].some((known) => known.endsWith(` ${own}`));
  }

  #end(link: MultiCaisseLink): void {
    this.#actifs.delete(link);
    link.close(true);
  }

  #unregister(link: MultiCaisseLink): void {
    const id = link.remoteDeviceId;
    if (!id) return;
    const wasRegistered = this.registered.get(id) === link;
    if (wasRegistered) this.registered.delete(id);
    const isReached = [...this.#actifs].some(
      (other) => other !== link && other.remoteDeviceId === id && other.connected,
    );
    if (isReached) return;
    // Who shares this register's number may be linked there: then this one is sent away without a word.
    if (this.#isOwnCodeTaken()) this.#noteRefusal(id, 'code');
    this.#owner.onLost(id);
    // Where it leads to a register that was found in another way, too, the address was given up for that.
    if (wasRegistered && !this.manual) this.connectManual();
  }
}
