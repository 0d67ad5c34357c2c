/*
 * Works out how this register is linked to the others, either as a mesh of peers or through a hub,
 * for display, for port tests and for exchange with the peers. Peer lists received over links are
 * kept by sender and, together with discovered services and live links, feed the health
 * calculation. Each calculation also takes the state left by the one before it, so reading the
 * health moves that state on. With a hub, the mesh state is dropped and just the hub is described.
 */
import { messageOf } from '../../platform/messageOf';
import type { MeshLinks, Refusal } from '../links/MeshLinks';
import { type MeshFrame, nameIn } from '../transport/MeshFrame';
import { type DiscoveredService, MESH_PORT } from '../transport/MultiCaisseDiscoveryProtocol';
import type { MultiCaisseLink } from '../transport/MultiCaisseLink';
import {
  calculerSanteMaillage,
  type EtatCaisse,
  type EtatGlobal,
  type Liaison,
  type ListePairs,
  type SanteCaisse,
  type SanteEtat,
} from './calculerSanteMaillage';
import type { Topologie } from './deciderTopologie';
import { type ResultatSonde, sonderPortTcp } from './sonderPortTcp';

/**
 * Bounds how many entries of one received list are looked at, however long the sender made it.
 */
const LONGEST_LIST = 32;
const PROBE_MS = 3000;

type Concentrateur = Liaison & { readonly relie: boolean };

/** How each other register is linked; with a hub only how the hub is. */
export type MeshHealth = {
  readonly etatGlobal: EtatGlobal;
  readonly caisses: readonly (SanteCaisse & { readonly refus?: Refusal })[];
  readonly concentrateur: Concentrateur | null;
};

export type MeshStatus = {
  readonly topologie: Topologie | null;
  readonly hubAnnonce: boolean;
  readonly peerCount: number;
};

export type TestLiaison = Liaison & { readonly resultat: ResultatSonde | 'adresse_inconnue' };

type Sources = {
  readonly links: MeshLinks;
  readonly getDeviceId: () => string | null;
  readonly getServerIp: () => string | null;
  readonly getTopology: () => Pick<MeshStatus, 'topologie' | 'hubAnnonce'>;
  readonly isHubAnnounced: () => boolean;
  readonly getServices: () => readonly DiscoveredService[];
  /** The announced hub of this register's place. */
  readonly findHub: () => DiscoveredService | undefined;
};

const liaisonOf = (link: MultiCaisseLink): Liaison => ({
  deviceId: link.remoteDeviceId,
  nom: link.remoteDeviceName,
  ip: link.ip ?? link.remoteIp,
});

/** What the screens show of the links between registers, and what registers tell each other of theirs. */
export class MeshHealthReader {
  readonly #sources: Sources;
  /**
   * By the sender's device id. A list stays until the same sender replaces it or forgetPeersOf
   * removes it.
   */
  readonly #listesPairs = new Map<string, ListePairs>();
  #etat: SanteEtat = new Map();
  /**
   * The state of each register at the previous reading, kept so that the console gets changes and
   * not repetitions.
   */
  #journal = new Map<string, EtatCaisse>();

  constructor(sources: Sources) {
    this.#sources = sources;
  }

  getMeshStatus(): MeshStatus {
    const { links, getTopology } = this.#sources;
    const peerCount = links.peers.length;
    const { manual } = links;
    // An authenticated manual link to a hub decides by itself, whatever the discovered topology
    // says.
    if (manual?.authenticated && manual.remoteRole === 'hub')
      return { topologie: 'etoile', hubAnnonce: true, peerCount };
    const { topologie, hubAnnonce } = getTopology();
    // Live peers without an announced hub count as a mesh even if the topology isn't decided yet:
    // null with two peers gives 'maillage'.
    return { topologie: !hubAnnonce && peerCount > 0 ? 'maillage' : topologie, hubAnnonce, peerCount };
  }

