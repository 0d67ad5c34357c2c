/*
 * Drives a payment terminal over two OPI channels: requests and their answers go through channel
 * 0, while channel 1 listens for what the terminal itself sends and turns it into events. A
 * connection is built in three steps, `initialize`, `connect` and `login`, and the calls that ask
 * something of the terminal depend on the flags these steps set. `startPayment` runs one payment
 * at a time and first settles any earlier payment whose outcome is unknown. When an answer is lost
 * or belongs to another payment, the terminal is asked to repeat its last message until the
 * outcome is found or the cashier cancels. Two separate cancellations run through it all: one for
 * the cashier's cancel, one for switching the connection off.
 */
import { answerOr } from '../data/answerOr';
import { loadRealmConfig } from '../data/loadRealmConfig';
import { getDeviseActive } from '../data/money/getDeviseActive';
import { i18n } from '../i18n/i18n';
import { AuthService } from '../operators/AuthService';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import { untilAborted } from '../platform/time/untilAborted';
import { wait } from '../platform/time/wait';
import { Cancellation } from './Cancellation';
import { answerDeviceRequest } from './opi/answerDeviceRequest';
import { collectReceipts } from './opi/collectReceipts';
import { answersPayment, type SentPayment } from './opi/judgeRepeatedAnswer';
import { LostAnswers } from './opi/LostAnswers';
import { nexiPayments, type OpenPayment } from './opi/nexiPayments';
import { OpiChannel0 } from './opi/OpiChannel0';
import { OpiChannel1 } from './opi/OpiChannel1';
import { OpiEvents } from './opi/OpiEvents';
import { OpiXmlBuilder } from './opi/OpiXmlBuilder';
import { type OpiOutcome, parseOpiResult, translateOpiError } from './opi/parseOpiResult';
import type { OpiCardServiceResponse, OpiServiceResponse } from './opi/readMessages';
import { isSameConfig, type NexiOpiConfig, readNexiOpiConfig } from './opi/readNexiOpiConfig';
import { loadXmlTools } from './opi/xmlTools';
import { reconnectPatiently } from './reconnectPatiently';
import type { TpeDriver } from './TpeDriver';
import type { TpeDriverEvents } from './TpeDriverEvents';
import { TpeError } from './TpeError';
import { TpeLogService } from './TpeLogService';
import { tryPatiently } from './tryPatiently';

/**
 * Both `credit` and `refund` go out as `PaymentRefund`; `reversal` has a request type of its own.
 */
const REQUEST_TYPES = {
  purchase: 'CardPayment',
  credit: 'PaymentRefund',
  refund: 'PaymentRefund',
  reversal: 'PaymentReversal',
} as const;
type PaymentType = keyof typeof REQUEST_TYPES;
/**
 * Wraps the moment of sending: the payment reaches the terminal when the wrapper calls `send`, and
 * what the wrapper returns becomes the outcome that `#pay` goes on with.
 */
type Sending = (send: () => Promise<OpiOutcome>) => Promise<OpiOutcome>;

const BETWEEN_AUTO_CONNECTIONS = 3000;
/** By then the terminal has answered the cancel. */
const BEFORE_ASKING_OF_CANCELLED = 1000;

/**
 * With `answerLost` set, the error says that the cashier stopped waiting while the outcome was
 * still unknown, so the card may have been charged.
 */
const cancelledByCashier = (answerLost = false) =>
  new TpeError("Transaction annulée par l'utilisateur", { resultCode: 'API_CANCEL_ECR', answerLost });
const NOT_CONNECTED = 'Non connecté au PINpad';
const BUSY = 'Une opération TPE est déjà en cours. Réessayez dans quelques instants.';

const journal = (step: string, message: string, details?: unknown) =>
  TpeLogService.info(`NexiOPI:${step}`, message, details);

