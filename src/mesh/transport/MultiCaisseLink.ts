/*
 * Keeps one connection to another side alive and lets nothing through until the two have
 * recognised each other. The side that dials sends AUTH, the side that was called checks it and
 * answers AUTH_OK, and the dialler checks that answer in turn; from then on other frames go to the
 * owner. Both ways in, `dial()` and `adopt()`, first drop what was there, then tie the new socket
 * to a decoder of its own, and callbacks of an earlier socket are told apart by comparing it with
 * `socket`. Regular pings find a mute line, and a dialled link that breaks is dialled again after
 * growing pauses.
 */
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import type { TcpSocket } from '../../platform/Tcp';
import { steadyInterval } from '../../platform/time/steadyInterval';
import { isSameSecret } from './isSameSecret';
import { isMeshFrame, type MeshFrame, nameIn, type SentFrame } from './MeshFrame';
import { createFrameDecoder, encodeFrame, type FrameDecoder } from './MultiCaisseFrameCodec';
import { detruireSocket, ipDistante, reglerSocket } from './MultiCaisseSocketHelpers';

const PING_SECONDS = 5;
/** Longer between two pings, and the machine slept: the silence isn't the other side's. */
const SLEPT_MS = 15_000;
/**
 * Room for three pings without any sign of life.
 */
const SILENCE_MS = 15_000;
/** For a side that hasn't shown yet that it answers pings. */
const FIRST_SILENCE_MS = 60_000;
const LONGEST_PAUSE_MS = 30_000;
/** A stranger who dials in gets this long. */
const STRANGER_MS = 10_000;

/** This register, as it is at each use. */
export type MeshIdentity = {
  readonly deviceId: string | null;
  readonly deviceName: string | null;
  /** The business location. */
  readonly pairedBl: string | null;
  readonly deviseBase: string | null;
  readonly secret: string | null;
  readonly codeCaisse: string | null;
  /** Reads it anew; true when a device id is known then. */
  readonly ensureIdentity?: () => Promise<boolean>;
};

/**
 * In the order of the checks: the first that fails is the one reported.
 */
export type RefusalReason = 'secret' | 'bl' | 'devise';

export type LinkState =
  | { readonly connected: true; readonly authenticated?: true }
  | {
      readonly connected: false;
      readonly authenticated?: false;
      readonly rejected?: true;
      readonly reason?: RefusalReason;
    };

export type LinkOptions = {
  readonly ip?: string | null;
  readonly port: number;
  readonly identity: MeshIdentity;
  /**
   * Gets frames once the link is authenticated; PING, PONG, AUTH and AUTH_OK are dealt with here
   * and don't reach it.
   */
  readonly onMessage: (frame: MeshFrame) => void;
  readonly onStateChange: (state: LinkState) => void;
  /**
   * Asked when a pause is over, not when the connection breaks. False ends the redialling, as no
   * further timer is set.
   */
  readonly canReconnect?: () => boolean;
  /** Goes with every frame. */
  readonly getWipeEpoch?: () => number;
};

type Remote = {
  deviceId: string | null;
  deviceName: string | null;
  role: 'peer' | 'hub' | null;
  codeCaisse: string | null;
  bl: string | null;
  deviseBase: string | null;
};

/**
 * Two missing values don't match: null against null is false.
 */
const same = (own: unknown, theirs: unknown) => nameIn(own) !== null && nameIn(own) === nameIn(theirs);

/** One connection to another register or to the hub, dialled or accepted. It hands on nothing before both have proved themselves. */
export class MultiCaisseLink {
  ip: string | null;
  socket: TcpSocket | null = null;
  connected = false;
  authenticated = false;
  /**
   * True for an accepted connection. It decides which half of the handshake is listened to, and
   * that a broken link isn't redialled from here.
   */
  entrant = false;
  remoteIp: string | null = null;
  /**
   * This and the other remote fields outlive the connection: they keep the last side that was
   * trusted until another one is.
   */
  remoteDeviceId: string | null = null;
  remoteDeviceName: string | null = null;
  remoteRole: 'peer' | 'hub' | null = null;
  remoteCodeCaisse: string | null = null;
  remoteBl: string | null = null;
  remoteDeviseBase: string | null = null;
  /** The owner's marks: the link to the address set by hand, and the device that it was dialled for. */
  manuel = false;
  cibleDeviceId: string | null = null;

  /** Who was refused last, as far as it told the truth. */
  refusedDeviceId: string | null = null;

