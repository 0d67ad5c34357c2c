/*
 * Runs a TCP server on which a customer display waits for the one register it is linked to, and
 * keeps a snapshot of what the guest should see. A start opens the server with the stored link,
 * then asks the back office for the current one. An accepted socket gets a challenge and counts as
 * a stranger until its HELLO passes; from then on its SCREEN messages go into the snapshot and
 * reach the listeners. Silence, a closed socket or a new link leads through #leave back to
 * waiting.
 */
import { fetchAssignedRemoteConfig } from '../cloud/profile/fetchAssignedRemoteConfig';
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { MultiCaisseDiscoveryService } from '../mesh/transport/MultiCaisseDiscoveryService';
import { createFrameDecoder } from '../mesh/transport/MultiCaisseFrameCodec';
import { MultiCaisseServer, STRANGERS } from '../mesh/transport/MultiCaisseServer';
import { detruireSocket } from '../mesh/transport/MultiCaisseSocketHelpers';
import { Emitter } from '../platform/Emitter';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import type { TcpSocket } from '../platform/Tcp';
import { steadyInterval } from '../platform/time/steadyInterval';
import { whoMakesRoom } from '../platform/whoMakesRoom';
import { CustomerDisplayContentService } from './CustomerDisplayContentService';
import type { CustomerDisplayReceiverState } from './link/CustomerDisplayReceiverState';
import {
  buildChallenge,
  buildHelloOk,
  CUSTOMER_DISPLAY_PROTOCOL_VERSION,
  CUSTOMER_DISPLAY_TCP_PORT,
  type CustomerDisplayReceiverLink,
  checkHello,
  createNonce,
  fieldsOf,
  HELLO_TIMEOUT_MS,
  linkFromDisplayValues,
  PING_INTERVAL_MS,
  SILENCE_TIMEOUT_MS,
  sameLink,
  sanitizeContent,
  textField,
} from './link/customerDisplayProtocol';
import { sendMessage } from './link/sendMessage';
import { storedLink } from './link/storedLink';

/**
 * How long to wait before the link is asked for again after a failed request: 60 seconds.
 */
const AGAIN_MS = 60_000;

const AT_START: CustomerDisplayReceiverState = {
  status: 'non_lie',
  link: null,
  screen: null,
  welcomeMessage: null,
  welcomeSub: null,
  currencySymbol: null,
  attenteDepuis: null,
};

const stored = storedLink<CustomerDisplayReceiverLink>('@quillora_customer_display_receiver_link');

