import { totalQuantity } from '../../data/quantities';
import { RealmService } from '../../data/RealmService';
import type { Imprimante } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { printLists } from '../../mesh/relay/printLists';
import { Emitter } from '../../platform/Emitter';
import { inTime } from '../../platform/time/inTime';
import { wait } from '../../platform/time/wait';
import { leftOf } from '../../tickets/copies/joinCopies';
import { spelled } from '../../tickets/copies/spelled';
import { orderOfTicket } from '../../tickets/copies/storedOrders';
import { pendingTickets } from '../../tickets/orders/pendingTickets';
import { PrintRelayService } from '../PrintRelayService';
import { PrintService } from '../PrintService';
import { NotReachedError } from '../transports/NotReachedError';
import { forgetSlip } from './forgetSlip';
import type { SlipContext } from './SlipContext';
import { originsOf, wantedSince } from './wantedSince';
import { withoutTakenOff } from './withoutTakenOff';

const KEY = '@quillora_production_print_queue';
const LOST = '@quillora_production_print_lost';
const WORTH_MS = 30 * 60_000;
/** Whoever opens the register reads what was lost before it closed. */
const TOLD_MS = 12 * 60 * 60_000;
const BETWEEN_TRIES_MS = 5000;
/** Longer than any printer takes that still answers. */
const MOST_MS = 60_000;

/** Whether a slip from then isn't worth printing any more. */
export const isPast = (creeLe: number): boolean => Date.now() - creeLe >= WORTH_MS;

type StoredSlip = {
  readonly jobId: string;
  readonly imprimanteId: string;
  /** The printer's name. */
  readonly imprimante: string;
  content: string;
  /** Milliseconds since 1970. */
  readonly creeLe: number;
  contexte: SlipContext;
  /** Those that are still to come out. */
  copies: number;
  /** One came out, so that the station knows of it. */
  estSorti: boolean;
  /** The printer wasn't there: the slip counts as told, and comes out by itself. */
  attend: boolean;
  /** Whether it has come out isn't known before the try has ended. */
  enCours: boolean;
};

type Slip = StoredSlip & {
  /** What is closed takes its slips along; a restart finds them in the file. */
  readonly home: ObjectStore;
  readonly settle: (isPrinted: boolean) => void;
  readonly fail: (error: unknown) => void;
};

export type SlipJob = {
  /** For a slip that may be handed over a second time. */
  readonly jobId?: string;
  /** When it was made, in milliseconds since 1970, if that isn't now. */
  readonly creeLe?: number;
  /** Hears when a restart would find the slip where it was handed over. */
  readonly onKept?: () => void;
};

export type ShownSlip = Readonly<Pick<StoredSlip, 'imprimanteId' | 'imprimante' | 'contexte'>>;

/** A slip that won't come out by itself any more, unless it came out unnoticed. */
export type LostSlip = Omit<ShownSlip, 'contexte'> & {
  readonly isUnsure: boolean;
  /** It has waited too long for the register that has its printer. */
  readonly isExpired?: boolean;
  /** Milliseconds since 1970. */
  readonly perduLe: number;
  /** It announces only what hasn't come out on another slip since. */
  contexte: SlipContext;
};

/** What an order that still waits holds, by the ids of its portions. */
function portionsLeft(ticketId: string | undefined): string[] {
  const order = pendingTickets.findPendingTicketById(ticketId);
  if (!order) return [];
  const { portions } = orderOfTicket(RealmService.getReadable(), order);
  return portions.filter((portion) => leftOf(portion) > 0).map(({ id }) => id);
}

/**
 * What the kitchen and the other stations get from this register's printers, one after the other for each printer. A
 * slip whose printer can't be reached waits here, also over a restart, and comes out by itself within half an hour.
 * What may have been printed isn't printed again.
 */
