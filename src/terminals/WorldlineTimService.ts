/*
 * Drives a payment terminal through the Worldline TIM SDK on Android: it sets the SDK up,
 * connects, takes payments and closes the day. The order of the steps is initialize, connect,
 * login, activate; `autoConnect` and `reconnect` walk through it and dispose the SDK before they
 * repeat an attempt. A payment first waits until the terminal is idle and then hands over to the
 * SDK. The methods share the flags for initialized and connected, the stored config and the
 * running promises. Two cancellations end the waits: one for payments and reconnections, one for
 * the automatic connection.
 */
import { loadRealmConfig } from '../data/loadRealmConfig';
import { getDeviseActive } from '../data/money/getDeviseActive';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import { untilAborted } from '../platform/time/untilAborted';
import { wait } from '../platform/time/wait';
import type { TimConfig, TimTransaction, WorldlineTim } from '../platform/WorldlineTim';
import { ImprimanteService } from '../printing/ImprimanteService';
import { Cancellation } from './Cancellation';
import { reconnectPatiently } from './reconnectPatiently';
import type { TpeDriver } from './TpeDriver';
import type { TpeDriverEvents } from './TpeDriverEvents';
import { TpeError } from './TpeError';
import { TpeLogService } from './TpeLogService';
import type { ApprovedPurchase } from './tim/ApprovedPurchase';
import { parseTimResult } from './tim/parseTimResult';
import { readTimSettings } from './tim/readTimSettings';
import { toTimConfig } from './tim/toTimConfig';
import { translateTimError } from './tim/translateTimError';
import { tryPatiently } from './tryPatiently';

/** The SDK has no others. */
const EVENTS: readonly string[] = [
  'transactionCompleted',
  'terminalStatusChanged',
  'disconnected',
  'error',
  'connectCompleted',
  'balanceCompleted',
  'commitCompleted',
] satisfies (keyof TpeDriverEvents)[];

/**
 * Milliseconds, like the two below. A payment looks at the terminal every 300 ms and gives up once
 * more than 6000 ms have passed, which makes at most 21 looks: at 0, 300, 600 and so on up to
 * 6000.
 */
const PATIENCE_FOR_IDLE = 6000;
const BETWEEN_IDLE_CHECKS = 300;
const BETWEEN_AUTO_CONNECTIONS = 3000;

const NOT_AVAILABLE = 'Worldline TIM SDK non disponible (Android uniquement)';
const NOT_INITIALIZED = 'Terminal non initialisé.';
const CANCELLED = "L'opérateur a annulé la transaction.";

type Subscription = { remove(): void };

const journal = (action: string, message: string, details?: unknown) =>
  TpeLogService.info(action, message, details);
/**
 * An empty or absent status becomes 'UNKNOWN', which is not 'IDLE', so a terminal that says
 * nothing counts as busy.
 */
const upper = (status: string | null | undefined) => status?.toUpperCase() || 'UNKNOWN';

/** The Worldline terminals, through their maker's SDK. Without it there is no terminal. */
class WorldlineTimServiceClass implements TpeDriver {
  /**
   * Kept after a lost connection, because `reconnect` starts from it. `connect` also compares it
   * by identity to notice a change during its wait.
   */
  #config: TimConfig | null = null;
  #isInitialized = false;
  #isConnected = false;
  /**
   * True while `disconnect` waits for its answer, so that the listener set in `initialize` can
   * tell a wanted disconnection from a lost one.
   */
  #isDisconnecting = false;
  #autoConnecting: Promise<boolean> | null = null;
  /**
   * Covers the wait for an idle terminal too, so a second payment is refused from the first moment
   * on.
   */
  #paying: Promise<TimTransaction | null> | null = null;
  #lastApproved: ApprovedPurchase | null = null;
  #lostConnections: Subscription | null = null;
  readonly #subscriptions = new Set<Subscription>();
  readonly #cancellation = new Cancellation(() => new TpeError(CANCELLED, { resultCode: 'API_CANCEL_ECR' }));
  /** Ends the automatic connection, which would else switch on what was switched off. */
  readonly #switchingOff = new Cancellation(() => new TpeError('Terminal désactivé'));

