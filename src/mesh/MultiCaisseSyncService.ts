/*
 * Joins this register to the others of its business: it shares local changes, table claims and
 * print jobs over direct links and takes in theirs. The constructor wires the parts together
 * through callbacks, and a single shared instance is fed by the listeners at the end. Outgoing
 * changes go straight to the links or wait in a queue that a timer and each new link empty.
 * Incoming frames pass one gate, which checks link, wipe epoch and sender before handing them to
 * catch-up, locks, printing or health. Stored state is loaded before the settings, which can open
 * links and start listening.
 */
import { cloudEvents } from '../cloud/client/cloudEvents';
import { salesElsewhere } from '../cloud/salesElsewhere';
import { estTrameAnterieureAEffacement, getLocalSalesEpoch, toEpoch } from '../cloud/wipes/BoWipeEpochs';
import type { ChangeType } from '../data/ChangeType';
import { REGISTER_EMPTIED_EVENT } from '../data/REGISTER_EMPTIED_EVENT';
import { onTellOthers } from '../data/tellOthers';
import { deviceEvents } from '../platform/deviceEvents';
import { Emitter } from '../platform/Emitter';
import { messageOf } from '../platform/messageOf';
import { steadyInterval } from '../platform/time/steadyInterval';
import { correctedSales, endedOrders } from '../tickets/copies/catchUp';
import { LinkSequences } from './links/LinkSequences';
import { MeshLinks } from './links/MeshLinks';
import { MultiCaisseLocks, type TableHolder } from './locks/MultiCaisseLocks';
import type { MeshEvents, PrintResult } from './MeshEvents';
import { MultiCaisseCatalogEvents } from './MultiCaisseCatalogEvents';
import type { PrintRequest } from './PrintRequest';
import { registerNames } from './registerNames';
import { localPrints } from './relay/localPrints';
import { MultiCaissePrintRelay } from './relay/MultiCaissePrintRelay';
import { identityOf } from './settings/identityOf';
import {
  type ConfigurationBo,
  deduireEtatMultiCaisseBo,
  type EtatMultiCaisseBo,
  valeursRemoteConfigVersConfigurationBo,
} from './settings/MultiCaisseConfigurationBo';
import { type ChangementBo, MultiCaisseSettingsStore } from './settings/MultiCaisseSettingsStore';
import { deletedPrinters } from './sync/deletedPrinters';
import { IncomingChanges } from './sync/IncomingChanges';
import { lastSequenceOf } from './sync/lastSequenceOf';
import { listSales } from './sync/listSales';
import { MultiCaisseCatchup } from './sync/MultiCaisseCatchup';
import { MultiCaisseOutbox } from './sync/MultiCaisseOutbox';
import { SalesComparison } from './sync/SalesComparison';
import { openTicketsSnapshot, printersSnapshot, readTicketRecord } from './sync/snapshots';
import { normaliserCodeCaisse } from './sync/ticketNumeros';
import { MeshHealthReader } from './topology/MeshHealth';
import { MeshTopology } from './topology/MeshTopology';
import { type FrameType, type MeshFrame, nameIn, type SentFrame } from './transport/MeshFrame';
import { MESH_PORT } from './transport/MultiCaisseDiscoveryProtocol';
import { fitsIntoFrame } from './transport/MultiCaisseFrameCodec';
import type { MultiCaisseLink } from './transport/MultiCaisseLink';
import { MultiCaisseServer } from './transport/MultiCaisseServer';

/**
 * Pace of the retry for waiting changes; a newly greeted link empties the queue at once without
 * waiting for it.
 */
const RESEND_SECONDS = 30;