class SlipQueue {
  #slips: Slip[] = [];
  /** Until somebody has read of them: a power cut seldom comes alone. */
  #lost: LostSlip[] = [];
  readonly #told = new WeakSet<LostSlip>();
  #renewals = 0;
  /** The printers that are being served, and for which data. */
  readonly #running = new Map<string, ObjectStore>();
  readonly #events = new Emitter<Record<'change', void>>();
  /** The data whose orders it follows. */
  readonly #followed = new WeakSet<ObjectStore>();

  /** Hears when slips begin to wait, come out late or are given up; returns the function that ends it. */
  onChange(listener: () => void): () => void {
    return this.#events.on('change', listener);
  }

  get waiting(): readonly ShownSlip[] {
    return this.#slips.filter(({ attend }) => attend);
  }

  /** How often the slips that wait have lost dishes that nobody wants any more. */
  get renewals(): number {
    return this.#renewals;
  }

  /** The slips given up since the last call: somebody must be told of them. */
  takeLost(): readonly LostSlip[] {
    const lost = this.#lost.filter((slip) => !this.#told.has(slip));
    for (const slip of lost) this.#told.add(slip);
    return lost;
  }

  /** Somebody has read of them: a restart doesn't tell of them again. */
  closeLost(read: readonly LostSlip[]): Promise<void> {
    return this.#setLost(this.#lost.filter((slip) => !read.includes(slip)));
  }

  /** Whether somebody still has to be told of it. */
  isLost(slip: LostSlip): boolean {
    return this.#lost.includes(slip);
  }

