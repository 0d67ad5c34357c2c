import { cloudEvents } from '../cloud/client/cloudEvents';
import { salesElsewhere } from '../cloud/salesElsewhere';
import { estTrameAnterieureAEffacement, getLocalSalesEpoch, toEpoch } from '../cloud/wipes/BoWipeEpochs';
import { REGISTER_EMPTIED_EVENT } from '../data/REGISTER_EMPTIED_EVENT';
import { onTellOthers } from '../data/tellOthers';
import { deviceEvents } from '../platform/deviceEvents';
import { Emitter } from '../platform/Emitter';
import { messageOf } from '../platform/messageOf';
import { steadyInterval } from '../platform/time/steadyInterval';
import { correctedSales, endedOrders } from '../tickets/copies/catchUp';
import { LinkSequences } from './links/LinkSequences';
import { MESH_PORT, MeshLinks } from './links/MeshLinks';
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
import { fitsIntoFrame } from './transport/MultiCaisseFrameCodec';
import type { MultiCaisseLink } from './transport/MultiCaisseLink';
import { MultiCaisseServer } from './transport/MultiCaisseServer';

const RESEND_SECONDS = 30;

/** The registers of one business as one: orders, sales, printers and taken tables of each are known to all. */
class MultiCaisseSync {
  readonly settings: MultiCaisseSettingsStore;
  readonly locks: MultiCaisseLocks;
  readonly printRelay: MultiCaissePrintRelay;
  private readonly _events = new Emitter<MeshEvents>();
  private readonly _links: MeshLinks;
  private readonly _topology: MeshTopology;
  private readonly _health: MeshHealthReader;
  private readonly _incoming: IncomingChanges;
  private readonly _catchup: MultiCaisseCatchup;
  private readonly _outbox: MultiCaisseOutbox;
  private readonly _comparison: SalesComparison;
  private _server: MultiCaisseServer | undefined;
  private _stopResending: (() => void) | undefined;
  private _starting: Promise<void> | undefined;
  private readonly _sequences = new LinkSequences();
  /** Prints that came to nothing before anybody could be told. */
  private _unheardResults: PrintResult[] = [];