/** The registers of one business as one: orders, sales, printers and taken tables of each are known to all. */
class MultiCaisseSync {
  readonly settings: MultiCaisseSettingsStore;
  readonly locks: MultiCaisseLocks;
  readonly printRelay: MultiCaissePrintRelay;
  readonly #events = new Emitter<MeshEvents>();
  readonly #links: MeshLinks;
  readonly #topology: MeshTopology;
  readonly #health: MeshHealthReader;
  readonly #incoming: IncomingChanges;
  readonly #catchup: MultiCaisseCatchup;
  readonly #outbox: MultiCaisseOutbox;
  readonly #comparison: SalesComparison;
  /**
   * Kept after listening stops, so that the next start uses the same server again.
   */
  #server: MultiCaisseServer | undefined;
  #stopResending: (() => void) | undefined;
  #starting: Promise<void> | undefined;
  readonly #sequences = new LinkSequences();
  /** Prints that came to nothing before anybody could be told. */
  #unheardResults: PrintResult[] = [];

  /**
   * The parts refer to each other in circles, so the callbacks look up their fields only when
   * called. The order still counts where a part is handed over directly: identityOf needs the
   * settings, and topology and health need the links, to exist already.
   */
  constructor() {
    const getDeviceId = () => this.settings.deviceId;
    const getCodeCaisse = () => this.settings.codeCaisse;
    const isHubAnnounced = () => this.#topology.findHub() !== undefined;
    this.settings = new MultiCaisseSettingsStore({
      onConnectRequested: () => this.#links.connectManual(),
      onDisconnectRequested: () => this.#links.disconnectManual(),
      onListenStartRequested: () => this.#startListening(),
      onListenStopRequested: () => this.#stopListening(),
      onMeshCloseRequested: () => {
        this.#links.closeAll();
        this.locks.dropAllLocks();
      },
    });
    this.#links = new MeshLinks({
      identity: identityOf(this.settings),
      getWipeEpoch: getLocalSalesEpoch,
      isOn: () => this.settings.enabled,
      getServerIp: () => this.settings.serverIp,
      isHubAnnounced,
      onFrame: (frame, link) => this.#handleMessage(frame, link),
      onLinked: (link) => this.#greet(link),
      // All that was known through the lost register goes with it: its peers and the tables it
      // held. The comparison is then moved on, since it may have been waiting for an answer from
      // this link.
      onLost: (deviceId) => {
        this.#health.forgetPeersOf(deviceId);
        this.locks.dropLocksOf(deviceId);
        void this.#comparison.proceed();
      },
      onManualChange: (state) => this._emit('connectionChange', state),
    });
    this.locks = new MultiCaisseLocks({
      send: (frame) => this.#links.send(frame),
      emit: (event, value) => this._emit(event, value as never),
      getDeviceId,
      getDeviceName: () => this.settings.deviceName,
    });
    this.printRelay = new MultiCaissePrintRelay({
      send: (frame) => this.#links.send(frame),
      sendTo: (deviceId, frame) => this.#links.sendTo(deviceId, frame),
      sendToHub: (frame) => this.#links.sendViaHub(frame),
      emit: (event, result) => this._emit(event, result),
      getDeviceId,
      // Being switched on isn't enough: at least one registered link must stand before a print
      // frame can leave.
      canSend: () => this.enabled && this.#links.registered.size > 0,
      print: (job, begin) => localPrints.print(job, begin),
      listPrinters: (deviceId) =>
        printersSnapshot().filter(({ ownerDeviceId }) => ownerDeviceId === deviceId),
      onPrinted: (job) => localPrints.printed(job),
      onGivenUp: (job, why) => localPrints.giveUp(job, why),
      renew: (jobs) => localPrints.renew(jobs),
      wantedSince: (job, jobs) => localPrints.wantedSince(job, jobs),
    });
    this.#topology = new MeshTopology({
      settings: this.settings,
      links: this.#links,
      // With the hub gone, nobody passes on the claims of registers known only through it. Only
      // the claims of those with a registered link of their own stay: with a direct link to B but
      // none to C, B's tables stay taken and C's are let go.
      onHubLost: () => this.locks.dropLocksExceptOf(new Set(this.#links.registered.keys())),
      onEvaluated: () => {
        this.#health.broadcastPeers();
        this.#health.getMeshHealth();
        void this.#comparison.proceed();
      },
    });
    this.#health = new MeshHealthReader({
      links: this.#links,
      getDeviceId,
      getServerIp: () => this.settings.serverIp,
      getTopology: () => this.#topology.etat,
      isHubAnnounced,
      getServices: () => this.#topology.getServices(),
      findHub: () => this.#topology.findHub(),
    });
    this.#incoming = new IncomingChanges({ getDeviceId, getCodeCaisse });
    this.#outbox = new MultiCaisseOutbox({
      onOverflow: (count) => this._emit('outboxOverflow', { count }),
      onPersistenceFailure: (raison) => this._emit('outboxPersistenceFailure', { raison }),
    });
    // The last number of this register's own sales, looked up under the normalised code so that
    // different spellings of one code find the same sales.
    const getLastSequence = () => lastSequenceOf(normaliserCodeCaisse(getCodeCaisse()));
    this.#catchup = new MultiCaisseCatchup({
      getCodeCaisse,
      getLastSequence,
      // The last own number is handed along only when the sales of this register's own code are
      // listed; for the code of another register it stays undefined. The comparison takes the code
      // as it comes, so callers must pass it normalised.
      listSales: (code, above) =>
        listSales(
          code,
          above,
          code === normaliserCodeCaisse(getCodeCaisse()) ? getLastSequence() : undefined,
        ),
      readTicket: readTicketRecord,
      getOpenTicketsSnapshot: openTicketsSnapshot,
      getPrintersSnapshot: printersSnapshot,
      getDeletedPrinters: deletedPrinters.all,
      listCorrectedSales: correctedSales,
      getEndedOrders: endedOrders,
      applyIncomingTickets: (tickets) => this.#incoming.applyTickets(tickets),
      applyIncomingPrinters: (printers, deleted) => this.#incoming.applyPrinters(printers, deleted),
      publishLocalPrinters: () => this.printRelay.publishLocalPrinters(),
    });
    this.#comparison = new SalesComparison({
      getPeers: () => this.#links.peers,
      isConnecting: () => this.getMeshHealth().caisses.some(({ etat }) => etat === 'connexion'),
      readTicket: readTicketRecord,
      // Sales lists are comparable only between registers at the same wipe epoch; otherwise wiped
      // sales would look like missing ones.
      isOfSameWipe: ({ wipeEpoch }) => toEpoch(wipeEpoch) === getLocalSalesEpoch(),
    });
  }

  /** Whether this register works together with others. */
  get enabled(): boolean {
    return this.settings.enabled;
  }

  set enabled(on: boolean) {
    this.settings.enabled = on;
  }

  get pairedBl(): string | null {
    return this.settings.pairedBl;
  }

  /** Takes up the link where the last run left it; never fails. */
  init(): Promise<void> {
    // Later calls get the promise of the first, so the loading runs once even when several callers
    // come at the same time. It can't reject, because #start catches its errors, and for the same
    // reason a failed start isn't tried again.
    this.#starting ??= this.#start();
    return this.#starting;
  }

  async getSettings() {
    const { connected, registered } = this.#links;
    // The live link state comes after the spread and so wins over fields of the same name in the
    // stored settings.
    return { ...(await this.settings.getSettings()), connected, authenticated: registered.size > 0 };
  }

  /** Carries out what the back office decided, and says what changed by it. */
  async appliquerConfigurationBo(decision: ConfigurationBo): Promise<ChangementBo | null> {
    // The stored settings must be loaded before a decision is laid over them. A null result means
    // that nothing changed, and then no event goes out.
    if (!this.settings.isInitialised) await this.init();
    const changement = await this.settings.appliquerConfigurationBo(decision);
    if (changement) this._emit('configurationBoChange', { changement });
    return changement;
  }

  /** The register shares more or less with the back office than before. */
  reevaluerConfigurationBo(): Promise<ChangementBo | null> {
    return this.appliquerConfigurationBo(this.settings.lireConfigurationBo());
  }

  async getEtatConfigurationBo(): Promise<{
    readonly etat: EtatMultiCaisseBo;
    readonly serverIp: string | null;
    readonly nomConfiguration: string | null;
  }> {
    const { enabled, serverIp } = this.settings.lireConfigurationBo();
    const autorise = await this.settings.isMultiCaisseAllowed();
    const nomConfiguration = this.settings.lireNomConfiguration();
    return { etat: deduireEtatMultiCaisseBo({ enabled, autorise }), serverIp, nomConfiguration };
  }

  /** The sales were wiped: nothing may bring them back, and those of registers that still have theirs are asked for. */
  async purgerApresEffacementBo(): Promise<void> {
    // The waiting changes go first: sent later, they could carry wiped sales back to the other
    // registers.
    await this.#outbox.vider();
    await this.redemanderVentes();
  }

  /** The register holds other sales than it did: it may lack some that the others believe it has. */
  async redemanderVentes(): Promise<void> {
    // The cursors must be back at the start before helloSince builds its question, or the others
    // would be asked only for what lies beyond the old position.
    await this.#catchup.reinitialiserCurseurs();
    for (const link of this.#links.registered.values()) this.#askForSales(link);
  }

  getMeshStatus = () => this.#health.getMeshStatus();
  getMeshHealth = () => this.#health.getMeshHealth();
  testerLiaisons = (options?: { readonly delaiMs?: number }) => this.#health.testerLiaisons(options);

  /** Hears of an event; returns the function that ends it. */
  on = <E extends keyof MeshEvents>(event: E, listener: (value: MeshEvents[E]) => void): (() => void) => {
    const end = this.#events.on(event, listener);
    // An expired print result that found no listener is handed over as soon as one registers.
    // splice empties the list before the first is emitted, so a result that finds no listener
    // again goes back into the list without prolonging this loop.
    if (event === 'printResult')
      for (const result of this.#unheardResults.splice(0)) this._emit('printResult', result);
    return end;
  };

  /** For the parts of the link itself. */
  _emit = <E extends keyof MeshEvents>(event: E, value: MeshEvents[E]): void => {
    // This runs for each event, not just for print results, so a value must never be null or
    // undefined. Only expired print results are kept for later; other events without a listener
    // are simply lost.
    const { expired } = value as Partial<PrintResult>;
    if (event === 'printResult' && expired && !this.#events.isHeard(event))
      this.#unheardResults.push(value as PrintResult);
    else (this.#events.emit as (event: E, value: MeshEvents[E]) => void)(event, value);
  };

  /** Hands a change to the other registers, now or as soon as one is there; true when it has left. */
  sendEvent(eventType: ChangeType, data: unknown): boolean | undefined {
    // Undefined says that this kind of change isn't shared at all. False covers both a change put
    // into the queue and one dropped because the link is off or the change came from another
    // register.
    if (MultiCaisseCatalogEvents.isMultiCaisseBlockedCatalog(eventType)) return undefined;
    const { id, dateSuppression } = (data ?? {}) as { id?: unknown; dateSuppression?: Date };
    // A deletion carries the time at which it happened, not that of sending: with a
    // dateSuppression of 5000 ms the frame says 5000, however late it leaves.
    const timestamp = dateSuppression?.getTime() ?? Date.now();
    // Noted even while the link is off, because the catch-up tells the others of deleted printers
    // later. A deletion that is just being applied from another register isn't noted here.
    if (eventType === 'IMPRIMANTE_DELETED' && !this.#incoming.isApplying)
      deletedPrinters.note(String(id), timestamp);
    // Applying a change from another register can lead back here; without the isApplying check it
    // would be sent out again as a local one and travel in circles.
    if (!this.enabled || this.#incoming.isApplying) return false;
    const frame: SentFrame = { type: 'EVENT', eventType, data, timestamp };
    // Nothing overtakes what waits already.
    if (this.#outbox.size === 0 && this.#links.registered.size > 0 && this.#links.send(frame)) return true;
    void this.#outbox.enqueue(frame);
    return false;
  }

  /** Answers at once whether the job has left for the printer's register. */
  sendPrintRequest(request: PrintRequest): { correlationId: number | null; sent: boolean } {
    if (!this.enabled) return { correlationId: null, sent: false };
    return this.printRelay.sendPrintRequest(request);
  }

  /** The tables that other registers hold, and who. */
  get lockedTables(): Map<string, TableHolder> {
    return this.locks.lockedTables;
  }

  /** Whether another register holds the table. */
  isTableLocked(table: string | number): { locked: boolean; deviceName?: string | null } {
    return this.locks.isTableLocked(table);
  }

  /** Whether this register has claimed the table and no other has won it since. */
  holdsTable(table: string | number): boolean {
    return this.locks.holdsTable(table);
  }

  /** Claims the table for this register, as of the time when its order was begun; true when the others heard of it. */
  lockTable(table: string | number, acquiredAt?: number): boolean {
    return this.locks.lockTable(table, acquiredAt);
  }

  unlockTable(table: string | number): boolean {
    return this.locks.unlockTable(table);
  }

  /**
   * The settings come last because loading them can open links, and #greet then needs the names,
   * cursors, waiting changes and print queue. A print queue that can't be restored is only logged
   * and the start goes on; an error in another step ends the sequence there.
   */
  async #start(): Promise<void> {
    try {
      await registerNames.init();
      await deletedPrinters.init();
      await this.#catchup.init();
      await this.#outbox.init();
      await this.printRelay
        .restaurer()
        .catch((error) =>
          console.warn('[MultiCaisse] Restauration de la file d impression impossible:', messageOf(error)),
        );
      await this.settings.init();
    } catch (error) {
      console.error('[MultiCaisse] Erreur init:', messageOf(error));
    }
  }

  #startListening(): void {
    this.#server ??= new MultiCaisseServer({
      port: MESH_PORT,
      onSocketAccepted: (socket) => this.#links.accept(socket),
    });
    this.#server.start();
    this.#topology.start();
    // A second start without a stop between keeps the running timer instead of adding another one.
    this.#stopResending ??= steadyInterval(() => this.#sendWaiting(), RESEND_SECONDS);
  }

  #stopListening(): void {
    void this.#server?.stop();
    this.#topology.stop();
    this.#stopResending?.();
    // Cleared so that the next start sets a new timer; the old function would make the assignment
    // there skip it.
    this.#stopResending = undefined;
  }

  #sendWaiting(): void {
    void this.#outbox.flush((frame) => {
      // Without a link everything stays in the queue. With one, a frame that fits but can't be
      // sent gives false and waits, while one too large gives true and is let go so that the next
      // gets its turn.
      if (this.#links.registered.size === 0) return false;
      // What fits into no frame would hold up all that waits behind it.
      return this.#links.send(frame) || !fitsIntoFrame(frame);
    });
  }

  /** A link stands: each side tells what the other may have missed. */
  #greet(link: MultiCaisseLink): void {
    // Work queued for an earlier connection must not mix with what this one brings, so the
    // sequence starts afresh before anything is asked.
    this.#sequences.restart(link);
    const { remoteDeviceId, remoteDeviceName, remoteRole, remoteCodeCaisse } = link;
    // A machine that takes a lost one's place may give its numbers anew.
    if (registerNames.note(remoteDeviceId, remoteDeviceName)) this.#catchup.oublierCurseur(remoteCodeCaisse);
    const isHub = remoteRole === 'hub';
    // What it held before it was away may have been given back unheard; what it holds now it says next.
    if (!isHub) this.locks.dropLocksOf(remoteDeviceId);
    // Must follow the dropping of the other side's claims: both sides greet, and each then
    // rebuilds its picture from what the other announces.
    this.locks.announceOwnLocks((frame) => link.send(frame));
    if (remoteDeviceId) this.printRelay.onPeerAvailable(remoteDeviceId);
    if (isHub) this.printRelay.onHubAvailable();
    // Has to come before #askForSales, which enters the new question into the comparison; a
    // restart afterwards would lose it.
    this.#comparison.restart(link);
    this.#askForSales(link);
    this.#sendWaiting();
    if (!isHub) this.#health.broadcastPeers();
    // Only links opened by hand from the settings count as a reconnection for the catch-up.
    if (link.manuel) this.#catchup.onReconnected();
  }

  #askForSales(link: MultiCaisseLink): void {
    // Noted before the question leaves, so that the comparison already expects the answer, which
    // ends with the PRINTERS frame.
    this.#comparison.asks(link);
    link.send(this.#catchup.helloSince());
  }

  #handleMessage(frame: MeshFrame, link: MultiCaisseLink): void {
    // Until the other side has proved itself, its frames have no effect.
    if (!link.authenticated) return;
    // Checked on arrival and again when the frame's turn comes, since a wipe can happen between
    // the two. Without it, a register not yet wiped would bring the deleted sales back.
    if (estTrameAnterieureAEffacement(frame, getLocalSalesEpoch())) {
      console.warn(
        `[MultiCaisse] Trame ${frame.type} ignoree : emise par une caisse pas encore effacee par le back-office`,
      );
      return;
    }
    const isHub = link.remoteRole === 'hub';
    // The hub passes on the words of others, but any other register speaks only for itself. A
    // TABLE_LOCK naming C over the link of B is refused; the same frame from the hub is applied.
    const isOwnWord = isHub || (nameIn(frame.deviceId) ?? '') === link.remoteDeviceId;
    // While a frame waits for its turn, the register may leave the others, or its sales may be wiped.
    const stillCounts = () => this.enabled && !estTrameAnterieureAEffacement(frame, getLocalSalesEpoch());
    // A handler that returns false has refused its frame, which leads to the warnings at the end;
    // every other result, a promise included, counts as taken.
    const handlers: Partial<Record<FrameType, () => unknown>> = {
      EVENT: () =>
        this.#sequences.add(link, () => {
          // What still comes after the switch was turned off is asked for when it is turned on.
          if (!this.enabled) return;
          // Whoever corrected the sale has it, and sends it.
          if (stillCounts() && !this.#incoming.applyEvent(frame)) this.#askForSales(link);
        }),
      HELLO_SINCE: () => this.#answerHello(frame, link),
      TICKETS: () => {
        // A lot that no longer counts yields true, as if it were handled, so that it isn't taken
        // for a failed one.
        this.#sequences.addLot(link, async () => !stillCounts() || this.#catchup.handleTickets(frame));
        // Queued behind the lot on the same link, so the comparison looks at the sales after the
        // lot had its turn.
        this.#sequences.add(link, () => this.#comparison.receive(frame, link));
      },
      OPEN_TICKETS: () =>
        this.#sequences.add(link, () => stillCounts() && this.#catchup.handleOpenTickets(frame)),
      PRINTERS: () =>
        this.#sequences.add(link, () => {
          // Printers aren't sales, so a wipe doesn't make them void and only the switch is asked.
          // The comparison hears of the end even when the switch is off, or it would go on
          // waiting.
          if (this.enabled) this.#catchup.handlePrinters(frame);
          // They end the answer.
          this.#comparison.arrived(link);
        }),
      PEERS: () => this.#health.applyPeers(frame, link),
      TABLE_LOCK: () => isOwnWord && this.locks.applyLock(frame),
      TABLE_UNLOCK: () => isOwnWord && this.locks.applyUnlock(frame),
      TABLE_LOCK_DENIED: () => isOwnWord && this.locks.applyDenied(frame),
      // The state covers the tables of several registers at once, so only the hub may send it.
      TABLE_LOCKS_STATE: () => isHub && this.locks.applyState(frame),
      PRINT_JOB: () => this.printRelay.handlePrintJob(frame, link),
      PRINT_RESULT: () => this.#takePrintResult(frame, link),
      DEVICE_CONNECTED: () => isHub && this.printRelay.onPeerAvailable(nameIn(frame.deviceId) ?? ''),
      ERROR: () => console.warn('[MultiCaisse] Erreur serveur:', frame.message),
    };
    // An unknown one has no handler.
    const type = frame.type as FrameType;
    // The type comes from the network. Without hasOwn, a frame of type 'toString' would find the
    // method that every object inherits and call it.
    if (!Object.hasOwn(handlers, type) || handlers[type]?.() !== false) return;
    if (type === 'TABLE_LOCKS_STATE')
      console.warn('[MultiCaisse] TABLE_LOCKS_STATE ignore (origine non autorisee : lien non-concentrateur)');
    else if (type.startsWith('TABLE_'))
      console.warn(`[MultiCaisse] ${type} ignore (identite '${frame.deviceId}' non autorisee sur ce lien)`);
  }

  #answerHello(frame: MeshFrame, link: MultiCaisseLink): void {
    this.#catchup
      .handleHelloSince(frame, link)
      .then(() => this.#comparison.answered(link))
      .catch((error) => console.warn('[MultiCaisse] Rattrapage interrompu:', messageOf(error)));
  }

  #takePrintResult({ correlationId, jobId, success, error }: MeshFrame, link: MultiCaisseLink): void {
    const target = this.printRelay.targetDeviceIdDuJob(correlationId);
    const expected = this.printRelay.jobIdDuJob(correlationId);
    // The job id is compared only when both sides have one: expected 'a' against 'b' is refused, a
    // missing id on either side passes and the correlation id alone decides.
    const isJob = !jobId || !expected || jobId === expected;
    const isOrigin = link.remoteRole === 'hub' || link.remoteDeviceId === target;
    // A null target means that no such job is known here. The result must also come from the
    // register asked to print or through the hub, or else any peer could report a job as done.
    if (target === null || !isJob || !isOrigin) {
      console.warn('[MultiCaisse] PRINT_RESULT ignoré (origine non autorisée) pour le job', correlationId);
      return;
    }
    this.printRelay.resolveAck(correlationId, Boolean(success));
    this._emit('printResult', {
      correlationId: Number(correlationId),
      success: Boolean(success),
      error: nameIn(error),
    });
  }
}