  readonly #options: LinkOptions;
  #decodeur: FrameDecoder | null = null;
  #reconnectAttempt = 0;
  #reconnectTimer: ReturnType<typeof setTimeout> | undefined;
  #strangerTimer: ReturnType<typeof setTimeout> | undefined;
  /**
   * Does nothing until the first connection, so that `#drop()` can call it at any time.
   */
  #stopPings = () => {};
  #intentionalClose = false;
  #derniereReceptionA = 0;
  #dernierTickA = 0;
  #pongRecu = false;
  /**
   * The latest write, which `sent()` waits for; resolved from the start, so that a link that sent
   * nothing answers true.
   */
  #written: Promise<void> = Promise.resolve();

  constructor(options: LinkOptions) {
    this.#options = options;
    this.ip = options.ip ?? null;
  }

  dial(): void {
    this.entrant = false;
    clearTimeout(this.#reconnectTimer);
    this.#drop();
    // After `close()` this flag would still hold back every redial.
    this.#intentionalClose = false;
    try {
      const socket = platform.tcp.connect({ host: this.ip ?? '', port: this.#options.port });
      this.#use(socket, () => {
        this.#reconnectAttempt = 0;
        // Has to come before AUTH, because `send()` refuses while `connected` is false.
        this.#open();
        void this.#authenticate(socket);
        this.#report({ connected: true });
      });
    } catch (error) {
      console.warn('[MultiCaisse] Connexion impossible:', messageOf(error));
      // A dial that throws has no close event to follow, so the next attempt is planned here.
      this.#reconnectLater();
    }
  }

  /** Takes an accepted connection as its own. */
  adopt(socket: TcpSocket): void {
    // A redial still waiting would otherwise throw out the connection accepted now.
    clearTimeout(this.#reconnectTimer);
    this.#reconnectAttempt = 0;
    this.#drop();
    this.entrant = true;
    this.#intentionalClose = false;
    this.remoteIp = ipDistante(socket);
    this.#use(socket);
    this.#open();
    this.#strangerTimer = setTimeout(() => {
      console.warn(`[MultiCaisse] Pas d'authentification, fermeture (${this.#describe()})`);
      // The rest is left to the socket's close event, which drops the link and reports it.
      // `#trust()` and `#drop()` both clear this timer.
      detruireSocket(socket);
    }, STRANGER_MS);
    this.#report({ connected: true });
  }

  /** Ends the link for good, unless its owner dials again. */
  close(requested = true): void {
    this.#intentionalClose = requested;
    // With the timer gone and the socket dropped, nothing starts again by itself, whatever
    // `requested` says.
    clearTimeout(this.#reconnectTimer);
    this.#drop();
    this.entrant = false;
    this.#report({ connected: false });
  }

  /** True when the frame was written. Before both sides have proved themselves nothing but `AUTH` is. */
  send(frame: SentFrame): boolean {
    const { socket } = this;
    if (!socket || !this.connected || socket.destroyed) return false;
    if (!this.authenticated && frame.type !== 'AUTH') return false;
    const { getWipeEpoch } = this.#options;
    try {
      // The epoch is read at each frame and wins over one that the frame already carries. Encoding
      // throws for a message above the maximum, which ends in false below.
      const bytes = encodeFrame(getWipeEpoch ? { ...frame, wipeEpoch: getWipeEpoch() } : frame);
      this.#written = socket.write(bytes);
      // A failure ends the connection, which is heard of.
      this.#written.catch(() => {});
      // Handed to the socket, no more: whether it got out is for `sent()` to say.
      return true;
    } catch (error) {
      console.warn('[MultiCaisse] Ecriture impossible:', messageOf(error));
      return false;
    }
  }

  /** Resolves when the system has taken what was sent so far; false when the connection broke before. */
  async sent(): Promise<boolean> {
    return this.#written.then(
      () => true,
      () => false,
    );
  }

  #use(socket: TcpSocket, onConnect?: () => void): void {
    // Events of a socket that was replaced may still come in; they mustn't touch the state of its
    // successor.
    const isCurrent = () => this.socket === socket;
    const decoder = createFrameDecoder({
      onMessage: (value) => {
        if (isCurrent()) this.#receive(value);
      },
      onError: ({ message, fatal }) => {
        console.warn('[MultiCaisse] Trame invalide:', message);
        if (fatal) detruireSocket(socket);
      },
      // Asked anew at each frame, so the room widens as soon as AUTH is accepted, even within one
      // piece.
      isStranger: () => isCurrent() && !this.authenticated,
    });
    // Set before listening, or the first events would be taken for those of an old socket.
    this.socket = socket;
    this.#decodeur = decoder;
    reglerSocket(socket);
    socket.listen({
      connect: () => {
        if (isCurrent()) onConnect?.();
      },
      data: (bytes) => {
        if (!isCurrent()) return;
        // Any bytes count, not just whole frames: a long frame on its way isn't silence.
        this.#derniereReceptionA = Date.now();
        decoder.push(bytes);
      },
      error: (error) => {
        if (isCurrent())
          console.warn(
            '[MultiCaisse] Erreur socket:',
            messageOf(error, 'raison inconnue'),
            `(${this.#describe()})`,
          );
      },
      close: () => {
        decoder.reset();
        if (!isCurrent()) return;
        this.#drop();
        this.#report({ connected: false });
        // Looked at after the report, so that an owner who calls `close()` in there stops the
        // redialling. An accepted link leaves dialling to the other side.
        if (!this.entrant && !this.#intentionalClose) this.#reconnectLater();
      },
    });
  }

