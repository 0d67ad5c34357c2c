import type { ChangeType } from '../../data/ChangeType';
import { RealmService } from '../../data/RealmService';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { messageOf } from '../../platform/messageOf';
import { nextTurn } from '../../platform/time/nextTurn';
import { ticketNumbers } from '../../tickets/ticketNumbers';
import { type ApplyOptions, MultiCaisseEventApplier } from '../MultiCaisseEventApplier';
import { type MeshFrame, nameIn } from '../transport/MeshFrame';
import type { PrinterPayload } from '../writePrinter';
import { deletedPrinters } from './deletedPrinters';
import { isNewsOfPrinter } from './isNewsOfPrinter';
import { isImpossible, normaliserCodeCaisse, numeroVersSequence } from './ticketNumeros';

/** More sales than a register makes while it is away from the others. */
const FURTHEST_AHEAD = 1_000_000;

type Own = { readonly getDeviceId: () => string | null; readonly getCodeCaisse: () => unknown };
type Told = Readonly<Record<string, unknown>> & { readonly id: string };

const hasId = (data: unknown): data is Told =>
  typeof data === 'object' && data !== null && typeof (data as Partial<Told>).id === 'string';

/** Writes what other registers tell into this one's database. */
export class IncomingChanges {
  /** Set while a write runs: what it changes came from the others, and isn't told to them again. */
  isApplying = false;
  readonly #own: Own;

  constructor(own: Own) {
    this.#own = own;
  }

  /** False when the event is about a sale that this register has never heard of. */
  applyEvent({ eventType: told, data, timestamp }: MeshFrame): boolean {
    const eventType = String(told ?? '') as ChangeType;
    if (!data || !eventType) return true;
    try {
      const timestampOrigine = typeof timestamp === 'number' ? timestamp : null;
      this.#write((realm) => this.#apply(realm, eventType, data, { timestampOrigine }));
    } catch (error) {
      console.error(`[MultiCaisse] Erreur traitement événement ${eventType}:`, messageOf(error));
    }
    const { suivi } = data as { readonly suivi?: { readonly numero?: unknown } };
    const numero = eventType === 'TICKET_CANCELLED' ? nameIn(suivi?.numero) : null;
    return numero === null || RealmService.getReadable().all('Ticket').where({ numero }).exists();
  }

  /** False when the database takes nothing at all. A ticket that it refuses keeps nothing from the others. */
  async applyTickets(tickets: readonly unknown[]): Promise<boolean> {
    const known = tickets.filter(hasId);
    if (known.length === 0) return true;
    if (!RealmService.takesWrites()) {
      console.error('[MultiCaisse] Base de donnees fermee : tickets de rattrapage non appliques');
      return false;
    }
    try {
      this.#write((realm) => {
        for (const ticket of known) this.#apply(realm, 'TICKET_UPDATED', ticket);
      });
      return true;
    } catch (error) {
      console.warn(
        '[MultiCaisse] Lot de tickets en echec en bloc, isolation ticket par ticket:',
        messageOf(error),
      );
    }
    for (const ticket of known) {
      await nextTurn();
      await RealmService.whenRebuilt();
      // The device was lost meanwhile: that says nothing of the ticket.
      if (!RealmService.takesWrites()) return false;
      try {
        this.#write((realm) => this.#apply(realm, 'TICKET_UPDATED', ticket));
      } catch (error) {
        console.error(
          `[MultiCaisse] Ticket ${ticket.id} (${ticket.numero ?? '?'}) refuse:`,
          messageOf(error),
        );
      }
    }
    return true;
  }

  /** `deleted`: when which were, by their ids, in milliseconds since 1970. */
  applyPrinters(printers: readonly unknown[], deleted: Readonly<Record<string, unknown>> = {}): void {
    try {
      this.#write((realm) => {
        for (const [id, time] of Object.entries(deleted))
          if (typeof time === 'number')
            this.#apply(realm, 'IMPRIMANTE_DELETED', { id }, { timestampOrigine: time });
        for (const printer of printers) if (hasId(printer)) this.#apply(realm, 'IMPRIMANTE_UPDATED', printer);
      });
    } catch (error) {
      console.error('[MultiCaisse] Erreur application imprimantes de rattrapage:', messageOf(error));
    }
  }

  #apply(realm: ObjectStore, eventType: ChangeType, data: unknown, options: ApplyOptions = {}): void {
    if (isImpossible((data as Partial<Told> | null)?.numero)) return;
    if (eventType.startsWith('IMPRIMANTE_') && !this.#isNews(realm, eventType, data, options)) return;
    const own = this.#ownNumber(data);
    const last = own ? ticketNumbers.getLastNumber(realm, own.code) : 0;
    // It would number on after that, and soon its sales would be impossible for the others.
    if (own && own.sequence > last + FURTHEST_AHEAD) return;
    MultiCaisseEventApplier.applyEvent(realm, eventType, data, options);
    // Restored from an older backup, a register gets its latest sales back: their numbers are taken.
    if (own && own.sequence > last) ticketNumbers.setSequenceCounter(realm, own.code, own.sequence);
  }

  #isNews(realm: ObjectStore, eventType: ChangeType, data: unknown, options: ApplyOptions): boolean {
    if (!hasId(data)) return false;
    const { id } = data;
    const isDeleted = eventType === 'IMPRIMANTE_DELETED';
    const timestamp = options.timestampOrigine;
    const isNews = isNewsOfPrinter(
      { ...(data as PrinterPayload), isDeleted, timestamp },
      {
        stored: realm.find('Imprimante', id),
        deletedAt: deletedPrinters.timeOf(id),
        selfDeviceId: this.#own.getDeviceId(),
      },
    );
    if (isNews && isDeleted) deletedPrinters.note(id, timestamp ?? Date.now());
    return isNews;
  }

  /** Of a sale that this register has made. */
  #ownNumber(data: unknown): { readonly code: number; readonly sequence: number } | null {
    const { numero, codeCaisse } = (data ?? {}) as { numero?: unknown; codeCaisse?: unknown };
    const code = normaliserCodeCaisse(codeCaisse);
    const sequence = numeroVersSequence(numero);
    if (!code || sequence === null || code !== normaliserCodeCaisse(this.#own.getCodeCaisse())) return null;
    return { code, sequence };
  }

  /** Without any pause: what is sold here meanwhile has to reach the others. */
  #write(work: (realm: ObjectStore) => void): void {
    const realm = RealmService.getRealm();
    this.isApplying = true;
    try {
      realm.write(() => work(realm));
    } finally {
      this.isApplying = false;
    }
  }
}
