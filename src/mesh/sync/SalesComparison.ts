import { isObject } from '../../platform/isObject';
import { messageOf } from '../../platform/messageOf';
import { nextTurn } from '../../platform/time/nextTurn';
import type { MeshFrame } from '../transport/MeshFrame';
import type { MultiCaisseLink } from '../transport/MultiCaisseLink';
import { comparedDays, type Sum, salesOfDay, sumOfDay } from './heldSales';

const NAMES_AT_ONCE = 2000;
const LONGEST_ANSWER_MS = 10 * 60_000;

type Sums = Readonly<Record<string, Sum>>;
type Names = Readonly<Record<string, readonly string[]>>;

/** What an empty lot of sales carries along. Registers that don't know of it see an empty lot. */
type Word =
  | { readonly sommes: Sums }
  /** All that the sender has of these days; more follows until `fin`. */
  | { readonly ventes: Names; readonly fin: boolean }
  /** What was missing has been sent. */
  | { readonly complet: true };

type Line = Pick<MultiCaisseLink, 'send' | 'sent' | 'connected'>;

type State = {
  /** Since when this register waits for what it asked for, in milliseconds since 1970; null once it has all. */
  awaitedSince: number | null;
  /** The other side has asked for what it lacks, and may lack more than its question tells. */
  hasAsked: boolean;
  theirs: Sums | null;
  /** The sales that the other side has of some days, as far as it has told them. */
  names: Set<string>;
  days: string[];
};

/** One register that never answers to the end doesn't keep the others from comparing. */
const isAwaited = ({ awaitedSince }: State) =>
  awaitedSince !== null && Date.now() - awaitedSince < LONGEST_ANSWER_MS;

type Sources = {
  readonly getPeers: () => readonly Line[];
  /** Whether a link to one more register is about to stand: what that one sends needn't come from another one. */
  readonly isConnecting: () => boolean;
  readonly readTicket: (id: string) => Readonly<Record<string, unknown>> | null;
  /** Whether both have carried out the same wipes: what was wiped stays wiped. */
  readonly isOfSameWipe: (frame: MeshFrame) => boolean;
};

const warn = (error: unknown) =>
  console.warn('[MultiCaisse] Comparaison des ventes interrompue:', messageOf(error));

/**
 * Finds the sales that one of two registers lacks, whoever made them and under whatever number. Both tell what they hold
 * of each day, once all that they asked the others for is stored; the sales of days that differ follow.
 */
export class SalesComparison {
  readonly #sources: Sources;
  readonly #states = new WeakMap<Line, State>();
  #isAtWork = false;

  constructor(sources: Sources) {
    this.#sources = sources;
  }

  /** The link stands anew. */
  restart(line: Line): void {
    this.#states.delete(line);
  }

  /** This register has asked the other one for the sales that it lacks. */
  asks(line: Line): void {
    this.#stateOf(line).awaitedSince = Date.now();
  }

  /** All of them are stored. */
  arrived(line: Line): void {
    this.#stateOf(line).awaitedSince = null;
    void this.proceed();
  }

  /** The other one has got all that it asked for. */
  answered(line: Line): void {
    this.#stateOf(line).hasAsked = true;
    void this.proceed();
  }

  /** Goes on as soon as nothing is awaited any more; also once a link is lost. */
  async proceed(): Promise<void> {
    if (this.#isAtWork) return;
    this.#isAtWork = true;
    try {
      while (await this.#takeStep());
    } catch (error) {
      warn(error);
    } finally {
      this.#isAtWork = false;
    }
  }

  /** What the other side says, after all that it sent before is stored. */
  receive(frame: MeshFrame, line: Line): void {
    const { comparaison } = frame;
    if (!isObject(comparaison)) return;
    const state = this.#stateOf(line);
    const isComparable = this.#sources.isOfSameWipe(frame);
    if (comparaison.complet) this.arrived(line);
    else if (isObject(comparaison.sommes)) {
      state.theirs = isComparable ? (comparaison.sommes as Sums) : null;
      void this.proceed();
    } else if (isObject(comparaison.ventes)) {
      for (const [day, names] of Object.entries(comparaison.ventes)) {
        state.days.push(day);
        if (Array.isArray(names)) for (const name of names) state.names.add(String(name));
      }
      if (!comparaison.fin) return;
      const { days, names } = state;
      Object.assign(state, { days: [], names: new Set() });
      this.#sendMissing(isComparable ? new Set(days) : new Set(), names, line).catch(warn);
    }
  }

  #stateOf(line: Line): State {
    const known = this.#states.get(line);
    if (known) return known;
    const state = { awaitedSince: null, hasAsked: false, theirs: null, names: new Set<string>(), days: [] };
    this.#states.set(line, state);
    return state;
  }

  #say(comparaison: Word, line: Line): boolean {
    return line.send({ type: 'TICKETS', tickets: [], comparaison });
  }

  /** One register after the other: what the first one has the next needn't send again. */
  async #takeStep(): Promise<boolean> {
    const lines = this.#sources.getPeers();
    const states = lines.map((line) => this.#stateOf(line));
    const isWanted = states.some(({ hasAsked, theirs }) => hasAsked || theirs);
    if (!isWanted || states.some(isAwaited) || this.#sources.isConnecting()) return false;
    const sommes: Record<string, Sum> = {};
    for (const day of comparedDays()) sommes[day] = await sumOfDay(day);
    for (const [at, state] of states.entries()) {
      if (!state.hasAsked) continue;
      state.hasAsked = false;
      this.#say({ sommes }, lines[at]!);
    }
    const at = states.findIndex(({ theirs }) => theirs);
    if (at >= 0) await this.#compare(sommes, states[at]!, lines[at]!);
    return true;
  }

  async #compare(ours: Sums, state: State, line: Line): Promise<void> {
    const theirs = state.theirs ?? {};
    state.theirs = null;
    // Of other days one of them tells nothing.
    const differing = Object.keys(ours).filter(
      (day) => Object.hasOwn(theirs, day) && String(theirs[day]) !== String(ours[day]),
    );
    if (differing.length === 0) return;
    state.awaitedSince = Date.now();
    for (const [place, day] of differing.entries()) {
      const names = (await salesOfDay(day)).map(({ name }) => name);
      const isLastDay = place === differing.length - 1;
      for (let from = 0; from === 0 || from < names.length; from += NAMES_AT_ONCE) {
        await nextTurn();
        const fin = isLastDay && from + NAMES_AT_ONCE >= names.length;
        this.#say({ ventes: { [day]: names.slice(from, from + NAMES_AT_ONCE) }, fin }, line);
      }
    }
  }

  async #sendMissing(days: ReadonlySet<string>, known: ReadonlySet<string>, line: Line): Promise<void> {
    for (const day of days) {
      for (const { id, name } of await salesOfDay(day)) {
        if (known.has(name)) continue;
        const ticket = this.#sources.readTicket(id);
        if (!ticket) continue;
        line.send({ type: 'EVENT', eventType: 'TICKET_UPDATED', data: ticket, timestamp: Date.now() });
        await nextTurn();
        if (!(await line.sent())) return;
      }
    }
    this.#say({ complet: true }, line);
  }
}
