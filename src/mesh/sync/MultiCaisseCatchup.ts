import type { ChangeType } from '../../data/ChangeType';
import { createQueue } from '../../platform/createQueue';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import { nextTurn } from '../../platform/time/nextTurn';
import type { MeshFrame, SentFrame } from '../transport/MeshFrame';
import type { MultiCaisseLink } from '../transport/MultiCaisseLink';
import { normaliserCodeCaisse, numeroVersPrefixe, numeroVersSequence, prefixeDeCode } from './ticketNumeros';

const CURSEURS = '@quillora_multicaisse_curseurs_v2';
const LOT = 200;
/** Between so many tickets a tap has its turn. */
const READ_AT_ONCE = 20;

type Data = Readonly<Record<string, unknown>>;

type Sources = {
  readonly getCodeCaisse: () => unknown;
  /** The last number that this register gave a sale; 0 before the first. */
  readonly getLastSequence: () => number;
  /** The ids of the sales of one register above a number, lowest first. */
  readonly listSales: (codeCaisse: number, above: number) => AsyncIterable<string> | Iterable<string>;
  /** A ticket as registers hand it to each other; null when it can't be read. */
  readonly readTicket: (id: string) => Data | null;
  readonly getOpenTicketsSnapshot: () => readonly Data[];
  readonly getPrintersSnapshot: () => readonly Data[];
  /** When which printers were deleted, by their ids, in milliseconds since 1970. */
  readonly getDeletedPrinters: () => Readonly<Record<string, number>>;
  /** What was changed on sales lately. */
  readonly listCorrectedSales: () => readonly string[];
  /** Orders that ended lately: others may still have them open. */
  readonly getEndedOrders: () => readonly Data[];
  /** False when nothing could be stored at all. */
  readonly applyIncomingTickets: (tickets: readonly unknown[]) => Promise<boolean>;
  readonly applyIncomingPrinters: (printers: readonly unknown[], deleted: Data) => void;
  readonly publishLocalPrinters: () => void;
};

type Line = Pick<MultiCaisseLink, 'send' | 'sent' | 'connected'>;

const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);
const event = (eventType: ChangeType, data: Data): SentFrame => ({
  type: 'EVENT',
  eventType,
  data,
  timestamp: Date.now(),
});

/** Brings two registers to the same state that were without a link for a while. */
export class MultiCaisseCatchup {
  readonly #sources: Sources;
  /** The last sale heard of from each register, by the beginning of its numbers. */
  #curseurs = new Map<string, string>();
  readonly #inTurn = createQueue();

  constructor(sources: Sources) {
    this.#sources = sources;
  }

  async init(): Promise<void> {
    try {
      this.#curseurs = new Map(Object.entries(await storedJson<Record<string, string>>(CURSEURS, {})));
    } catch (error) {
      console.warn('[MultiCaisse] Curseurs de rattrapage illisibles, remise a zero:', messageOf(error));
      this.#curseurs = new Map();
    }
  }