  #open(): void {
    this.connected = true;
    // Both clocks start now; with the times of an earlier connection the first tick would misjudge
    // the silence.
    this.#derniereReceptionA = Date.now();
    this.#dernierTickA = Date.now();
    // Each connection has to show again that the other side answers pings.
    this.#pongRecu = false;
    this.#stopPings = steadyInterval(() => this.#keepAlive(), PING_SECONDS);
  }

  #drop(): void {
    this.#stopPings();
    clearTimeout(this.#strangerTimer);
    const { socket } = this;
    // Let go of before it is destroyed: its close event then finds itself outdated, and the end
    // isn't reported a second time.
    this.socket = null;
    this.connected = false;
    this.authenticated = false;
    this.#decodeur?.reset();
    this.#decodeur = null;
    detruireSocket(socket);
  }

  #report(state: LinkState): void {
    this.#options.onStateChange(state);
  }

  #reconnectLater(): void {
    clearTimeout(this.#reconnectTimer);
    // Attempts 0 to 4 wait 1, 2, 4, 8 and 16 s; attempt 5 would wait 32 and gets 30.
    const pause = Math.min(1000 * 2 ** this.#reconnectAttempt, LONGEST_PAUSE_MS);
    this.#reconnectAttempt++;
    this.#reconnectTimer = setTimeout(() => {
      if (!this.#intentionalClose && (this.#options.canReconnect?.() ?? true)) this.dial();
    }, pause);
  }

  #keepAlive(): void {
    const now = Date.now();
    // After a gap of 45 s between two ticks the silence starts again at zero, and the other side
    // gets its full time to answer.
    if (now - this.#dernierTickA > SLEPT_MS) this.#derniereReceptionA = now;
    this.#dernierTickA = now;
    const silence = now - this.#derniereReceptionA;
    if (silence < (this.#pongRecu ? SILENCE_MS : FIRST_SILENCE_MS)) {
      // Refused by `send()` before the authentication, but the silence counts all the same: a
      // dialled side that says nothing at all is given up after 60 s.
      this.send({ type: 'PING' });
      return;
    }
    const seconds = Math.round(silence / 1000);
    console.warn(`[MultiCaisse] Liaison muette depuis ${seconds} s, fermeture (${this.#describe()})`);
    // At once, so that no further tick warns again before the close event arrives.
    this.#stopPings();
    detruireSocket(this.socket);
  }

  #receive(value: unknown): void {
    if (!isMeshFrame(value)) return;
    if (value.type === 'PONG') this.#pongRecu = true;
    else if (value.type === 'PING') this.send({ type: 'PONG' });
    else if (value.type === 'AUTH') {
      // AUTH counts on an accepted connection and AUTH_OK on a dialled one; the wrong one of the
      // two is ignored.
      if (this.entrant) void this.#accept(value, this.socket);
    } else if (value.type === 'AUTH_OK') {
      if (!this.entrant) this.#confirm(value);
    } else if (this.authenticated) this.#options.onMessage(value);
  }

  async #authenticate(socket: TcpSocket): Promise<void> {
    const { identity } = this.#options;
    if (!identity.deviceId) {
      const failed = 'authentification impossible';
      if (!(await this.#readIdentity('AUTH differe', 'authentification abandonnee', failed))) return;
      // The link may have been closed or dialled again during the wait, and AUTH would go out on a
      // connection it wasn't meant for.
      if (this.socket !== socket) return;
    }
    // Fields that are undefined vanish from the JSON, while null ones are sent as null.
    this.send({
      type: 'AUTH',
      deviceId: identity.deviceId,
      deviceName: identity.deviceName,
      businessLocationId: identity.pairedBl ?? undefined,
      deviseBase: identity.deviseBase,
      secret: identity.secret || undefined,
      codecaisse: identity.codeCaisse ?? undefined,
    });
  }

  /** Only a register that doesn't know itself waits here. */
  async #readIdentity(delayed: string, given: string, failed: string): Promise<boolean> {
    const { ensureIdentity } = this.#options.identity;
    console.warn(`[MultiCaisse] Identite de caisse absente, ${delayed} le temps de la relire`);
    if (!ensureIdentity) {
      console.warn(`[MultiCaisse] Identite de caisse introuvable et aucun moyen de la relire, ${given}`);
      return false;
    }
    // A failed reading counts as an unknown identity.
    const isKnown = await ensureIdentity().catch(() => false);
    if (!isKnown) console.warn(`[MultiCaisse] Identite de caisse introuvable, ${failed}`);
    return isKnown;
  }

  async #accept(frame: MeshFrame, socket: TcpSocket | null): Promise<void> {
    const { identity } = this.#options;
    // With a device id nothing is awaited, so the caller is judged before the next frame of the
    // same piece is looked at. During a wait, frames that follow AUTH are lost.
    if (!identity.deviceId) {
      if (!(await this.#readIdentity('AUTH_OK differe', 'AUTH_OK abandonne', 'AUTH_OK impossible'))) return;
      if (this.socket !== socket) return;
    }
    const reason = this.#reasonAgainst(frame);
    if (reason) {
      this.#refuse(reason, frame);
      return;
    }
    // Before the answer, since `send()` lets AUTH_OK through only on an authenticated link.
    this.#trust({
      deviceId: nameIn(frame.deviceId),
      deviceName: nameIn(frame.deviceName),
      role: 'peer',
      codeCaisse: nameIn(frame.codecaisse),
      bl: nameIn(frame.businessLocationId),
      deviseBase: nameIn(frame.deviseBase),
    });
    this.send({
      type: 'AUTH_OK',
      deviceId: identity.deviceId,
      deviceName: identity.deviceName,
      role: 'peer',
      bl: identity.pairedBl ?? undefined,
      deviseBase: identity.deviseBase,
      codecaisse: identity.codeCaisse ?? undefined,
      secret: identity.secret,
    });
    // After the answer, so that whatever the owner sends on hearing this follows AUTH_OK on the
    // line.
    this.#report({ connected: true, authenticated: true });
  }

  #reasonAgainst({ secret, businessLocationId, deviseBase }: MeshFrame): RefusalReason | null {
    const { identity } = this.#options;
    if (!isSameSecret(identity.secret, secret)) return 'secret';
    if (!same(identity.pairedBl, businessLocationId)) return 'bl';
    return same(identity.deviseBase, deviseBase) ? null : 'devise';
  }

  #confirm(frame: MeshFrame): void {
    const reason = this.#reasonAgainstAnswer(frame);
    if (reason) {
      this.#refuse(reason, frame);
      return;
    }
    this.#trust({
      deviceId: nameIn(frame.deviceId),
      deviceName: nameIn(frame.deviceName),
      role: frame.role === 'hub' ? 'hub' : 'peer',
      codeCaisse: nameIn(frame.codecaisse),
      bl: nameIn(frame.bl),
      deviseBase: nameIn(frame.deviseBase),
    });
    this.#report({ connected: true, authenticated: true });
  }

  #reasonAgainstAnswer(frame: MeshFrame): RefusalReason | null {
    const { identity } = this.#options;
    const bl = nameIn(frame.bl);
    if (!isSameSecret(identity.secret, frame.secret)) return 'secret';
    // A hub may name no place, and has no currency before it knows a register.
    if (frame.role !== 'hub' && !(identity.pairedBl && bl)) return 'bl';
    // With P1 here, a hub that names nothing passes and one that names P2 doesn't.
    if (identity.pairedBl && bl && !same(identity.pairedBl, bl)) return 'bl';
    // The count has to be there and be exactly 0; a hub that leaves out both currency and count is
    // refused.
    if (nameIn(frame.deviseBase) === null) return frame.caissesEnregistrees === 0 ? null : 'devise';
    return same(identity.deviseBase, frame.deviseBase) ? null : 'devise';
  }

  #trust(remote: Remote): void {
    clearTimeout(this.#strangerTimer);
    this.remoteDeviceId = remote.deviceId;
    this.remoteDeviceName = remote.deviceName;
    this.remoteRole = remote.role;
    this.remoteCodeCaisse = remote.codeCaisse;
    this.remoteBl = remote.bl;
    this.remoteDeviseBase = remote.deviseBase;
    this.authenticated = true;
  }

  #refuse(reason: RefusalReason, { deviceId }: MeshFrame): void {
    // Set before the reports, so that the owner can read it when it hears of the refusal.
    this.refusedDeviceId = nameIn(deviceId);
    // Counts as intended, which keeps a dialled link from calling the same side over and over. It
    // reports the plain end first; the reason follows.
    this.close(true);
    this.#report({ connected: false, authenticated: false, rejected: true, reason });
  }

  #describe(): string {
    const peer = this.remoteDeviceName ?? this.remoteDeviceId ?? 'pair non authentifie';
    // An accepted link may have no address of its own and then shows where the caller came from.
    const address = this.ip ?? this.remoteIp ?? 'ip inconnue';
    return `${peer}, ${address}, ${this.entrant ? 'entrante' : 'sortante'}`;
  }
}