/** The Nexi terminals on the local network. */
class NexiOpiServiceClass implements TpeDriver {
  /**
   * Null until `initialize` has run, and again after `dispose`. `#startOver` leaves it in place,
   * which is what lets `reconnect` work without being given settings.
   */
  #config: NexiOpiConfig | null = null;
  /**
   * This flag and the next two follow the steps `initialize`, `connect` and `login`. `#startOver`
   * clears all three together, so a later step cannot count as done after an earlier one was
   * undone.
   */
  #isInitialized = false;
  #isConnected = false;
  #isLoggedIn = false;
  /**
   * The run in progress, or null when none is.
   */
  #autoConnecting: Promise<boolean> | null = null;
  /** Resolves to false as soon as one try of the automatic connection has failed. */
  #failedTry: Promise<boolean> = Promise.resolve(false);
  /**
   * Set for the whole of `startPayment`, including the waits before anything is sent.
   * `#mustBeFree` looks at channel 0 instead, so the questions that belong to a running payment
   * can still be asked.
   */
  #isPaying = false;
  /**
   * Shared by all who ask at the same time, and null again once the question has ended.
   */
  #settling: Promise<OpenPayment | null> | null = null;
  /** The terminal is being told to give a payment up. */
  #aborting: Promise<void> | null = null;
  /**
   * The question asked after the latest cancel; `recall` waits for it. Its failures are swallowed,
   * so waiting here does not throw.
   */
  #settledAfterCancel: Promise<void> | null = null;
  readonly #events = new OpiEvents();
  readonly #cancellation = new Cancellation(cancelledByCashier);
  /** Ends the automatic connection, which would else switch on what was switched off. */
  readonly #switchingOff = new Cancellation(() => new TpeError('Terminal désactivé'));
  readonly #lostAnswers = new LostAnswers();