  getMeshHealth(): MeshHealth {
    const { topologie, hubAnnonce } = this.getMeshStatus();
    if (topologie === 'etoile' || hubAnnonce) {
      // Starting afresh keeps states from before the hub from being carried into a later mesh.
      this.#etat = new Map();
      this.#journal.clear();
      return { etatGlobal: null, caisses: [], concentrateur: this.#concentrateur() };
    }
    // A failed discovery read counts as no services, so the health can still be worked out from
    // links and peer lists.
    const services = this.#read('Lecture de la decouverte impossible:', this.#sources.getServices) ?? [];
    const { etatGlobal, caisses, etat } = calculerSanteMaillage(
      {
        services,
        listesPairs: this.#listesPairs,
        liaisons: this.#sources.links.peers.map(liaisonOf),
        etat: this.#etat,
      },
      { now: Date.now(), selfDeviceId: this.#sources.getDeviceId() },
    );
    // Must be set before the journal is written, which takes its new states from here.
    this.#etat = etat;
    this.#journaliser(caisses);
    const { refusals } = this.#sources.links;
    // A refusal explains a missing link, so a register that is linked carries none.
    const known = caisses.map((caisse) =>
      caisse.etat === 'reliee' ? caisse : { ...caisse, refus: refusals.get(caisse.deviceId) },
    );
    return { etatGlobal, caisses: known, concentrateur: null };
  }

  /** Tries the mesh's port on every register, or on the hub. */
  async testerLiaisons({ delaiMs = PROBE_MS }: { readonly delaiMs?: number } = {}): Promise<TestLiaison[]> {
    // This reading counts like any other: it moves the state on and may write to the console.
    const { caisses, concentrateur } = this.getMeshHealth();
    // The probes run side by side, so ten silent registers take about as long as one.
    return Promise.all(
      (concentrateur ? [concentrateur] : caisses).map(async ({ deviceId, nom, ip }) => {
        const resultat = ip ? await sonderPortTcp(ip, MESH_PORT, delaiMs) : 'adresse_inconnue';
        return { deviceId, nom, ip, resultat };
      }),
    );
  }

  /** Tells the other registers whom this one is linked to. */
  broadcastPeers(): void {
    const { links, isHubAnnounced, getDeviceId } = this.#sources;
    // With a hub the peers' lists aren't used, so none are sent; applyPeers ignores them on the
    // same ground.
    if (links.hub || isHubAnnounced()) return;
    const liens = links.peers
      .map(liaisonOf)
      .map(({ deviceId, nom, ip }) => ({ deviceId, deviceName: nom, ip }));
    for (const link of links.peers) link.send({ type: 'PEERS', deviceId: getDeviceId(), liens });
  }

  applyPeers({ deviceId, liens }: MeshFrame, link: MultiCaisseLink): void {
    if (link.remoteRole === 'hub' || this.#sources.isHubAnnounced()) return;
    const sender = nameIn(deviceId);
    // The sender must be the register at the other end of the link; otherwise one register could
    // replace another's list.
    if (sender === null || sender !== link.remoteDeviceId) {
      console.warn(`[Maillage] PEERS ignore (identite '${deviceId}' non autorisee sur ce lien)`);
      return;
    }
    if (!Array.isArray(liens)) {
      console.warn('[Maillage] PEERS ignore : liste des liaisons absente');
      return;
    }
    const self = this.#sources.getDeviceId();
    // The cut comes before the filter: of 40 entries the first 32 are looked at, and if this
    // register is among them at most 31 remain.
    const known = liens.slice(0, LONGEST_LIST).flatMap((lien) => {
      const id = nameIn(lien?.deviceId);
      if (id === null || id === self) return [];
      // Text that is empty and values of other types both become null, so that a missing address
      // has one form.
      const ip = typeof lien.ip === 'string' ? lien.ip || null : null;
      return [{ deviceId: id, deviceName: nameIn(lien.deviceName), ip }];
    });
    // Stamped with this register's clock at receipt, so the age doesn't depend on the sender's
    // clock. The new list replaces the former one whole.
    this.#listesPairs.set(sender, { recuA: Date.now(), nom: link.remoteDeviceName ?? sender, liens: known });
  }

  forgetPeersOf(deviceId: string): void {
    this.#listesPairs.delete(deviceId);
  }

  /**
   * A standing link to the hub comes first, then the announced hub; its address falls back to the
   * server's when the announcement gives none.
   */
  #concentrateur(): Concentrateur {
    const { links, getServerIp, findHub } = this.#sources;
    if (links.hub) return { relie: true, ...liaisonOf(links.hub) };
    const hub = this.#read('Lecture du concentrateur annonce impossible:', findHub);
    return {
      relie: false,
      deviceId: hub?.deviceId ?? null,
      nom: hub?.deviceName ?? null,
      ip: hub?.ip ?? getServerIp(),
    };
  }

  #read<R>(failure: string, read: () => R): R | undefined {
    try {
      return read();
    } catch (error) {
      console.warn(`[Maillage] ${failure}`, messageOf(error));
      return undefined;
    }
  }

  #journaliser(caisses: readonly SanteCaisse[]): void {
    const before = this.#journal;
    // Built from the whole state and not from the listed registers; whatever is no longer in it is
    // forgotten.
    this.#journal = new Map([...this.#etat].map(([id, { etat }]) => [id, etat]));
    for (const { deviceId, nom, ip, etat } of caisses) {
      const where = `${nom} (${ip ?? 'adresse inconnue'})`;
      const was = before.get(deviceId);
      // Warns on the change alone: unreachable at three readings in a row gives one line. A
      // register first seen as unreachable is reported too, since it had no earlier state.
      if (etat === 'injoignable' && was !== etat) console.warn('[Maillage] Caisse injoignable :', where);
      // A link that comes up for the first time stays unmentioned; the return is told only after
      // the register was unreachable at the previous reading.
      if (etat === 'reliee' && was === 'injoignable')
        console.warn('[Maillage] Caisse de nouveau reliee :', where);
    }
  }
}
