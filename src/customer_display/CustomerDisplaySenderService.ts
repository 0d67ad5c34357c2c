/*
 * Keeps a register connected to the one display that the back office assigned to it, and sends it
 * the current sale. A link, stored or newly applied, starts a search; a match in discovery gives
 * the address to connect to. The display speaks first with a CHALLENGE, the register answers with
 * HELLO, and only a valid HELLO_OK lets screens through. A lost connection goes through #lose,
 * which tries again after a delay until #stop ends it all for another link.
 */
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { getDeviseActive } from '../data/money/getDeviseActive';
import type { DiscoveredService } from '../mesh/transport/MultiCaisseDiscoveryProtocol';
import { MultiCaisseDiscoveryService } from '../mesh/transport/MultiCaisseDiscoveryService';
import { createFrameDecoder } from '../mesh/transport/MultiCaisseFrameCodec';
import { detruireSocket, reglerSocket } from '../mesh/transport/MultiCaisseSocketHelpers';
import type { DisplayedContent } from '../platform/CustomerDisplay';
import { createQueue } from '../platform/createQueue';
import { Emitter } from '../platform/Emitter';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import type { TcpSocket } from '../platform/Tcp';
import { steadyInterval } from '../platform/time/steadyInterval';
import { AfficheurService } from './AfficheurService';
import type { CustomerDisplayContent } from './CustomerDisplayContent';
import {
  buildHello,
  buildScreen,
  CUSTOMER_DISPLAY_TCP_PORT,
  type CustomerDisplayLink,
  checkHelloOk,
  createNonce,
  fieldsOf,
  linkFromCaisseValues,
  PING_INTERVAL_MS,
  reconnectDelay,
  SCREEN_THROTTLE_MS,
  SILENCE_TIMEOUT_MS,
  sameLink,
  sanitizeContent,
  textField,
} from './link/customerDisplayProtocol';
import { sendMessage } from './link/sendMessage';
import { storedLink } from './link/storedLink';

/** Which display the back office gave the register; none of it after unpairing. */
export type LiaisonAfficheur = Readonly<Record<string, unknown>>;

export type CustomerDisplaySenderStatus =
  | 'non_configure'
  /** It is looked for, or the connection is being made. */
  | 'recherche'
  | 'connecte';

type Connection = {
  readonly socket: TcpSocket;
  /** Sent with the greeting; none before. */
  nonce: string | null;
  /**
   * Set by a valid HELLO_OK; no screen and no PING of its own goes out before.
   */
  isAuthenticated: boolean;
  receivedAt: number;
};

const stored = storedLink<CustomerDisplayLink>('@quillora_customer_display_link');

/** The register's link to a second device that shows the sale to the customer. */
class Sender {
  readonly #events = new Emitter<{ status: CustomerDisplaySenderStatus }>();
  /**
   * Runs the changes of link one after another, so that two profiles arriving together can't mix
   * their storing and connecting.
   */
  readonly #inTurn = createQueue();
  #status: CustomerDisplaySenderStatus = 'non_configure';
  #starting: Promise<void> | undefined;
  #deviceId: string | null = null;
  #link: CustomerDisplayLink | null = null;
  /**
   * Where the display was last seen; kept after a loss, so that a retry works without a new
   * discovery.
   */
  #target: { readonly host: string; readonly port: number } | null = null;
  #connection: Connection | null = null;
  /**
   * Losses since the last successful authentication; sets the delay of the next try.
   */
  #attempts = 0;
  /**
   * The latest content, kept even while no display is there, and sent as soon as one is
   * authenticated.
   */
  #content: DisplayedContent | null = null;
  #sentAt = 0;
  #reconnecting: ReturnType<typeof setTimeout> | undefined;
  #sending: ReturnType<typeof setTimeout> | undefined;
  #stopSearch = () => {};
  #stopWatch = () => {};

  /** Starts to look for the display; never fails. */
  init(): Promise<void> {
    // Later calls share the first promise. It doesn't reject, because #start catches its errors.
    this.#starting ??= this.#start();
    return this.#starting;
  }