  constructor() {
    const getDeviceId = () => this.settings.deviceId;
    const getCodeCaisse = () => this.settings.codeCaisse;
    const isHubAnnounced = () => this._topology.findHub() !== undefined;
    this.settings = new MultiCaisseSettingsStore({
      onConnectRequested: () => this._links.connectManual(),
      onDisconnectRequested: () => this._links.disconnectManual(),
      onListenStartRequested: () => this._startListening(),
      onListenStopRequested: () => this._stopListening(),
      onMeshCloseRequested: () => {
        this._links.closeAll();
        this.locks.dropAllLocks();
      },
    });
    this._links = new MeshLinks({
      identity: identityOf(this.settings),
      getWipeEpoch: getLocalSalesEpoch,
      isOn: () => this.settings.enabled,
      getServerIp: () => this.settings.serverIp,
      isHubAnnounced,
      onFrame: (frame, link) => this._handleMessage(frame, link),
      onLinked: (link) => this._greet(link),
      onLost: (deviceId) => {
        this._health.forgetPeersOf(deviceId);
        this.locks.dropLocksOf(deviceId);
        void this._comparison.proceed();
      },
      onManualChange: (state) => this._emit('connectionChange', state),
    });
    this.locks = new MultiCaisseLocks({
      send: (frame) => this._links.send(frame),
      emit: (event, value) => this._emit(event, value as never),
      getDeviceId,
      getDeviceName: () => this.settings.deviceName,
    });
    this.printRelay = new MultiCaissePrintRelay({
      send: (frame) => this._links.send(frame),
      sendTo: (deviceId, frame) => this._links.sendTo(deviceId, frame),
      sendToHub: (frame) => this._links.sendViaHub(frame),
      emit: (event, result) => this._emit(event, result),
      getDeviceId,
      canSend: () => this.enabled && this._links.registered.size > 0,
      print: (job, begin) => localPrints.print(job, begin),
      listPrinters: (deviceId) =>
        printersSnapshot().filter(({ ownerDeviceId }) => ownerDeviceId === deviceId),
      onGivenUp: (job, why) => localPrints.giveUp(job, why),
      renew: (jobs) => localPrints.renew(jobs),
    });
    this._topology = new MeshTopology({
      settings: this.settings,
      links: this._links,
      onHubLost: () => this.locks.dropLocksExceptOf(new Set(this._links.registered.keys())),
      onEvaluated: () => {
        this._health.broadcastPeers();
        this._health.getMeshHealth();
        void this._comparison.proceed();
      },
    });
    this._health = new MeshHealthReader({
      links: this._links,
      getDeviceId,
      getServerIp: () => this.settings.serverIp,
      getTopology: () => this._topology.etat,
      isHubAnnounced,
      getServices: () => this._topology.getServices(),
      findHub: () => this._topology.findHub(),
    });
    this._incoming = new IncomingChanges({ getDeviceId, getCodeCaisse });
    this._outbox = new MultiCaisseOutbox({
      onOverflow: (count) => this._emit('outboxOverflow', { count }),
      onPersistenceFailure: (raison) => this._emit('outboxPersistenceFailure', { raison }),
    });
    const getLastSequence = () => lastSequenceOf(normaliserCodeCaisse(getCodeCaisse()));
    this._catchup = new MultiCaisseCatchup({
      getCodeCaisse,
      getLastSequence,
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
      applyIncomingTickets: (tickets) => this._incoming.applyTickets(tickets),
      applyIncomingPrinters: (printers, deleted) => this._incoming.applyPrinters(printers, deleted),
      publishLocalPrinters: () => this.printRelay.publishLocalPrinters(),
    });
    this._comparison = new SalesComparison({
      getPeers: () => this._links.peers,
      isConnecting: () => this.getMeshHealth().caisses.some(({ etat }) => etat === 'connexion'),
      readTicket: readTicketRecord,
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
    this._starting ??= this._start();
    return this._starting;
  }

  async getSettings() {
    const { connected, registered } = this._links;
    return { ...(await this.settings.getSettings()), connected, authenticated: registered.size > 0 };
  }

  /** Carries out what the back office decided, and says what changed by it. */
  async appliquerConfigurationBo(decision: ConfigurationBo): Promise<ChangementBo | null> {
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
    await this._outbox.vider();
    await this.redemanderVentes();
  }

  /** The register holds other sales than it did: it may lack some that the others believe it has. */
  async redemanderVentes(): Promise<void> {
    await this._catchup.reinitialiserCurseurs();
    for (const link of this._links.registered.values()) this._askForSales(link);
  }

  getMeshStatus = () => this._health.getMeshStatus();
  getMeshHealth = () => this._health.getMeshHealth();
  testerLiaisons = (options?: { readonly delaiMs?: number }) => this._health.testerLiaisons(options);

  /** Hears of an event; returns the function that ends it. */
  on = <E extends keyof MeshEvents>(event: E, listener: (value: MeshEvents[E]) => void): (() => void) => {
    const end = this._events.on(event, listener);
    if (event === 'printResult')
      for (const result of this._unheardResults.splice(0)) this._emit('printResult', result);
    return end;
  };

  /** For the parts of the link itself. */
  _emit = <E extends keyof MeshEvents>(event: E, value: MeshEvents[E]): void => {
    const { expired } = value as Partial<PrintResult>;
    if (event === 'printResult' && expired && !this._events.isHeard(event))
      this._unheardResults.push(value as PrintResult);
    else (this._events.emit as (event: E, value: MeshEvents[E]) => void)(event, value);
  };

  /** Hands a change to the other registers, now or as soon as one is there; true when it has left. */
  sendEvent(eventType: string, data: unknown): boolean | undefined {
    if (MultiCaisseCatalogEvents.isMultiCaisseBlockedCatalog(eventType)) return undefined;
    const { id, dateSuppression } = (data ?? {}) as { id?: unknown; dateSuppression?: Date };
    const timestamp = dateSuppression?.getTime() ?? Date.now();
    if (eventType === 'IMPRIMANTE_DELETED' && !this._incoming.isApplying)
      deletedPrinters.note(String(id), timestamp);
    if (!this.enabled || this._incoming.isApplying) return false;
    const frame: SentFrame = { type: 'EVENT', eventType, data, timestamp };
    // Nothing overtakes what waits already.
    if (this._outbox.size === 0 && this._links.registered.size > 0 && this._links.send(frame)) return true;
    void this._outbox.enqueue(frame);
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

  private async _start(): Promise<void> {
    try {
      await registerNames.init();
      await deletedPrinters.init();
      await this._catchup.init();
      await this._outbox.init();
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

  private _startListening(): void {
    this._server ??= new MultiCaisseServer({
      port: MESH_PORT,
      onSocketAccepted: (socket) => this._links.accept(socket),
    });
    this._server.start();
    this._topology.start();
    this._stopResending ??= steadyInterval(() => this._sendWaiting(), RESEND_SECONDS);
  }

  private _stopListening(): void {
    this._server?.stop();
    this._topology.stop();
    this._stopResending?.();
    this._stopResending = undefined;
  }

  private _sendWaiting(): void {
    void this._outbox.flush((frame) => {
      if (this._links.registered.size === 0) return false;
      // What fits into no frame would hold up all that waits behind it.
      return this._links.send(frame) || !fitsIntoFrame(frame);
    });
  }

  /** A link stands: each side tells what the other may have missed. */
  private _greet(link: MultiCaisseLink): void {
    this._sequences.restart(link);
    const { remoteDeviceId, remoteDeviceName, remoteRole } = link;
    registerNames.note(remoteDeviceId, remoteDeviceName);
    const isHub = remoteRole === 'hub';
    // What it held before it was away may have been given back unheard; what it holds now it says next.
    if (!isHub) this.locks.dropLocksOf(remoteDeviceId);
    this.locks.announceOwnLocks((frame) => link.send(frame));
    if (remoteDeviceId) this.printRelay.onPeerAvailable(remoteDeviceId);
    if (isHub) this.printRelay.onHubAvailable();
    this._comparison.restart(link);
    this._askForSales(link);
    this._sendWaiting();
    if (!isHub) this._health.broadcastPeers();
    if (link.manuel) this._catchup.onReconnected();
  }

  private _askForSales(link: MultiCaisseLink): void {
    this._comparison.asks(link);
    link.send(this._catchup.helloSince());
  }

  private _handleMessage(frame: MeshFrame, link: MultiCaisseLink): void {
    if (!link.authenticated) return;
    if (estTrameAnterieureAEffacement(frame, getLocalSalesEpoch())) {
      console.warn(
        `[MultiCaisse] Trame ${frame.type} ignoree : emise par une caisse pas encore effacee par le back-office`,
      );
      return;
    }
    const isHub = link.remoteRole === 'hub';
    const isOwnWord = isHub || (nameIn(frame.deviceId) ?? '') === link.remoteDeviceId;
    // While a frame waits for its turn, the register may leave the others, or its sales may be wiped.
    const stillCounts = () => this.enabled && !estTrameAnterieureAEffacement(frame, getLocalSalesEpoch());
    const handlers: Partial<Record<FrameType, () => unknown>> = {
      EVENT: () =>
        this._sequences.add(link, () => {
          // What still comes after the switch was turned off is asked for when it is turned on.
          if (!this.enabled) return;
          // Whoever corrected the sale has it, and sends it.
          if (stillCounts() && !this._incoming.applyEvent(frame)) this._askForSales(link);
        }),
      HELLO_SINCE: () => this._answerHello(frame, link),
      TICKETS: () => {
        this._sequences.addLot(link, async () => !stillCounts() || this._catchup.handleTickets(frame));
        this._sequences.add(link, () => this._comparison.receive(frame, link));
      },
      OPEN_TICKETS: () =>
        this._sequences.add(link, () => stillCounts() && this._catchup.handleOpenTickets(frame)),
      PRINTERS: () => {
        this._catchup.handlePrinters(frame);
        // They end the answer.
        this._sequences.add(link, () => this._comparison.arrived(link));
      },
      PEERS: () => this._health.applyPeers(frame, link),
      TABLE_LOCK: () => isOwnWord && this.locks.applyLock(frame),
      TABLE_UNLOCK: () => isOwnWord && this.locks.applyUnlock(frame),
      TABLE_LOCK_DENIED: () => isOwnWord && this.locks.applyDenied(frame),
      TABLE_LOCKS_STATE: () => isHub && this.locks.applyState(frame),
      PRINT_JOB: () => this.printRelay.handlePrintJob(frame, link),
      PRINT_RESULT: () => this._takePrintResult(frame, link),
      DEVICE_CONNECTED: () => isHub && this.printRelay.onPeerAvailable(nameIn(frame.deviceId) ?? ''),
      ERROR: () => console.warn('[MultiCaisse] Erreur serveur:', frame.message),
    };
    // An unknown one has no handler.
    const type = frame.type as FrameType;
    if (!Object.hasOwn(handlers, type) || handlers[type]?.() !== false) return;
    if (type === 'TABLE_LOCKS_STATE')
      console.warn('[MultiCaisse] TABLE_LOCKS_STATE ignore (origine non autorisee : lien non-concentrateur)');
    else if (type.startsWith('TABLE_'))
      console.warn(`[MultiCaisse] ${type} ignore (identite '${frame.deviceId}' non autorisee sur ce lien)`);
  }

  private _answerHello(frame: MeshFrame, link: MultiCaisseLink): void {
    this._catchup
      .handleHelloSince(frame, link)
      .then(() => this._comparison.answered(link))
      .catch((error) => console.warn('[MultiCaisse] Rattrapage interrompu:', messageOf(error)));
  }

  private _takePrintResult({ correlationId, jobId, success, error }: MeshFrame, link: MultiCaisseLink): void {
    const target = this.printRelay.targetDeviceIdDuJob(correlationId);
    const expected = this.printRelay.jobIdDuJob(correlationId);
    const isJob = !jobId || !expected || jobId === expected;
    const isOrigin = link.remoteRole === 'hub' || link.remoteDeviceId === target;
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

export const MultiCaisseSyncService = new MultiCaisseSync();

const warn = (error: unknown) => console.warn('[MultiCaisse] configuration du back-office:', error);
cloudEvents.on('tierChanged', () => {
  MultiCaisseSyncService.reevaluerConfigurationBo().catch(warn);
});
cloudEvents.on('profileApplied', (values) => {
  MultiCaisseSyncService.appliquerConfigurationBo(valeursRemoteConfigVersConfigurationBo(values)).catch(warn);
});
deviceEvents.on(REGISTER_EMPTIED_EVENT, () => void MultiCaisseSyncService.redemanderVentes());
salesElsewhere.alsoForget(async (reason) => {
  // Else the registers of the former house would go on telling of its sales. The new house's profile decides anew.
  if (reason === 'moved') await MultiCaisseSyncService.settings.setEnabled(false);
  await MultiCaisseSyncService.purgerApresEffacementBo();
});
onTellOthers(({ type, data }) => MultiCaisseSyncService.sendEvent(type, data));