  /** Asks the other side for what this register lacks. */
  helloSince(): SentFrame {
    const own = prefixeDeCode(normaliserCodeCaisse(this.#sources.getCodeCaisse()));
    return {
      type: 'HELLO_SINCE',
      curseurs: Object.fromEntries(this.#curseurs),
      // Of a register that was restored from an older backup the others still have the later sales.
      dernierNumero:
        own === null ? undefined : `${own}-${String(this.#sources.getLastSequence()).padStart(4, '0')}`,
    };
  }

  /** Answers on the line that the question came on, and stops as soon as that breaks. */
  async handleHelloSince({ curseurs, dernierNumero }: MeshFrame, line: Line): Promise<void> {
    const { getCodeCaisse, getLastSequence, listSales, readTicket, listCorrectedSales } = this.#sources;
    const code = normaliserCodeCaisse(getCodeCaisse());
    const asked = new Map(Object.entries(curseurs ?? {}));
    const since = numeroVersSequence(asked.get(prefixeDeCode(code) ?? '')) ?? 0;
    // A number that was never given comes from before a wipe or a restored backup.
    const known = since > getLastSequence() ? 0 : since;
    if (!(await this.#sendSales(code === null ? [] : listSales(code, known), line))) return;

    const theirs = normaliserCodeCaisse(numeroVersPrefixe(dernierNumero));
    const last = numeroVersSequence(dernierNumero);
    const isOther = theirs !== null && theirs !== code && last !== null;
    async function* lackingThere() {
      if (isOther) yield* listSales(theirs!, last!);
      yield* listCorrectedSales();
    }
    for await (const id of lackingThere()) {
      const ticket = readTicket(id);
      if (ticket && !(await this.#tell(event('TICKET_UPDATED', ticket), line))) return;
    }

    if (!this.#sendLot('OPEN_TICKETS', this.#sources.getOpenTicketsSnapshot(), line)) return;
    for (const ended of this.#sources.getEndedOrders())
      if (!(await this.#tell(event('TICKET_DELETED', ended), line))) return;
    line.send({
      type: 'PRINTERS',
      imprimantes: this.#sources.getPrintersSnapshot(),
      supprimees: this.#sources.getDeletedPrinters(),
    });
  }

  /** False when none of the tickets could be stored: the sender has to begin again. */
  async handleTickets(frame: MeshFrame): Promise<boolean> {
    const tickets = listOf(frame.tickets);
    if (tickets.length === 0) return true;
    if (!(await this.#sources.applyIncomingTickets(tickets))) return false;
    if (this.#advance(tickets)) await this.#save();
    return true;
  }

  async handleOpenTickets(frame: MeshFrame): Promise<void> {
    const tickets = listOf(frame.tickets);
    if (tickets.length > 0) await this.#sources.applyIncomingTickets(tickets);
  }

  handlePrinters({ imprimantes, supprimees }: MeshFrame): void {
    const [printers, deleted] = [listOf(imprimantes), (supprimees ?? {}) as Data];
    if (printers.length + Object.keys(deleted).length > 0)
      this.#sources.applyIncomingPrinters(printers, deleted);
  }

  onReconnected(): void {
    this.#sources.publishLocalPrinters();
  }

  /** The next link to the register with this number brings all of its sales again. */
  oublierCurseur(codeCaisse: unknown): void {
    if (this.#curseurs.delete(prefixeDeCode(normaliserCodeCaisse(codeCaisse)) ?? '')) void this.#save();
  }

  /** The next links bring all sales of the others again. */
  async reinitialiserCurseurs(): Promise<void> {
    this.#curseurs.clear();
    await this.#save();
  }

  async #sendSales(ids: AsyncIterable<string> | Iterable<string>, line: Line): Promise<boolean> {
    let lot: Data[] = [];
    let hasSent = false;
    for await (const id of ids) {
      const ticket = this.#sources.readTicket(id);
      if (ticket) lot.push(ticket);
      if (lot.length % READ_AT_ONCE === 0) await nextTurn();
      if (!line.connected) return false;
      if (lot.length < LOT) continue;
      if (!(await this.#sendWhole(lot, line))) return false;
      lot = [];
      hasSent = true;
    }
    return (hasSent && lot.length === 0) || this.#sendWhole(lot, line);
  }

  async #sendWhole(lot: readonly Data[], line: Line): Promise<boolean> {
    if (this.#sendLot('TICKETS', lot, line) && (await line.sent())) return true;
    const [first, last] = [lot[0]?.numero, lot.at(-1)?.numero];
    console.warn(
      `[MultiCaisse] Trame TICKETS non envoyee (${lot.length} tickets, ${first} a ${last}) : ecriture refusee ou trame trop volumineuse`,
    );
    return false;
  }

  /** What doesn't fit into one frame goes in two; only a ticket that fits into none is left out. */
  #sendLot(type: 'TICKETS' | 'OPEN_TICKETS', tickets: readonly Data[], line: Line): boolean {
    if (line.send({ type, tickets })) return true;
    if (!line.connected) return false;
    if (tickets.length <= 1) {
      console.warn(`[MultiCaisse] Ticket ${tickets[0]?.numero} trop volumineux pour les autres caisses`);
      return true;
    }
    const half = Math.ceil(tickets.length / 2);
    return (
      this.#sendLot(type, tickets.slice(0, half), line) && this.#sendLot(type, tickets.slice(half), line)
    );
  }

  /** False when the line broke. */
  async #tell(frame: SentFrame, line: Line): Promise<boolean> {
    line.send(frame);
    await nextTurn();
    return line.connected;
  }

  /** True when a cursor moved. */
  #advance(tickets: readonly unknown[]): boolean {
    let hasMoved = false;
    for (const ticket of tickets) {
      const numero = (ticket as Data | null)?.numero;
      const prefix = numeroVersPrefixe(numero);
      const sequence = numeroVersSequence(numero);
      if (prefix === null || sequence === null || prefix === '00') continue;
      if (sequence <= (numeroVersSequence(this.#curseurs.get(prefix)) ?? Number.NEGATIVE_INFINITY)) continue;
      this.#curseurs.set(prefix, String(numero));
      hasMoved = true;
    }
    return hasMoved;
  }

  #save(): Promise<void> {
    return this.#inTurn(async () => {
      try {
        await platform.keyValue.set(CURSEURS, JSON.stringify(Object.fromEntries(this.#curseurs)));
      } catch (error) {
        console.warn('[MultiCaisse] Erreur sauvegarde des curseurs de rattrapage:', messageOf(error));
      }
    });
  }
}