  /**
   * A slip has come out, here or at another register: of the lost ones that it makes up for nobody need know. Whoever
   * sends dishes again has told all who had missed them, or who makes them instead. Of what has moved, what is left where
   * it was ordered is missing still.
   */
  cameOut({ contexte, creeLe }: Pick<StoredSlip, 'contexte' | 'creeLe'>): void {
    const origins = new Set(originsOf({ contexte }));
    let hasHelped = false;
    const open = this.#lost.filter((lost) => {
      const { annonce = [], suite, ticketId } = lost.contexte;
      const isSame = suite === contexte.suite && creeLe >= lost.perduLe;
      const staying = ticketId === contexte.ticketId ? [] : portionsLeft(ticketId);
      const left = annonce.filter(
        ({ id, from }) => !isSame || !origins.has(from ?? id) || staying.includes(id),
      );
      if (left.length === annonce.length) return true;
      hasHelped = true;
      lost.contexte = { ...lost.contexte, annonce: left };
      return left.length > 0;
    });
    if (!hasHelped) return;
    void this.#setLost(open);
    this.#events.emit('change');
  }

  /** Another register couldn't print this slip, and what came of it isn't known; or it never got it in time. */
  lostElsewhere(slip: ShownSlip, why: 'failed' | 'expired'): void {
    this.#addLost(slip, why === 'failed', why === 'expired');
    this.#events.emit('change');
  }

  /** How much of a dish this station surely has on no paper yet, by the name under which tickets record it. */
  unprinted(centreId: string, key: string): number {
    const shares = this.#slips
      .filter(({ contexte, estSorti, enCours }) => contexte.centreId === centreId && !estSorti && !enCours)
      .flatMap(({ contexte }) => contexte.annonce ?? []);
    return totalQuantity(shares.filter((share) => share.key === key && share.noteBefore === undefined));
  }

  /** Whether it has this slip, printed or not. */
  has(jobId: string): boolean {
    return this.#slips.some((slip) => slip.jobId === jobId);
  }

  /**
   * True once a copy came out, false when the slip waits. Fails when it is lost. `onKept` hears when a restart would find
   * the slip here; it isn't printed before.
   */
  print(
    printer: Pick<Imprimante, 'id' | 'libelle'>,
    content: string,
    contexte: SlipContext,
    copies = 1,
    { jobId = RealmService.generateUUID(), creeLe = Date.now(), onKept = () => {} }: SlipJob = {},
  ): Promise<boolean> {
    return new Promise((settle, fail) => {
      const { id: imprimanteId, libelle: imprimante } = printer;
      const attend = this.waiting.some((other) => other.imprimanteId === imprimanteId);
      const slip: Slip = {
        jobId,
        imprimanteId,
        imprimante,
        content,
        creeLe,
        contexte,
        copies,
        estSorti: false,
        attend,
        enCours: false,
        home: RealmService.getReadable(),
        settle,
        fail,
      };
      this.#slips.push(slip);
      this.#follow(slip.home);
      if (attend) settle(false);
      void this.#changed().then(() => {
        onKept();
        return this.#run(slip);
      });
    });
  }

  /** Takes up what the last run left behind. */
  async restore(): Promise<void> {
    const home = RealmService.getReadable();
    this.#slips = this.#slips.filter((slip) => slip.home === home);
    const unread = await printLists.read<LostSlip>(LOST);
    const lost = new Set(this.#lost.map((slip) => JSON.stringify(slip)));
    void this.#setLost([...unread.filter((slip) => !lost.has(JSON.stringify(slip))), ...this.#lost]);
    const stored = await printLists.read<StoredSlip>(KEY);
    const known = new Set(this.#slips.map(({ jobId }) => jobId));
    const back = stored
      .filter(({ jobId, contexte }) => jobId && contexte && !known.has(jobId))
      .map((slip) => ({ ...slip, home, settle: () => {}, fail: () => {} }));
    this.#slips = [...back, ...this.#slips];
    this.#follow(home);
    for (const slip of back)
      if (slip.enCours) this.#lose(slip, new Error('Interrompu pendant son impression'), true);
    // The power may have gone before the list was written that no longer has a dish.
    this.#renew(home);
    void this.#changed();
    for (const slip of back) void this.#run(slip);
  }

  /** What is taken off an order leaves the slips that still wait, wherever that happens. */
  #follow(home: ObjectStore): void {
    if (this.#followed.has(home)) return;
    this.#followed.add(home);
    home.all('SuiviTicket').listen(({ inserted, changed }) => {
      if (this.#slips.length === 0) return;
      if ([...inserted, ...changed].some(({ contenu }) => contenu.includes(spelled('off'))))
        this.#renew(home);
    });
  }

  #renew(home: ObjectStore): void {
    const open = this.#slips.filter((slip) => slip.home === home && !slip.enCours && !slip.estSorti);
    const kept = new Map(withoutTakenOff(open).map((slip) => [slip.jobId, slip]));
    const dropped = open.filter((slip) => !kept.has(slip.jobId));
    const changed = open.filter((slip) => kept.has(slip.jobId) && kept.get(slip.jobId) !== slip);
    if (dropped.length + changed.length === 0) return;
    for (const slip of changed) {
      const { content, contexte } = kept.get(slip.jobId)!;
      Object.assign(slip, { content, contexte });
    }
    for (const slip of dropped) slip.settle(false);
    this.#slips = this.#slips.filter((slip) => !dropped.includes(slip));
    this.#renewals++;
    void this.#changed();
  }

  /** None once the register's data was closed: whoever opens it again restores what is left. */
  #next(imprimanteId: string, home: ObjectStore): Slip | undefined {
    if (!RealmService.isReady() || RealmService.getReadable() !== home)
      this.#slips = this.#slips.filter((slip) => slip.home !== home);
    const own = this.#slips.filter((slip) => slip.imprimanteId === imprimanteId && slip.home === home);
    return own.find((slip) => this.#isOver(slip)) ?? own[0];
  }

  /** Nobody has asked for its dishes for so long that they are known by other ways. */
  #isOver(slip: Slip): boolean {
    return isPast(wantedSince(slip, this.#slips));
  }

  async #run({ imprimanteId, home }: Slip): Promise<void> {
    if (this.#running.get(imprimanteId) === home) return;
    this.#running.set(imprimanteId, home);
    for (;;) {
      const slip = this.#next(imprimanteId, home);
      if (!slip) break;
      if (!(await this.#try(slip))) await wait(BETWEEN_TRIES_MS);
    }
    if (this.#running.get(imprimanteId) === home) this.#running.delete(imprimanteId);
  }

  /** Answers whether the next slip may follow at once. */
  async #try(slip: Slip): Promise<boolean> {
    const printer = RealmService.getReadable().find('Imprimante', slip.imprimanteId);
    if (!printer || this.#isOver(slip)) {
      this.#lose(slip, new Error(`L'imprimante ${slip.imprimante} est restée injoignable`));
      return true;
    }
    const { content } = slip;
    // A power cut in the middle of the print must find it so.
    const begin = async () => {
      if (slip.content !== content || !this.#slips.includes(slip))
        throw new NotReachedError('La commande a changé');
      slip.enCours = true;
      await this.#save();
    };
    // One on the network that is off is dialled for seconds, in which surely nothing comes out.
    if (printer.typeConnexion !== 'IP') await begin();
    try {
      const isTaken = await inTime(MOST_MS, 'Impression abandonnée : délai dépassé', () =>
        PrintRelayService._sendOnce(printer, content, false, (reached, bytes) =>
          PrintService.deliver(reached, bytes, begin),
        ),
      );
      if (!isTaken) throw new Error(`L'imprimante ${slip.imprimante} n'a pas pris le bon`);
      slip.enCours = false;
      slip.copies--;
      slip.estSorti = true;
      slip.settle(true);
      this.cameOut(slip);
      if (slip.copies < 1) this.#remove(slip);
      else void this.#save();
    } catch (error) {
      slip.enCours = false;
      // Nobody wants it any more, or it says something else now: the next try prints that.
      if (error instanceof NotReachedError && (slip.content !== content || !this.#slips.includes(slip)))
        return true;
      if (!(error instanceof NotReachedError)) {
        this.#lose(slip, error, true);
        return true;
      }
      this.#hold(slip.imprimanteId, error);
      return false;
    }
    return true;
  }

  /** All slips for the printer wait from now on. */
  #hold(imprimanteId: string, reason: Error): void {
    for (const slip of this.#slips) {
      if (slip.imprimanteId !== imprimanteId || slip.attend) continue;
      console.warn(`Bon en attente de l'imprimante ${slip.imprimante}:`, reason.message);
      slip.attend = true;
      slip.settle(false);
    }
    void this.#changed();
  }

  #lose(slip: Slip, error: unknown, isUnsure = false): void {
    console.warn(`Bon pour l'imprimante ${slip.imprimante} abandonné:`, error);
    // First, so that a power cut in between finds it told twice rather than never.
    this.#addLost(slip, isUnsure);
    this.#remove(slip);
    if (!slip.estSorti) void forgetSlip(slip.contexte);
    slip.fail(error);
  }

  #addLost({ imprimanteId, imprimante, contexte }: ShownSlip, isUnsure: boolean, isExpired = false): void {
    const slip = { imprimanteId, imprimante, contexte, isUnsure, isExpired, perduLe: Date.now() };
    void this.#setLost([...this.#lost, slip]);
  }

  #setLost(lost: readonly LostSlip[]): Promise<void> {
    this.#lost = lost.filter(({ perduLe }) => Date.now() - perduLe < TOLD_MS);
    return printLists.write(LOST, this.#lost);
  }

  #remove(slip: Slip): void {
    this.#slips = this.#slips.filter((other) => other !== slip);
    void this.#changed();
  }

  #changed(): Promise<void> {
    const saved = this.#save();
    this.#events.emit('change');
    return saved;
  }

  #save(): Promise<void> {
    return printLists.write(
      KEY,
      this.#slips.map(({ home: _home, settle: _settle, fail: _fail, ...stored }) => stored),
    );
  }
}

export const slipQueue = new SlipQueue();