/**
 * The one instance that all importers share. Building it loads no stored state; that begins with
 * init, or with the first back-office decision.
 */
export const MultiCaisseSyncService = new MultiCaisseSync();

const warn = (error: unknown) => console.warn('[MultiCaisse] configuration du back-office:', error);
// Without its pairing a register has no tier, and doesn't hear the house's sales any more.
for (const event of ['tierChanged', 'unpaired'] as const)
  cloudEvents.on(event, () => {
    MultiCaisseSyncService.reevaluerConfigurationBo().catch(warn);
  });
cloudEvents.on('profileApplied', (values) => {
  MultiCaisseSyncService.appliquerConfigurationBo(valeursRemoteConfigVersConfigurationBo(values)).catch(warn);
});
// Unlike after a wipe by the back office, the waiting changes stay in the queue here; only the
// sales are asked for anew.
deviceEvents.on(REGISTER_EMPTIED_EVENT, () => void MultiCaisseSyncService.redemanderVentes());
salesElsewhere.alsoForget(async (reason) => {
  // Else the registers of the former house would go on telling of its sales. The new house's profile decides anew.
  if (reason === 'moved') await MultiCaisseSyncService.settings.setEnabled(false);
  await MultiCaisseSyncService.purgerApresEffacementBo();
});
// Every local change reaches the other registers through here, including those that applying an
// incoming frame sets off, which sendEvent then holds back.
onTellOthers(({ type, data }) => MultiCaisseSyncService.sendEvent(type, data));