  /**
   * The settings are read through a function because none are held yet when this field is created,
   * and `initialize` may replace them later.
   */
  readonly #channel0 = new OpiChannel0(
    () => this.#held(),
    (answer) => this.#events.emit('transactionCompleted', answer),
  );
  /**
   * The address in the settings and the one channel 0 has reached are both looked up when needed,
   * so a change of settings is seen without making a new channel.
   */
  readonly #channel1 = new OpiChannel1(
    () => [this.#config?.ipAddress, this.#channel0.reachedAddress],
    (xml) => {
      // Some messages yield no answer, and then nothing is sent back.
      const answer = answerDeviceRequest(xml, this.#config?.workstationId, this.#events);
      if (answer) this.#channel1.send(answer);
    },
  );

  isAvailable(): boolean {
    return Boolean(platform.tcp);
  }

  /**
   * Resolves to false instead of rejecting when the connection fails, is switched off or is not
   * wanted.
   */
  async autoConnect(delay = 5000, attempts = 3): Promise<boolean> {
    if (!this.isAvailable()) return false;
    let onFailedTry = () => {};
    // Replaced before the run starts, so that `waitForAutoConnect` races against a failure of this
    // run and not against the resolved promise of an earlier one.
    this.#failedTry = new Promise((resolve) => {
      onFailedTry = () => resolve(false);
    });
    const run = this.#connectInBackground(delay, attempts, () => onFailedTry()).catch((error) => {
      TpeLogService.warn('NexiOPI:autoConnect', `Auto-connexion échouée: ${messageOf(error)}`);
      return false;
    });
    this.#autoConnecting = run;
    const isConnected = await run;
    // A second call may have put its own run here meanwhile; clearing without this check would
    // hide that newer run from `waitForAutoConnect`.
    if (this.#autoConnecting === run) this.#autoConnecting = null;
    return isConnected;
  }

  /**
   * Goes ahead when an active payment mode has the type `worldline_tim` and the stored `tpe_model`
   * is `nexi_opi` with an IP address; otherwise answers false without touching a connection that
   * exists.
   */
  async #connectInBackground(delay: number, attempts: number, onFailedTry: () => void): Promise<boolean> {
    const isWanted = ModePaiementService.getActiveModes().some(
      (mode) => ModePaiementService.getTpeType(mode) === 'worldline_tim',
    );
    const config = isWanted ? this._loadConfigFromRealm() : null;
    if (!config) return false;
    // Two connections at once would end each other.
    this.#switchingOff.cancel();
    // Read after the cancel above: the signal has to be the one that the next switching off will
    // end, not the one just ended.
    const switchedOff = this.#switchingOff.next;
    const warn = (message: string) => TpeLogService.warn('NexiOPI:autoConnect', message);
    journal('autoConnect', `Auto-connexion dans ${delay / 1000}s...`);
    await untilAborted(switchedOff, wait(delay));
    const isConnected = await tryPatiently({
      attempts,
      pause: BETWEEN_AUTO_CONNECTIONS,
      ended: switchedOff,
      // The steps build on each other: `connect` refuses without `initialize`, and `login` without
      // `connect`. The lost answer comes last because the terminal can be asked about it once it
      // is logged in.
      attempt: async (step, number) => {
        journal('autoConnect', `Tentative ${number}/${attempts}...`);
        await step(this.initialize(config));
        await step(this.connect());
        journal('autoConnect', 'Connecté, login...');
        await step(this.login());
        journal('autoConnect', 'Auto-connexion complète');
        await step(this.findLostAnswer(switchedOff));
      },
      onFailure: (error, number, pause) => {
        warn(`Tentative ${number} échouée: ${messageOf(error)}`);
        // Clears the flags so the next try goes through every step again. Were `#isLoggedIn` left
        // set, `login` would report success without asking the terminal.
        this.#startOver();
        // Releases those in `waitForAutoConnect` after the first failure, while further tries go
        // on in the background.
        onFailedTry();
        if (pause) journal('autoConnect', `Nouvelle tentative dans ${pause / 1000}s...`);
      },
    });
    if (!isConnected) warn(`Auto-connexion échouée après ${attempts} tentatives`);
    return isConnected;
  }

  get isAutoConnecting(): boolean {
    return this.#autoConnecting !== null;
  }

  /** The outcome of the automatic connection that runs; false at once when none does, or when one try has failed. */
  async waitForAutoConnect(): Promise<boolean> {
    if (!this.#autoConnecting) return false;
    journal('wait', 'Attente fin autoConnect...');
    // With the default three attempts, a caller gets false after the first failed one instead of
    // sitting through the pauses and the other two.
    return Promise.race([this.#autoConnecting, this.#failedTry]);
  }

  /** For whatever is about to be asked of the terminal: connects with the settings as they are now, unless it is. */
  async makeReady(ended: AbortSignal): Promise<void> {
    // The work has already begun when it is handed over, so an abort ends the waiting but does not
    // undo a step that is under way.
    const step = <R>(work: Promise<R>) => untilAborted(ended, work);
    await step(this.waitForAutoConnect());
    if (await step(this.isReady())) return;
    // After one failed try the automatic connection may still be running. It is ended here because
    // its next `#startOver` would tear down the connection made below.
    this.#switchingOff.cancel();
    const config = readNexiOpiConfig();
    if (!config.ipAddress) throw new TpeError('Adresse IP du PINpad Nexi non configurée');
    await step(this.initialize(config));
    await step(this.connect());
    await step(this.login());
  }

  /**
   * Null when another model is stored, when no address is set or when the settings cannot be read.
   * The last case is logged and not thrown, so the automatic connection just does not start.
   */
  _loadConfigFromRealm(): NexiOpiConfig | null {
    try {
      if (loadRealmConfig('tpe_model') !== 'nexi_opi') return null;
      const config = readNexiOpiConfig();
      if (config.ipAddress) return config;
      journal('config', 'Auto-connect ignoré - adresse IP non configurée');
    } catch (error) {
      TpeLogService.warn('NexiOPI:config', `Erreur lecture config Realm: ${messageOf(error)}`);
    }
    return null;
  }

  /** Other settings than those in use end the connection. */
  async initialize(given: Partial<NexiOpiConfig> & Pick<NexiOpiConfig, 'ipAddress'>): Promise<true> {
    if (!this.isAvailable()) throw new TpeError('TCP Socket non disponible');
    await loadXmlTools();
    // The defaults also replace 0 and the empty string, so a stored port of 0 becomes 4100.
    const config: NexiOpiConfig = {
      ipAddress: given.ipAddress,
      port: given.port || 4100,
      port1: given.port1 || 4102,
      workstationId: given.workstationId || 'POS1',
    };
    // Returning here keeps the connection and the login. After `#startOver` the flag is false, so
    // the same settings then go through the rest, yet channel 1 stays open.
    if (this.#isInitialized && this.#config && isSameConfig(config, this.#config)) {
      journal('init', 'Déjà initialisé, réutilisation');
      return true;
    }
    // Channel 1 is closed here because `connect` reuses a server that is listening; it would
    // otherwise stay on the old port.
    if (this.#config && !isSameConfig(config, this.#config)) {
      this.#startOver();
      await this.#channel1.close();
    }
    this.#config = config;
    OpiXmlBuilder.resetRequestIdCounter();
    this.#isInitialized = true;
    return true;
  }

  /** Only makes the register hear the terminal: whether the terminal is there shows when it logs in. */
  async connect(): Promise<true> {
    if (!this.#isInitialized) throw new TpeError("Service non initialisé. Appelez initialize() d'abord.");
    // The server outlives `#startOver`, so a reconnection with the same settings finds it open.
    // Listening again on the same port would fail.
    if (this.#channel1.isListening) {
      journal('channel1', 'Serveur Channel 1 récupéré (fast-refresh)');
    } else {
      await this.#listen(this.#held().port1);
    }
    this.#isConnected = true;
    this.#events.emit('connectCompleted', { connected: true });
    return true;
  }

  async #listen(port: number): Promise<void> {
    try {
      await this.#channel1.listen(port);
    } catch (error) {
      const text = messageOf(error);
      TpeLogService.warn('NexiOPI:channel1', `Erreur démarrage serveur: ${text}`);
      // A text that is exactly "erreur inconnue" is handled like a port in use; any other text is
      // passed on with its own message.
      if (!/EADDRINUSE|already in use|^erreur inconnue$/.test(text)) {
        throw new TpeError(`Channel 1 serveur: ${text}`);
      }
      journal('channel1', 'Port probablement déjà utilisé, fermeture complète nécessaire');
      throw new TpeError(
        "Port Channel 1 déjà utilisé. Fermez et relancez l'app complètement (pas juste reload).",
      );
    }
  }

  /**
   * The automatic connection is ended first, or it could connect again right after. The settings
   * stay, so `reconnect` remains possible.
   */
  async disconnect(): Promise<void> {
    this.#switchingOff.cancel();
    this.#startOver();
    await this.#channel1.close();
  }

  async reconnect(): Promise<true> {
    const config = this.#config;
    if (!config) throw new TpeError('Impossible de reconnecter : pas de configuration sauvegardée');
    return reconnectPatiently(this.nextCancel, {
      connect: async (step) => {
        // Without this, `initialize` would find the same settings in use and `login` would return
        // at once, and nothing would be connected anew.
        this.#startOver();
        await step(this.initialize(config));
        await step(this.connect());
        await step(this.login());
        journal('reconnect', 'Reconnexion réussie');
      },
      onAttempt: (attempt) => journal('reconnect', `Tentative ${attempt}`),
      onFailure: (text) => TpeLogService.error('NexiOPI:reconnect', `Échec: ${text}`),
    });
  }

  async login(): Promise<Pick<OpiServiceResponse, 'overallResult'>> {
    // Logging in twice is harmless to callers: the second call reports success without a request.
    if (this.#isLoggedIn) {
      journal('login', 'Déjà loggé, pas de re-login');
      return { overallResult: 'Success' };
    }
    if (!this.#isConnected) throw new TpeError(NOT_CONNECTED);
    const answer = await this.#askService({ requestType: 'Login' }, 15_000);
    if (answer.overallResult !== 'Success') throw new TpeError(`Login échoué: ${answer.overallResult}`);
    this.#isLoggedIn = true;
    journal('login', 'Login OK');
    return answer;
  }

  /**
   * Failure is logged and answered with undefined, as is the call when there is no connection, so
   * callers need no error handling.
   */
  async logout(mode = '3'): Promise<OpiServiceResponse | undefined> {
    if (!this.#isConnected) return undefined;
    try {
      const answer = await this.#askService({ requestType: 'Logoff', mode }, 10_000);
      journal('logout', `Logoff: ${answer.overallResult}`);
      return answer;
    } catch (error) {
      TpeLogService.warn('NexiOPI:logout', `Erreur logoff: ${messageOf(error)}`);
      return undefined;
    }
  }

  /** These terminals have no shift to open or close. */
  async activate(): Promise<true> {
    return true;
  }

  async deactivate(): Promise<true> {
    return true;
  }

  /**
   * Of a payment that has a name `recall` tells later what became of it, until `nexiPayments` forgets it. `sending` is called
   * once the terminal can be asked so, and sends it.
   */
  async startPayment(
    amountCents: number,
    currency = getDeviseActive().code,
    type: PaymentType = 'purchase',
    sale?: string,
    sending: Sending = (send) => send(),
  ): Promise<OpiOutcome> {
    this.#mustBeConnected();
    // It would take the first one's place, and nobody would hear what the card was charged.
    if (this.#isPaying) throw new TpeError(BUSY);
    // No `await` stands between the check above and this line, so two calls made together cannot
    // both pass. The `finally` below frees it on every way out, including a cancel during the
    // waits.
    this.#isPaying = true;
    try {
      // Taken before the first wait, so that a cancel during the waits below stops the payment
      // before it is sent.
      const cancelled = this.nextCancel;
      // Else the terminal may never hear of it, and take the old payment besides the new one.
      if (this.#aborting) await untilAborted(cancelled, this.#aborting);
      // An earlier payment of unknown outcome has to be cleared up before a new request goes out.
      // Unlike `findLostAnswer`, this lets a failure through, which then stops the new payment.
      await this.#settle(cancelled);
      await this.#lostAnswers.stopOnce();
      const requestType = REQUEST_TYPES[type] ?? REQUEST_TYPES.purchase;
      cancelled.throwIfAborted();
      return await this.#pay(amountCents, currency, requestType, cancelled, sending, sale);
    } finally {
      this.#isPaying = false;
    }
  }

  /**
   * Sends the payment and returns its outcome. With a `sale`, `#lostAnswers` surrounds the
   * sending, so that `recall` can look the payment up by that name; without one the request goes
   * out directly.
   */
  async #pay(
    amountCents: number,
    currency: string,
    requestType: string,
    cancelled: AbortSignal,
    sending: Sending,
    sale?: string,
  ): Promise<OpiOutcome> {
    // The request carries units and not cents: 1250 becomes 12.5, and the journal shows 12.50.
    // `sent` keeps the whole cents for comparing with the answer.
    const amount = amountCents / 100;
    journal('transaction', `${requestType} ${amount.toFixed(2)} ${currency}`);
    const { workstationId } = this.#held();
    const clerkId = this.#clerkId();
    const { xml, requestId } = OpiXmlBuilder.buildCardServiceRequest({
      workstationId,
      requestType,
      amount,
      currency,
      clerkId,
    });
    const sent = { requestId, requestType, workstationId, amountCents, currency };
    // The cancel is checked once more here, because the cashier may have cancelled before `during`
    // gets to call this.
    const ask = async () => {
      cancelled.throwIfAborted();
      return sending(() => this.#answerTo(xml, sent, cancelled));
    };
    const answer = await (sale === undefined ? ask() : this.#lostAnswers.during({ ...sent, sale }, ask));
    await this.#lostAnswers.remember(answer);
    const { overallResult, approvalCode } = answer;
    journal('transaction', `Résultat: ${overallResult}`, {
      requestType,
      amountCents,
      currency,
      approvalCode,
    });
    return answer;
  }

  /**
   * Returns an answer that matches the payment sent, or goes looking for it. An answer for another
   * payment is treated like none at all, since taking it would report a wrong outcome.
   */
  async #answerTo(xml: string, sent: SentPayment, cancelled: AbortSignal): Promise<OpiOutcome> {
    try {
      const answer = (await this.#channel0.ask(xml, 120_000, true)) as OpiCardServiceResponse;
      if (answersPayment(sent, answer)) return answer;
      TpeLogService.error('NexiOPI:unknown', "Réponse d'une autre transaction ou dans une autre devise");
    } catch (error) {
      // Goes on to search when the error says both that the answer was lost and that the terminal
      // did not reply. Any other error is final and is passed on as it is.
      if (!(error instanceof TpeError && error.answerLost && error.isUnanswered)) throw error;
    }
    const displayContent = i18n.t('modals.encaissement.status.connectionLost');
    this.#events.emit('terminalStatusChanged', { displayContent });
    try {
      return await this.#lostAnswers.find(sent, this.#asking(cancelled));
    } catch (error) {
      // Once the request is out, a cancel does not prove that nothing was charged, so the error
      // carries `answerLost`.
      throw cancelled.aborted ? cancelledByCashier(true) : error;
    }
  }

  /**
   * What `#lostAnswers` needs to put its question: when to stop, and how to ask the terminal for
   * its last message.
   */
  #asking(cancelled: AbortSignal) {
    return {
      cancelled,
      repeat: async () => {
        // The terminal prints its receipts there, and a device that was started anew has forgotten it.
        if (!this.#channel1.isListening) await this.connect().catch(() => {});
        return this.repeatLastMessage();
      },
    };
  }

  /**
   * Waits until the terminal tells what became of this payment, which may still go on, or until the cashier
   * cancels. Answers the payment, with its outcome if that is known, and null when no card was charged.
   */
  async recall(sale: string): Promise<OpenPayment | null> {
    // Taken before the lookup, so that a cancel during the lookup counts too.
    const cancelled = this.nextCancel;
    const open = await nexiPayments.find(sale);
    if (!open || open.answer || open.isForgotten) return open;
    let isReady = false;
    try {
      await this.makeReady(cancelled);
      isReady = true;
      // Another one may be asking already, without patience.
      if (await this.#settle(cancelled)) await this.#settle(cancelled, true);
    } catch (error) {
      TpeLogService.warn('NexiOPI:unknown', messageOf(error));
    }
    // If the terminal was not ready, the question could not have been asked, and the payment is
    // returned as it is stored.
    if (cancelled.aborted && isReady) {
      // The terminal has given it up, or had taken the card just before: it can say so in a moment.
      await this.#aborting;
      await this.#settledAfterCancel;
    }
    // Looked up again because the rounds above may have recorded an outcome since the first
    // lookup.
    return nexiPayments.find(sale);
  }

  /** Asks what became of the last payment or refund, if nobody knows: what is asked next makes the terminal forget it. */
  async findLostAnswer(ended: AbortSignal): Promise<void> {
    // A failed question is logged and the caller goes on, but an abort is thrown, so that a
    // cancelled operation does not continue.
    await this.#settle(ended).catch((error) => {
      ended.throwIfAborted();
      TpeLogService.warn('NexiOPI:unknown', messageOf(error));
    });
  }

  /** Once for all who want to know at the same time. */
  #settle(ended: AbortSignal, isPatient = false): Promise<OpenPayment | null> {
    // A short question follows the connection's signal and not the caller's: one caller giving up
    // must not end it for the others who share it. A patient one lasts as long as its caller
    // waits.
    const asking = this.#asking(isPatient ? ended : this.#switchingOff.next);
    // If a question is running, the newcomer joins it and its own `isPatient` has no effect.
    this.#settling ??= this.#lostAnswers.settle(asking, isPatient).finally(() => {
      this.#settling = null;
    });
    // Lets this caller leave on its own signal while the shared question goes on.
    return untilAborted(ended, this.#settling);
  }

  /** The guest may have paid at that very moment. Asked now, it keeps nobody waiting at the next payment. */
  async #settleAfterCancel(): Promise<void> {
    // Read before the pause, so that a disconnection during that second is noticed afterwards.
    const switchedOff = this.#switchingOff.next;
    await wait(BEFORE_ASKING_OF_CANCELLED);
    // A payment begun meanwhile settles the old one itself in `startPayment`.
    if (!this.#isPaying && !switchedOff.aborted) await this.findLostAnswer(switchedOff);
  }

  async repeatLastMessage(): Promise<OpiCardServiceResponse> {
    // Checks the plain flag and not `isConnected`: the question must still be possible when the
    // settings have changed or channel 1 has stopped listening.
    if (!this.#isConnected) throw new TpeError(NOT_CONNECTED);
    this.#mustBeFree();
    return this.#askAboutCards('RepeatLastMessage', 20_000);
  }

  /** The receipts come as events while the terminal prints them again. */
  async reprintLastReceipt() {
    this.#mustBeConnected();
    this.#mustBeFree();
    await this.findLostAnswer(this.nextCancel);
    // Listening has to begin before the request, as the receipts may arrive ahead of the answer.
    // The `finally` removes the listeners even when the request fails.
    const { receipts, remove } = collectReceipts(this);
    try {
      const answer = await this.#askAboutCards('TicketReprint', 30_000);
      const { overallResult } = answer;
      journal('reprint', `TicketReprint: ${overallResult}`);
      return {
        success: overallResult === 'Success',
        overallResult,
        receiptClient: receipts.receiptClient?.trim() ?? null,
        receiptMerchant: receipts.receiptMerchant?.trim() ?? null,
      };
    } finally {
      remove();
    }
  }

  /** The kinds of cards that the terminal accepts. */
  async getCardCircuits() {
    if (!this.#isConnected) throw new TpeError(NOT_CONNECTED);
    this.#mustBeFree();
    // The lost answer is asked for first, since this request would make the terminal forget it.
    await this.findLostAnswer(this.nextCancel);
    const request = { requestType: 'GetCardCircuits', shiftNumber: '0', clerkId: this.#clerkId() };
    const { overallResult, cardCircuitCollection } = await this.#askService(request, 15_000);
    if (overallResult !== 'Success') {
      throw new TpeError(`Récupération des marques échouée: ${overallResult}`);
    }
    return OpiXmlBuilder.extractCardCircuits(cardCircuitCollection);
  }

  async commit(): Promise<{ success: true }> {
    journal('commit', 'No-op (OPI : transaction finale dès réponse)');
    return { success: true };
  }

  async rollback(): Promise<{ success: true }> {
    journal('rollback', 'No-op (OPI : utiliser PaymentReversal si nécessaire)');
    return { success: true };
  }

  /**
   * Has to be read before the work it should stop, as it is ended by the next call of `cancel`.
   */
  get nextCancel(): AbortSignal {
    return this.#cancellation.next;
  }

  async cancel(): Promise<{ success: true }> {
    journal('cancel', 'Annulation demandée...');
    // Those who wait on `nextCancel` are released first, then the request on channel 0 is ended
    // and its connection dropped, and after that the terminal is told.
    this.#cancellation.cancel();
    this.#channel0.cancel(cancelledByCashier);
    this.#channel0.drop();
    // Stored before it is awaited, so that a payment started right away waits until the abort has
    // gone out. `#abort` catches its own errors, so nobody waiting on it gets a rejection.
    this.#aborting = this.#abort();
    await this.#aborting;
    // Not awaited, so the cashier does not wait for the answer. `recall` finds this promise in
    // place because this method began waiting on `#aborting` before it did.
    this.#settledAfterCancel = this.#settleAfterCancel().catch(() => {});
    return { success: true };
  }

  async #abort(): Promise<void> {
    try {
      // After a restart the guest may still be there before the register has connected.
      const config = this.#config ? null : this._loadConfigFromRealm();
      if (config) await this.initialize(config);
      // Throws when there are no settings at all; the `catch` turns that into a warning, and
      // `cancel` still completes.
      const { workstationId } = this.#held();
      const request = { workstationId, requestType: 'AbortRequest' };
      await this.#channel0.tell(OpiXmlBuilder.buildCardServiceRequest(request).xml);
      journal('cancel', 'AbortRequest envoyé');
    } catch (error) {
      TpeLogService.warn('NexiOPI:cancel', `AbortRequest échoué (non critique): ${messageOf(error)}`);
    }
  }

  /**
   * Closes the day on the terminal. The lost answer is looked for beforehand; if that fails the
   * closing still goes ahead, but a cancel stops it.
   */
  async balance() {
    this.#mustBeConnected();
    await this.findLostAnswer(this.nextCancel);
    journal('balance', 'Clôture journalière (Reconciliation)...');
    const answer = await this.#askService({ requestType: 'Reconciliation' }, 60_000);
    if (answer.overallResult !== 'Success') throw new TpeError(`Clôture échouée: ${answer.overallResult}`);
    journal('balance', 'Clôture terminée');
    const reconciliationDetails = OpiXmlBuilder.extractReconciliationDetails(answer.reconciliation);
    return { ...answer, reconciliationDetails };
  }

  /**
   * Reports the plain flag, not the stricter `isConnected`, and an empty address with port 0 when
   * no settings are held.
   */
  async getStatus() {
    const { ipAddress = '', port = 0, workstationId = '' } = this.#config ?? {};
    return { connected: this.#isConnected, ipAddress, port, workstationId };
  }

  async isReady(): Promise<boolean> {
    return this.isConnected && this.#isLoggedIn;
  }

  /** Settings that were changed meanwhile ask for another connection. */
  get isConnected(): boolean {
    // A server that stopped listening or changed settings make this false although `#isConnected`
    // is still set, so `makeReady` connects again.
    return this.#isConnected && this.#channel1.isListening && !this.#isOutdated();
  }

  #isOutdated(): boolean {
    // Settings that cannot be read, or that lack an address, do not count as changed: a read error
    // must not make a working connection look lost.
    const stored = answerOr(null, 'Nexi: configuration illisible:', readNexiOpiConfig);
    return Boolean(stored?.ipAddress && this.#config && !isSameConfig(stored, this.#config));
  }

  async dispose(): Promise<void> {
    // Comes before the settings and listeners are dropped, so the connection is shut down while
    // both are still in place.
    await this.disconnect();
    this.#config = null;
    this.removeAllListeners();
  }

  addEventListener<E extends keyof TpeDriverEvents>(
    name: E,
    callback: (payload: TpeDriverEvents[E]) => void,
  ) {
    return this.#events.add(name, callback);
  }

  removeAllListeners(): void {
    this.#events.clear();
  }

  translateError(code: string | null | undefined, message?: string | null): string {
    return translateOpiError(code, message);
  }

  parseTransactionResult(response: OpiOutcome | null | undefined) {
    return parseOpiResult(response);
  }

  /**
   * For requests about the terminal itself, such as login or reconciliation; payments and
   * questions about cards use the other kind of request.
   */
  async #askService(
    request: Parameters<typeof OpiXmlBuilder.buildServiceRequest>[0],
    timeout: number,
  ): Promise<OpiServiceResponse> {
    const { workstationId } = this.#held();
    const { xml } = OpiXmlBuilder.buildServiceRequest({ workstationId, ...request });
    return (await this.#channel0.ask(xml, timeout)) as OpiServiceResponse;
  }

  async #askAboutCards(requestType: string, timeout: number): Promise<OpiCardServiceResponse> {
    const { xml } = OpiXmlBuilder.buildCardServiceRequest({
      workstationId: this.#held().workstationId,
      requestType,
      clerkId: this.#clerkId(),
      requestTransactionInformation: true,
      requestToken: true,
    });
    return (await this.#channel0.ask(xml, timeout)) as OpiCardServiceResponse;
  }

  /**
   * Falls back to '1' when nobody is logged in, so a request has a clerk either way.
   */
  #clerkId(): string {
    return AuthService.getCurrentUser()?.id || '1';
  }

  /**
   * Gives the settings as non-null, or throws the same error as a missing connection.
   */
  #held(): NexiOpiConfig {
    if (!this.#config) throw new TpeError(NOT_CONNECTED);
    return this.#config;
  }

  #mustBeConnected(): void {
    if (!this.isConnected) throw new TpeError(NOT_CONNECTED);
  }

  /**
   * Channel 0 carries one exchange at a time here, so a second question is refused instead of
   * queued.
   */
  #mustBeFree(): void {
    if (!this.#channel0.isBusy) return;
    throw new TpeError(BUSY);
  }

  /** Forgets the connection but not the settings, and still listens for the terminal. */
  #startOver(): void {
    this.#channel0.reset();
    // Hangs up without closing the server, which `connect` then reuses. `disconnect` closes it
    // afterwards, as does `initialize` when the settings differ.
    this.#channel1.hangUp();
    this.#isInitialized = false;
    this.#isConnected = false;
    this.#isLoggedIn = false;
  }
}

/**
 * One instance for the whole app, so that the flags and the running payment are shared by all who
 * use the terminal.
 */
export const NexiOpiService = new NexiOpiServiceClass();