/** A customer display's end of the link: it waits for its register, and hears what to show. */
class Receiver {
  readonly #events = new Emitter<{ change: CustomerDisplayReceiverState }>();
  #snapshot = AT_START;
  /** Which start it is in; null while it is stopped. What an earlier one still waits for no longer matters. */
  #run: number | null = null;
  /**
   * Grows with every start and is never reset, so that a start which is still waiting can tell it
   * is out of date: after start, stop and start, the first holds 1 while #run is 2.
   */
  #runs = 0;
  /** Count the questions to the back office. */
  #asked = 0;
  /**
   * Number of the latest question whose answer was used.
   */
  #answered = 0;
  /** Who haven't proved themselves yet. */
  readonly #strangers = new Set<TcpSocket>();
  /**
   * The one register that has proved itself, with the time of its last message by this device's
   * clock.
   */
  #active: { readonly socket: TcpSocket; receivedAt: number } | null = null;
  #again: ReturnType<typeof setTimeout> | undefined;
  #ends: (() => void)[] = [];
  #server: MultiCaisseServer | undefined;
  #identity: { readonly deviceId: string | null; readonly bl: string | null } = {
    deviceId: null,
    bl: null,
  };

  readonly getSnapshot = (): CustomerDisplayReceiverState => this.#snapshot;

  /** Hears each change; returns the function that ends it. */
  readonly subscribe = (listener: (state: CustomerDisplayReceiverState) => void): (() => void) =>
    this.#events.on('change', listener);

  async start(): Promise<void> {
    if (this.#run !== null) return;
    const run = ++this.#runs;
    this.#run = run;
    // A failed read counts as having nothing stored, so the display still starts and waits.
    const summary = await SorvakCloudService.getPairingSummary().catch(() => null);
    const link = await stored.read().catch(() => null);
    // Both reads take time. A stop meanwhile, with or without a new start, ends this run before it
    // opens anything.
    if (this.#run !== run) return;
    this.#identity = { deviceId: textField(summary?.deviceId), bl: textField(summary?.businessLocationId) };
    if (link) this.#follow(link);
    // The back office may take its time, or be out of reach.
    this.#openNetwork();
    this.#ends = [
      steadyInterval(() => this.#watch(), PING_INTERVAL_MS / 1000),
      // A machine that sleeps behind another app loses what was open.
      platform.foreground.onChange(async (isActive) => {
        if (!isActive) return;
        await this.#closeNetwork();
        // Closing takes time as well, so the run is checked again; otherwise a display stopped
        // meanwhile would open its port once more.
        if (this.#run === run) this.#openNetwork();
      }),
    ];
    await this.refreshLink().catch(() => {});
  }

  stop(): void {
    this.#run = null;
    clearTimeout(this.#again);
    this.#again = undefined;
    for (const end of this.#ends) end();
    this.#ends = [];
    void this.#closeNetwork();
    // Comes last, because #closeNetwork has just changed the snapshot through #leave. Listeners
    // aren't told of this reset.
    this.#snapshot = AT_START;
  }

  /** Reads anew which register is the display's own, and what it shows. Fails when the back office can't be reached. */
  readonly refreshLink = async (): Promise<void> => {
    const run = this.#run;
    const asked = ++this.#asked;
    let values: Readonly<Record<string, unknown>>;
    try {
      values = (await fetchAssignedRemoteConfig()).values;
    } catch (error) {
      console.warn('[Afficheur] Lecture de la liaison impossible:', messageOf(error));
      // Plans one retry however many questions fail, and none for a run that has ended. The caller
      // gets the error either way.
      if (run !== null && run === this.#run)
        this.#again ??= setTimeout(() => {
          this.#again = undefined;
          this.refreshLink().catch(() => {});
        }, AGAIN_MS);
      throw error;
    }
    // A later question may have been answered first.
    if (run === null || run !== this.#run || asked < this.#answered) return;
    // With questions 1 and 2 open and 2 answered first, this becomes 2; the answer to 1 is then
    // dropped above, since 1 < 2.
    this.#answered = asked;
    clearTimeout(this.#again);
    this.#again = undefined;
    const link = linkFromDisplayValues(values);
    void CustomerDisplayContentService.appliquerConfiguration(values);
    // An unchanged link must not reach #follow, which would cut off the connected register.
    if (!sameLink(link, this.#snapshot.link)) this.#follow(link);
    await stored.keep(link);
  };

  /**
   * The link is put in place first, because #leave reads it to choose between waiting and
   * unlinked, and then tells the listeners.
   */
  #follow(link: CustomerDisplayReceiverLink | null): void {
    this.#snapshot = { ...this.#snapshot, link };
    this.#leave();
  }

  #openNetwork(): void {
    // The server is made once and started again after each close. Without a device id it still
    // listens, but isn't announced.
    this.#server ??= new MultiCaisseServer({
      port: CUSTOMER_DISPLAY_TCP_PORT,
      onSocketAccepted: (socket) => this.#accept(socket),
    });
    this.#server.start();
    const { deviceId, bl } = this.#identity;
    if (deviceId)
      void MultiCaisseDiscoveryService.publishDisplay({
        deviceId,
        deviceName: deviceId,
        bl,
        port: CUSTOMER_DISPLAY_TCP_PORT,
        protocolVersion: CUSTOMER_DISPLAY_PROTOCOL_VERSION,
      });
  }

  async #closeNetwork(): Promise<void> {
    this.#leave();
    void MultiCaisseDiscoveryService.unpublish();
    await this.#server?.stop();
  }

  #accept(socket: TcpSocket): void {
    // At the limit one stranger goes before the new one is added, so the set doesn't grow beyond
    // STRANGERS.
    if (this.#strangers.size >= STRANGERS) {
      const tooMany = whoMakesRoom(this.#strangers, ({ remoteAddress }) => remoteAddress)!;
      this.#strangers.delete(tooMany);
      detruireSocket(tooMany);
    }
    this.#strangers.add(socket);
    const challenge = createNonce();
    // Asked anew each time, since a socket may become the active one and later be replaced.
    const isKnown = () => this.#active?.socket === socket;
    const stranger = setTimeout(() => {
      if (!isKnown()) detruireSocket(socket);
    }, HELLO_TIMEOUT_MS);
    const decoder = createFrameDecoder({
      onMessage: (message) => this.#hear(socket, fieldsOf(message), challenge),
      onError: ({ fatal }) => fatal && detruireSocket(socket),
      isStranger: () => !isKnown(),
    });
    socket.listen({
      data: (bytes) => decoder.push(bytes),
      close: () => {
        clearTimeout(stranger);
        this.#strangers.delete(socket);
        // Strangers come and go without any effect on the screen; only the end of the active
        // socket counts.
        if (isKnown()) this.#leave();
      },
    });
    sendMessage(socket, buildChallenge(challenge));
  }

  #hear(socket: TcpSocket, message: Readonly<Record<string, unknown>>, challenge: string): void {
    if (socket.destroyed) return;
    if (message.type === 'HELLO') this.#greet(socket, message, challenge);
    // A HELLO accepted just above has made this socket the active one, so it passes. SCREEN and
    // PING from a stranger end here.
    if (this.#active?.socket !== socket) return;
    this.#active.receivedAt = Date.now();
    if (message.type === 'SCREEN') {
      const screen = sanitizeContent(message.content);
      // Both texts are replaced together, and only if the screen brings a welcome message;
      // otherwise those of the greeting stay.
      const { welcomeMessage, welcomeSub } = screen;
      // They may have changed since the register has greeted.
      this.#change({ screen, ...(welcomeMessage && { welcomeMessage, welcomeSub }) });
    }
    if (message.type === 'PING') sendMessage(socket, { type: 'PONG' });
  }

  #greet(socket: TcpSocket, hello: Readonly<Record<string, unknown>>, challenge: string): void {
    const { link } = this.#snapshot;
    const checked = checkHello(hello, link, challenge);
    if (!checked.ok) {
      console.warn('[Afficheur] HELLO refuse:', checked.reason);
      detruireSocket(socket);
      return;
    }
    const former = this.#active?.socket;
    this.#strangers.delete(socket);
    this.#active = { socket, receivedAt: Date.now() };
    // The new socket is already the active one, so the close of the former isn't taken for a loss.
    // A second HELLO on the same socket must not destroy it.
    if (former !== socket) detruireSocket(former);
    sendMessage(socket, buildHelloOk(link!.linkKey, hello.nonce));
    this.#change({
      status: 'connecte',
      attenteDepuis: null,
      welcomeMessage: textField(hello.welcomeMessage),
      welcomeSub: textField(hello.welcomeSub),
      currencySymbol: textField(hello.currencySymbol),
    });
  }

  /**
   * Any message renews receivedAt, so a register that sends nothing but PONG still counts as
   * present.
   */
  #watch(): void {
    // An empty change still makes a new snapshot and tells the listeners.
    if (!this.#active) {
      // The screen tells when its register has been missing for long.
      if (this.#snapshot.status === 'attente') this.#change({});
    } else if (Date.now() - this.#active.receivedAt > SILENCE_TIMEOUT_MS) this.#leave();
    else sendMessage(this.#active.socket, { type: 'PING' });
  }

  /** Lets go of the register that it heard, and waits for its own. */
  #leave(): void {
    const former = this.#active?.socket;
    // Cleared before the socket is destroyed, so that its close handler doesn't lead back here.
    this.#active = null;
    detruireSocket(former);
    const isLinked = this.#snapshot.link !== null;
    // Restarts the waiting time and clears the screen, but keeps the welcome texts and the
    // currency symbol.
    this.#change({
      status: isLinked ? 'attente' : 'non_lie',
      attenteDepuis: isLinked ? Date.now() : null,
      screen: null,
    });
  }

  /**
   * Makes a new object instead of altering the old one, because useSyncExternalStore sees a change
   * by comparing references.
   */
  #change(changes: Partial<CustomerDisplayReceiverState>): void {
    this.#snapshot = { ...this.#snapshot, ...changes };
    this.#events.emit('change', this.#snapshot);
  }
}

export const CustomerDisplayReceiverService = new Receiver();