  isAvailable(): boolean {
    return platform.os === 'android' && platform.worldlineTim !== null;
  }

  /**
   * Throws where there is no SDK. The async methods that read it turn this into a rejected
   * promise; `addEventListener` isn't async and so checks `isAvailable` first.
   */
  get #sdk(): WorldlineTim {
    if (!this.isAvailable()) throw new TpeError(NOT_AVAILABLE);
    return platform.worldlineTim!;
  }

  /**
   * `delay` is in milliseconds and lies before the first attempt; `tag` only marks the log lines.
   * A failed connection is answered with false. A call while one runs gets that one's outcome,
   * whatever delay and attempts it asks for itself.
   */
  async autoConnect(delay = 5000, attempts = 3, tag = 'default'): Promise<boolean> {
    if (!this.isAvailable()) return false;
    if (this.#isConnected) {
      journal('autoConnect', `[${tag}] Ignoré: TPE déjà connecté`);
      return true;
    }
    if (this.#autoConnecting) {
      journal('autoConnect', `[${tag}] Auto-connect déjà en cours, attente de la promesse existante`);
      return this.#autoConnecting;
    }
    // Nothing is awaited between the checks above and this line, so no second call can slip in.
    // `finally` comes last, so the field is empty again when the caller gets the outcome.
    this.#autoConnecting = this.#connectInBackground(delay, attempts, tag)
      .catch((error) => {
        TpeLogService.warn('autoConnect', `[${tag}] Auto-connexion échouée: ${messageOf(error)}`);
        return false;
      })
      .finally(() => {
        this.#autoConnecting = null;
      });
    return this.#autoConnecting;
  }

  get isAutoConnecting(): boolean {
    return this.#autoConnecting !== null;
  }

  /** The outcome of the automatic connection that runs; false at once when none does. */
  async waitForAutoConnect(): Promise<boolean> {
    return this.#autoConnecting ?? false;
  }

  async #connectInBackground(delay: number, attempts: number, tag: string): Promise<boolean> {
    const say = (message: string) => journal('autoConnect', `[${tag}] ${message}`);
    const warn = (message: string) => TpeLogService.warn('autoConnect', `[${tag}] ${message}`);
    // Taken before the first wait, so that a `dispose` during the delay ends this connection too.
    const switchedOff = this.#switchingOff.next;
    const config = this._loadConfigFromRealm();
    if (!config) {
      journal('config', `[${tag}] Auto-connect ignoré - aucune configuration TIM exploitable`);
      return false;
    }
    say(`Auto-connexion dans ${delay / 1000}s... (mode=${config.connectionMode})`);
    await untilAborted(switchedOff, wait(delay));
    const isConnected = await tryPatiently({
      attempts,
      pause: BETWEEN_AUTO_CONNECTIONS,
      ended: switchedOff,
      attempt: async (step, number) => {
        const state = `initialized=${this.#isInitialized}, connected=${this.#isConnected}`;
        say(`Tentative ${number}/${attempts} (${state})`);
        // A terminal that was initialized or connected during the delay keeps that state, and only
        // what is lacking is done before the login. After a failure the flags have been cleared,
        // so the next attempt sets everything up again.
        if (!this.#isInitialized) await step(this.initialize(config));
        if (this.#isConnected) say('Skip connect: déjà connecté');
        else await step(this.connect());
        say('Login en cours...');
        await step(this.login());
        say('Activation du shift en cours...');
        await step(this.activate());
        say('Auto-connexion complète (connect → login → activate)');
      },
      onFailure: async (error, number, pause) => {
        warn(`Tentative ${number} échouée: ${messageOf(error)}`);
        // A payment that began meanwhile would lose its answer.
        await untilAborted(switchedOff, Promise.resolve(this.#paying?.catch(() => {})));
        say('Dispose avant retry');
        // Asks the SDK directly, since the service's own `dispose` would cancel this very
        // connection. A failure is only logged, so that the flags below are still cleared.
        await this.#sdk.dispose().catch((failure) => {
          warn(`Dispose avant retry échoué: ${messageOf(failure)}`);
        });
        this.#startOver();
        if (pause) say(`Nouvelle tentative dans ${pause / 1000}s...`);
      },
    });
    if (!isConnected) warn(`Auto-connexion échouée après ${attempts} tentatives`);
    return isConnected;
  }

  /**
   * Null means that no automatic connection should be tried: nothing is set, the fixed address is
   * lacking, or the settings couldn't be read.
   */
  _loadConfigFromRealm(): TimConfig | null {
    try {
      const keys = ['tim_connection_mode', 'tim_terminal_id', 'tim_ip_address', 'tim_port'] as const;
      if (!keys.some((cle) => loadRealmConfig(cle))) return null;
      const settings = readTimSettings();
      if (settings.connectionMode === 'fixedIp' && !settings.ipAddress) {
        journal('config', 'Auto-connect ignoré - adresse IP non configurée');
        return null;
      }
      return toTimConfig({
        ...settings,
        posId: loadRealmConfig('code_caisse') || loadRealmConfig('codecaisse') || '',
        printWidth: ImprimanteService.getImprimanteCaisse()?.largeurCaracteres,
      });
    } catch (error) {
      TpeLogService.warn('config', `Erreur lecture config Realm: ${messageOf(error)}`);
      return null;
    }
  }

  /**
   * Takes a partial config, which `toTimConfig` completes. It is stored before the permissions are
   * asked and the SDK answers, so `reconnect` can use it even after a failure here.
   */
  async initialize(config: Partial<Omit<TimConfig, 'integratorId'>>): Promise<true> {
    const sdk = this.#sdk;
    this.#config = toTimConfig(config);
    const { connectionMode, terminalId, ipAddress, port, posId, printWidth } = this.#config;
    const { tipAllowed, dccAllowed } = this.#config;
    if (connectionMode === 'broadcast') await this.#askPermissions();
    journal(
      'lifecycle',
      `initialize(mode=${connectionMode}, terminalId=${terminalId || 'n/a'}, ip=${ipAddress || 'n/a'}, port=${port}, posId=${posId || 'n/a'}, printWidth=${printWidth}, tipAllowed=${tipAllowed}, dccAllowed=${dccAllowed})`,
    );
    await sdk.initialize(this.#config);
    this.#isInitialized = true;
    this.#lostConnections?.remove();
    // The listener of an earlier `initialize` was removed just above, else one disconnection would
    // be logged several times. The flag falls for wanted and unwanted ones alike; only the log
    // differs.
    this.#lostConnections = this.addEventListener('disconnected', (event) => {
      this.#isConnected = false;
      if (this.#isDisconnecting) journal('disconnect', 'Déconnexion intentionnelle');
      else TpeLogService.warn('disconnect', 'Déconnexion inattendue détectée', event?.error);
    });
    journal('lifecycle', 'initialize OK');
    return true;
  }

  /** Finding a terminal in the network tells where the machine is. */
  async #askPermissions(): Promise<void> {
    const { apiLevel, request } = platform.permissions;
    // Android asks for such permissions at run time from API level 23 on, and the one for nearby
    // Wi-Fi devices exists from 33 on. So level 22 asks for nothing, level 30 for the location
    // alone and level 34 for both.
    if (platform.os !== 'android' || !apiLevel || apiLevel < 23) return;
    const names = ['android.permission.ACCESS_FINE_LOCATION'];
    if (apiLevel >= 33) names.push('android.permission.NEARBY_WIFI_DEVICES');
    const refused = await request(names);
    if (refused.length === 0) return;
    TpeLogService.warn('permissions', `Permissions broadcast refusées: ${refused.join(', ')}`);
    throw new TpeError(
      'Permissions Android manquantes pour la découverte broadcast (Localisation / Wi-Fi à proximité).',
    );
  }

  async connect(): Promise<unknown> {
    if (!this.#isInitialized) throw new TpeError("Terminal non initialisé. Appelez initialize() d'abord.");
    const config = this.#config;
    const answer = await this.#call('connect').catch((error) => {
      throw new TpeError(messageOf(error), { isSilent: true });
    });
    // Else the terminal was switched off meanwhile.
    if (this.#config === config) this.#isConnected = true;
    return answer;
  }

  async disconnect(): Promise<unknown> {
    // Both flags are set before the SDK is called, since its event may come before its answer. The
    // terminal counts as disconnected even when the call fails.
    this.#isDisconnecting = true;
    this.#isConnected = false;
    try {
      return await this.#call('disconnect');
    } finally {
      this.#isDisconnecting = false;
    }
  }

  async reconnect(): Promise<true> {
    const config = this.#config;
    if (!config) throw new TpeError('Impossible de reconnecter : pas de configuration sauvegardée');
    // The signal comes from the same cancellation as that of the payments, so `cancel` also
    // applies to a reconnection.
    return reconnectPatiently(this.nextCancel, {
      connect: async (step) => {
        // Only the SDK is disposed here: the service's own `dispose` would also drop the listeners
        // and the last approval. A failure is ignored, as `initialize` follows in either case.
        await step(this.#sdk.dispose().catch(() => {}));
        this.#startOver();
        await step(this.initialize(config));
        await step(this.connect());
        await step(this.login());
        await step(this.activate());
        journal('reconnect', 'Reconnexion réussie (connect → login → activate)');
      },
      onAttempt: (attempt) => journal('reconnect', `Tentative de reconnexion ${attempt}`),
      onFailure: (text) => TpeLogService.error('reconnect', `Échec reconnexion: ${text}`),
    });
  }

  async login(): Promise<unknown> {
    return this.#call('login');
  }

  async logout(): Promise<unknown> {
    return this.#call('logout');
  }

  async activate(): Promise<unknown> {
    return this.#call('activate');
  }

  async deactivate(): Promise<unknown> {
    return this.#call('deactivate');
  }

  /**
   * Logs before and after, so a call that fails or hangs leaves its start line without an OK.
   */
  async #call(
    name: 'connect' | 'disconnect' | 'login' | 'logout' | 'activate' | 'deactivate' | 'dispose',
  ): Promise<unknown> {
    journal('lifecycle', `${name}()`);
    const answer = await this.#sdk[name]();
    journal('lifecycle', `${name} OK`);
    return answer;
  }

  /** What it answers waits for `commit` or `rollback` when its `pendingCommit` is true. */
  async startPayment(
    amountCents: number,
    currency = getDeviseActive().code,
    type: 'purchase' | 'credit' | 'reversal' = 'purchase',
    tipAmountCents = 0,
    dccAllowed = false,
    tipAllowed = false,
    reversalTransSeq: string | null = null,
  ): Promise<TimTransaction | null> {
    if (!this.#isInitialized) throw new TpeError(NOT_INITIALIZED);
    if (this.#paying) throw new TpeError(translateTimError('REQUEST_PENDING'));
    const request = {
      type,
      amountCents,
      currency,
      tipAmountCents,
      dccAllowed,
      tipAllowed,
      reversalTransSeq,
    };
    // Nothing is awaited between the check of `#paying` and its assignment, so two quick calls
    // can't both start a payment. The comparison matters after `dispose`, which empties the field:
    // an old payment that ends later must not clear one begun since.
    const paying = this.#pay(request, this.nextCancel).finally(() => {
      if (this.#paying === paying) this.#paying = null;
    });
    this.#paying = paying;
    return paying;
  }

  async #pay(
    request: {
      readonly type: 'purchase' | 'credit' | 'reversal';
      readonly amountCents: number;
      readonly currency: string;
      readonly tipAmountCents: number;
      readonly dccAllowed: boolean;
      readonly tipAllowed: boolean;
      readonly reversalTransSeq: string | null;
    },
    cancelled: AbortSignal,
  ): Promise<TimTransaction | null> {
    const { type, amountCents, currency, tipAmountCents, dccAllowed, tipAllowed } = request;
    await this.#untilIdle(cancelled);
    // The last moment to stop without the terminal: a cancel that came along with the idle answer
    // is caught here, before the SDK starts anything.
    cancelled.throwIfAborted();
    const allowances = `tip: ${tipAmountCents}, dccAllowed: ${dccAllowed}, tipAllowed: ${tipAllowed}`;
    journal('transaction', `${type} ${amountCents} centimes ${currency} (${allowances})`);
    let raw: TimTransaction | null;
    try {
      raw = await this.#sdk.startTransaction(
        type,
        amountCents,
        currency,
        tipAmountCents,
        dccAllowed,
        tipAllowed,
        request.reversalTransSeq,
      );
    } catch (error) {
      const text = messageOf(error);
      TpeLogService.error('transaction', `Erreur transaction: ${text}`, request);
      // The card may have been charged although the call failed, so the error says that the answer
      // is lost. A busy terminal or a cancel before the start doesn't get this mark, as nothing
      // was asked of the terminal yet.
      throw new TpeError(text, { answerLost: true });
    }
    // Credits and reversals leave the last approval as it is. An empty reference becomes null,
    // while `transSeq` is compared with null only, so 0 is kept as "0".
    if (type === 'purchase' && raw?.result === 'SUCCESS') {
      this.#lastApproved = {
        amountCents,
        currency,
        transactionRef: raw.transactionRef || null,
        sixTrxRefNum: raw.sixTrxRefNum || null,
        transSeq: raw.transSeq == null ? null : String(raw.transSeq),
        createdAt: new Date(),
      };
    }
    journal('transaction', 'Résultat reçu (pendingCommit=true)', request);
    return raw;
  }

  /** Another transaction may still run, of this register or of another one. */
  async #untilIdle(cancelled: AbortSignal): Promise<void> {
    const start = performance.now();
    let transaction = 'UNKNOWN';
    let connection = 'UNKNOWN';
    do {
      // A failed status check doesn't end the wait: the last known values stay and the next round
      // asks again. The time limit is read only after a round, so it doesn't cut short a status
      // call that is still running.
      const status = await untilAborted(
        cancelled,
        this.getStatus().catch(() => null),
      );
      if (status) {
        transaction = upper(status.transactionStatus);
        connection = upper(status.connectionStatus);
      }
      if (transaction === 'IDLE') return;
      await untilAborted(cancelled, wait(BETWEEN_IDLE_CHECKS));
    } while (performance.now() - start <= PATIENCE_FOR_IDLE);
    const statuses = `transactionStatus=${transaction}, connectionStatus=${connection}`;
    TpeLogService.warn('transaction', `Pré-check IDLE échoué (${statuses})`);
    throw new TpeError(`Terminal occupé (${transaction}). Réessayez dans quelques secondes.`);
  }

  /** The last purchase that the terminal approved since the start, also one that was rolled back. */
  getLastApprovedTransactionInfo(): ApprovedPurchase | null {
    return this.#lastApproved;
  }

  async commit(): Promise<unknown> {
    return this.#journaled('commit', () => this.#sdk.commit(), {
      start: 'Commit de la transaction...',
      end: 'Commit réussi',
      failure: 'Erreur commit',
    });
  }

  async rollback(): Promise<unknown> {
    return this.#journaled('rollback', () => this.#sdk.rollback(), {
      start: 'Rollback de la transaction...',
      end: 'Rollback réussi',
      failure: 'Erreur rollback',
    });
  }

  get nextCancel(): AbortSignal {
    return this.#cancellation.next;
  }

  /** A payment that the terminal has already goes on to its own end, which may be an approval. */
  async cancel(): Promise<unknown> {
    // Comes before the call to the SDK, so that the service's own waits are told even when that
    // call fails. The automatic connection has its own cancellation and isn't touched.
    this.#cancellation.cancel();
    return this.#journaled('cancel', () => this.#sdk.cancel(), {
      start: 'Cancel de la transaction en cours...',
      end: 'Cancel envoyé',
      failure: 'Erreur cancel',
    });
  }

  async balance() {
    if (!this.#isInitialized) throw new TpeError(NOT_INITIALIZED);
    return this.#journaled('balance', () => this.#sdk.balance(), {
      start: 'Clôture journalière en cours...',
      end: 'Clôture terminée',
      failure: 'Erreur clôture',
    });
  }

  /**
   * `work` is a function so that the SDK is looked up inside the `try`, and a missing one is
   * logged like other failures. The error then goes on to the caller unchanged.
   */
  async #journaled<R>(
    action: string,
    work: () => Promise<R>,
    texts: { readonly start: string; readonly end: string; readonly failure: string },
  ): Promise<R> {
    journal(action, texts.start);
    try {
      const answer = await work();
      journal(action, texts.end);
      return answer;
    } catch (error) {
      TpeLogService.error(action, `${texts.failure}: ${messageOf(error)}`);
      throw error;
    }
  }

  /**
   * Async, so that a missing SDK gives a rejected promise, which `#untilIdle` catches.
   */
  async getStatus() {
    return this.#sdk.getTerminalStatus();
  }

  async isReady(): Promise<boolean> {
    return this.isAvailable() && this.#sdk.isReady();
  }

  get isConnected(): boolean {
    return this.#isConnected;
  }

  /**
   * The service's own state is dropped before the SDK is called, so it is gone even when that call
   * fails or hangs. The listeners go before it too, so a disconnection caused by the disposal is
   * not reported to them.
   */
  async dispose(): Promise<unknown> {
    this.#switchingOff.cancel();
    this.#startOver();
    // One that hangs would refuse all others for ever.
    this.#paying = null;
    // A `connect` that still waits finds another config than its own and doesn't mark the terminal
    // as connected.
    this.#config = null;
    this.#lastApproved = null;
    this.removeAllListeners();
    return this.isAvailable() ? this.#call('dispose') : undefined;
  }

  addEventListener<E extends keyof TpeDriverEvents>(
    name: E,
    callback: (payload: TpeDriverEvents[E]) => void,
  ): Subscription {
    if (!this.isAvailable()) return { remove() {} };
    if (!EVENTS.includes(name)) {
      TpeLogService.warn('event', `Événement inconnu "${name}"`);
      return { remove() {} };
    }
    // The SDK's event names carry a prefix: 'error' is listened to as 'WorldlineTim_error'.
    const native = this.#sdk.addListener(`WorldlineTim_${name}`, callback);
    const subscription = {
      remove: () => {
        this.#subscriptions.delete(subscription);
        native.remove();
      },
    };
    this.#subscriptions.add(subscription);
    return subscription;
  }

  removeAllListeners(): void {
    // Loops over a copy, as each `remove` deletes from the set. The listener for lost connections
    // goes too, until the next `initialize` adds it again.
    for (const subscription of [...this.#subscriptions]) {
      try {
        subscription.remove();
      } catch {
        // The SDK has let go of it already.
      }
    }
  }

  translateError(code: string | null | undefined, message?: string | null): string {
    return translateTimError(code, message);
  }

  parseTransactionResult(raw: TimTransaction | null | undefined) {
    return parseTimResult(raw);
  }

  /** The settings, the listeners and the last approval stay. */
  #startOver(): void {
    this.#isInitialized = false;
    this.#isConnected = false;
  }
}

export const WorldlineTimService = new WorldlineTimServiceClass();