  /** Takes the display that a profile names, or lets go of the one before. */
  async appliquerLiaison(liaison: LiaisonAfficheur): Promise<void> {
    // The stored link has to be read first; otherwise it could replace the newer one applied here.
    await this.init();
    await this.#inTurn(async () => {
      await this.#readDeviceId().catch(() => {});
      const link = linkFromCaisseValues(liaison);
      await stored.keep(link);
      this.#use(link);
    });
  }

  /** Shows this on the display now, or as soon as it is there. */
  updateContent(content: CustomerDisplayContent): void {
    this.#content = sanitizeContent(content);
    if (!this.#connection?.isAuthenticated) return;
    // If 40 ms have passed since the last screen, the next one waits SCREEN_THROTTLE_MS - 40.
    const passed = Date.now() - this.#sentAt;
    // A clock that was set back would have the guest wait for as long.
    const wait = passed < 0 ? 0 : SCREEN_THROTTLE_MS - passed;
    if (wait <= 0) this.#sendScreen();
    else
      this.#sending ??= setTimeout(() => {
        // Content that came during the wait needs no timer of its own: #sendScreen reads #content
        // only now, so the latest one goes out.
        this.#sending = undefined;
        this.#sendScreen();
      }, wait);
  }

  readonly getStatus = (): CustomerDisplaySenderStatus => this.#status;

  /** Hears each change; returns the function that ends it. */
  readonly subscribe = (listener: (status: CustomerDisplaySenderStatus) => void): (() => void) =>
    this.#events.on('status', listener);

  async #start(): Promise<void> {
    try {
      await this.#readDeviceId();
      const link = await stored.read();
      if (link?.displayDeviceId && link.linkKey) this.#use(link);
    } catch (error) {
      console.warn('[AfficheurReseau] Lecture de la liaison impossible:', messageOf(error));
    }
  }

  async #readDeviceId(): Promise<void> {
    this.#deviceId = textField((await SorvakCloudService.getPairingSummary())?.deviceId);
  }

  #use(link: CustomerDisplayLink | null): void {
    // Applying the same link again keeps the running connection.
    if (sameLink(link, this.#link)) return;
    // Everything that belongs to the old link must end before the new one is set, or its timers
    // and socket would act on the new display.
    this.#stop();
    this.#link = link;
    this.#setStatus(link ? 'recherche' : 'non_configure');
    if (link) this.#search(link);
  }

  #stop(): void {
    clearTimeout(this.#reconnecting);
    clearTimeout(this.#sending);
    this.#reconnecting = undefined;
    this.#sending = undefined;
    this.#stopWatch();
    this.#stopSearch();
    const connection = this.#connection;
    // Forgotten first, so that its end isn't taken for a loss.
    this.#connection = null;
    this.#target = null;
    this.#attempts = 0;
    detruireSocket(connection?.socket);
  }

  #search(link: CustomerDisplayLink): void {
    MultiCaisseDiscoveryService.start('afficheur');
    const unsubscribe = MultiCaisseDiscoveryService.onServiceResolved((service) => this.#meet(service));
    this.#stopSearch = () => {
      // Replaced by an empty function first, so that a second call doesn't stop a search that
      // isn't running.
      this.#stopSearch = () => {};
      unsubscribe();
      MultiCaisseDiscoveryService.stop('afficheur');
    };
    this.#stopWatch = steadyInterval(() => this.#watch(), PING_INTERVAL_MS / 1000);
    // The display may have been found before this search began, in which case no event need come
    // for it.
    this.#meet(MultiCaisseDiscoveryService.findDisplay(link.displayDeviceId));
  }

  #meet(service: DiscoveredService | null): void {
    const isOurs =
      this.#link !== null && service?.role === 'display' && service.deviceId === this.#link.displayDeviceId;
    if (!isOurs || !service.ip) return;
    // Noted even while connected or waiting for a retry, so that the next try uses the latest
    // address.
    this.#target = { host: service.ip, port: service.port ?? CUSTOMER_DISPLAY_TCP_PORT };
    // A pending retry keeps its delay; a display that is announced again doesn't cut it short.
    if (!this.#connection && this.#reconnecting === undefined) this.#connect();
  }

  #connect(): void {
    if (!this.#link || !this.#target || this.#connection) return;
    let socket: TcpSocket;
    try {
      socket = platform.tcp.connect(this.#target);
    } catch {
      // The device is away; it may be back at the next try.
      this.#lose();
      return;
    }
    const connection: Connection = { socket, nonce: null, isAuthenticated: false, receivedAt: Date.now() };
    this.#connection = connection;
    // Events of a socket that was replaced or let go must not touch the connection that followed
    // it.
    const isCurrent = () => this.#connection === connection;
    const decoder = createFrameDecoder({
      onMessage: (message) => isCurrent() && this.#hear(connection, fieldsOf(message)),
      onError: ({ fatal }) => fatal && detruireSocket(socket),
      isStranger: () => !connection.isAuthenticated,
    });
    socket.listen({
      connect: () => {
        reglerSocket(socket);
        // Silence is counted from here again. Until then it ran from the creation of the socket,
        // so #watch also ends a connection that takes too long to make.
        connection.receivedAt = Date.now();
      },
      data: (bytes) => isCurrent() && decoder.push(bytes),
      error: (error) => console.debug('[AfficheurReseau] Erreur de liaison:', messageOf(error)),
      close: () => isCurrent() && this.#lose(),
    });
  }

  #hear(connection: Connection, message: Readonly<Record<string, unknown>>): void {
    const link = this.#link;
    if (!link || connection.socket.destroyed) return;
    connection.receivedAt = Date.now();
    if (message.type === 'CHALLENGE') {
      // Only the first challenge of a connection is answered; once a nonce is set, further ones
      // are ignored.
      if (typeof message.nonce === 'string' && message.nonce && connection.nonce === null)
        this.#greet(connection, link, message.nonce);
    } else if (message.type === 'PING') sendMessage(connection.socket, { type: 'PONG' });
    else if (message.type === 'HELLO_OK') {
      const { nonce, isAuthenticated } = connection;
      // A HELLO_OK that comes before the greeting, a second time or with a wrong proof ends the
      // connection.
      if (isAuthenticated || nonce === null || !checkHelloOk(message, link.linkKey, nonce)) {
        console.warn('[AfficheurReseau] Afficheur non authentifie');
        detruireSocket(connection.socket);
        return;
      }
      connection.isAuthenticated = true;
      // Reset here and not on connecting, so that a device which accepts connections but fails the
      // greeting is retried with the growing count.
      this.#attempts = 0;
      this.#setStatus('connecte');
      this.#sendScreen();
    }
  }

  #greet(connection: Connection, { linkKey }: CustomerDisplayLink, challengeNonce: string): void {
    const afficheur = AfficheurService.getAfficheurClient();
    // Kept on the connection before sending, because the answer is checked against it.
    connection.nonce = createNonce();
    sendMessage(
      connection.socket,
      buildHello({
        caisseDeviceId: this.#deviceId,
        linkKey,
        challengeNonce,
        nonce: connection.nonce,
        welcomeMessage: afficheur?.messageBienvenue,
        welcomeSub: afficheur?.messageAttente,
        currencySymbol: getDeviseActive().symbole,
      }),
    );
  }

  #lose(): void {
    this.#connection = null;
    this.#setStatus('recherche');
    // The count is raised after use: the first loss waits reconnectDelay(0), the second
    // reconnectDelay(1).
    this.#reconnecting = setTimeout(
      () => {
        // Cleared first, since #meet doesn't connect while a retry is pending.
        this.#reconnecting = undefined;
        this.#meet(MultiCaisseDiscoveryService.findDisplay(this.#link?.displayDeviceId));
        // Where it was last, when nobody knows better.
        this.#connect();
      },
      reconnectDelay(this.#attempts++),
    );
  }

  #watch(): void {
    const connection = this.#connection;
    if (!connection) return;
    // Only destroys the socket; its close handler then calls #lose, which plans the retry.
    if (Date.now() - connection.receivedAt > SILENCE_TIMEOUT_MS) detruireSocket(connection.socket);
    else if (connection.isAuthenticated) sendMessage(connection.socket, { type: 'PING' });
  }

  #sendScreen(): void {
    const connection = this.#connection;
    const content = this.#content;
    if (!connection?.isAuthenticated || !content) return;
    // Start of the throttle for the next content, also when this screen follows the greeting.
    this.#sentAt = Date.now();
    sendMessage(connection.socket, buildScreen(content));
  }

  #setStatus(status: CustomerDisplaySenderStatus): void {
    // Listeners hear real changes only; repeated losses while searching stay silent.
    if (status === this.#status) return;
    this.#status = status;
    this.#events.emit('status', status);
  }
}

export const CustomerDisplaySenderService = new Sender();
