import { answerOr } from '../data/answerOr';
import { dateOfChange } from '../data/dates/dateOfChange';
import { errorText } from '../data/errorText';
import { findDevise } from '../data/money/devises';
import { arrondiCentime } from '../data/money/roundToStep';
import { typeModeDe } from '../data/payment_modes/typeModeDe';
import { RealmService } from '../data/RealmService';
import type { ModePaiement, Ticket } from '../data/records';
import { above, atLeast, atMost, both } from '../data/store/conditions';
import type { Query } from '../data/store/ObjectStore';
import { tellOthers } from '../data/tellOthers';
import { writeSurely } from '../data/writeSurely';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { codeCaisse } from './codeCaisse';
import { confirmedDate } from './confirmedDate';
import { orderIdOf, readNotes, suiviOf, writeNotes } from './copies/notes';
import { countAnew } from './copies/payments';
import { endOrder } from './copies/storedOrders';
import { DeviceDateError } from './DeviceDateError';
import { estVente } from './estVente';
import { payerAutrement } from './payerAutrement';
import { serializeTicket } from './serializeTicket';
import type { TicketData } from './TicketData';
import { ticketEvents } from './ticketEvents';
import { ticketNumbers } from './ticketNumbers';
import { sessionOuverte } from './tiroir/sessionOuverte';
import { tiroir } from './tiroir/tiroir';
import type { TicketSyncPayload } from './toSyncPayload';
import { writeTicket } from './writeTicket';

const TOLERANCE_MS = 2 * 60 * 60 * 1000;
const NEWEST = 100;

/** Sends a sale again to those who got it before. */
const NOT_SENT = { exporte: false, dateExport: null, sorvakSalePushedAt: null };

const newestFirst = (tickets: Query<'Ticket'>) => tickets.sortBy('dateCreation', 'descending').toArray();
const allTickets = () => RealmService.getReadable().all('Ticket');

function sendAgain(id: string): void {
  ticketEvents.emit('unsaved');
  ticketEvents.emit('changed', { id });
}

/** The guest of a cancelled sale gets the money back; with a reactivated one it is taken once more. */
function countCancellation(ticket: Ticket): void {
  const realm = RealmService.getRealm();
  const { id, annule, paiements } = ticket;
  const session = sessionOuverte()?.id;
  const { cancelledHere, cancellations = 0, ...notes } = readNotes(realm, id);
  const here = annule && session ? { cancelledHere: session } : {};
  writeNotes(realm, id, { ...notes, ...here, cancellations: cancellations + 1 });
  const orderId = orderIdOf(realm, id);
  if (annule) tiroir.rendre(realm, orderId, paiements);
  // Whoever gave the money back has it again.
  else if (session && session === cancelledHere) tiroir.rendre(realm, orderId, paiements, 1);
  else countAnew(realm, id, tiroir.reprendre(realm, orderId, paiements));
}

/** Changes a stored ticket in a transaction of its own; false when there is none with this id. */
async function change(id: string, changes: Partial<Ticket>): Promise<boolean> {
  const realm = RealmService.getRealm();
  if (!realm.find('Ticket', id)) return false;
  await writeSurely(() => {
    const before = Boolean(realm.find('Ticket', id)?.annule);
    const ticket = realm.createOrUpdate('Ticket', { ...changes, id });
    if (changes.annule !== undefined && changes.annule !== before) countCancellation(ticket);
  });
  return true;
}

/** What an amount is in the mode's own currency; nothing for modes of the register's. */
function enDeviseDuMode({ type, devise: code }: ModePaiement, montant: number) {
  const none = { devise: null, montantDevise: null, tauxChange: null, renduDevise: null, renduCHF: null };
  if (type !== 'especes_devise') return none;
  const devise = findDevise(code ?? '');
  if (!devise?.tauxChange) throw new Error('Nouveau mode de paiement invalide');
  const { tauxChange } = devise;
  return { ...none, devise: devise.code, montantDevise: arrondiCentime(montant / tauxChange), tauxChange };
}

/** The sales and the tickets that wait to be paid: how they are stored, numbered, found, changed and deleted. */
export const TicketService = {
  ...ticketNumbers,

  /** When the last ticket of this run was saved. */
  _lastTicketDateCache: null as Date | null,

  /** Throws a `DeviceDateError` while the clock stands more than two hours before the last ticket, but for this one. */
  requireRightDate(id: string | null = null, now = new Date()): void {
    const reference =
      TicketService._lastTicketDateCache ?? confirmedDate.lastTicket(TicketService.getLaterSaleDate(now, id));
    if (reference && now.getTime() < reference.getTime() - TOLERANCE_MS) throw new DeviceDateError(reference);
  },

  /** The clock is right: tickets that are dated later were made while it was ahead, and no longer count. */
  async confirmDate(): Promise<void> {
    const now = new Date();
    const newest = TicketService.getLaterSaleDate(now);
    if (newest) await writeSurely(() => confirmedDate.confirm(newest, now));
    TicketService._lastTicketDateCache = now;
  },

  /**
   * Stores a ticket with all that belongs to it and returns its id. A clock that stands more than two hours back is
   * refused with a `DeviceDateError`. What `alongside` writes is stored together with the ticket, or not at all.
   * When the device's answer is lost, this waits until it is known whether the ticket was stored.
   */
  async saveTicket(data: TicketData, alongside?: (ticket: Ticket) => void): Promise<string> {
    const now = new Date();
    const id = data.id || RealmService.generateUUID();
    let existed = false;
    try {
      TicketService.requireRightDate(data.id ?? null, now);
      const realm = RealmService.getRealm();
      existed = realm.find('Ticket', id) !== null;
      await writeSurely(() => {
        const ticket = writeTicket(realm, { ...data, id }, now);
        confirmedDate.follow(now);
        alongside?.(ticket);
      });
    } catch (error) {
      if (!(error instanceof DeviceDateError))
        console.error('Erreur lors de la sauvegarde du ticket:', error);
      throw error;
    }
    TicketService._lastTicketDateCache = now;
    if (TicketService.getTicketById(id)?.codecaisse) ticketEvents.emit('unsaved');
    ticketEvents.emit('changed', { id });
    tellOthers(
      '[MultiCaisse] Erreur envoi événement ticket:',
      existed ? 'TICKET_UPDATED' : 'TICKET_CREATED',
      () => TicketService._serializeTicketForSync(id),
    );
    return id;
  },

  getTicketById(id: string): Ticket | null {
    return answerOr(null, 'Erreur lors de la récupération du ticket:', () =>
      RealmService.getReadable().find('Ticket', id),
    );
  },

  /**
   * When the newest sale was made, if that is after this time; the one with this id doesn't count. Only what was sold
   * here speaks of this clock: that of another register may be ahead.
   */
  getLaterSaleDate(time: Date, id: string | null = null): Date | null {
    return answerOr(null, 'Erreur getLaterSaleDate:', () => {
      const codecaisse = codeCaisse();
      const isOwn = (ticket: Ticket) => ticket.codecaisse === codecaisse && ticket.id !== id;
      const later = allTickets()
        .where({ dateCreation: above(time) })
        .sortBy('dateCreation', 'descending');
      const newest = later.limit(NEWEST).toArray();
      // A clock that begins again in 1970 has years of sales before it.
      const others = newest.length < NEWEST ? [] : later.where({ codecaisse }).limit(2).toArray();
      return [...newest, ...others].find(isOwn)?.dateCreation ?? null;
    });
  },

  getAllTickets(): Ticket[] {
    return answerOr([], 'Erreur lors de la récupération des tickets:', () => newestFirst(allTickets()));
  },

  /** By the time of creation, both ends included. */
  getTicketsByPeriod(start: Date, end: Date): Ticket[] {
    return answerOr([], 'Erreur lors de la récupération des tickets par période:', () =>
      newestFirst(allTickets().where({ dateCreation: both(atLeast(start), atMost(end)) })),
    );
  },

  /** Of one business day, named as `AccountingDateService` does. */
  getTicketsByAccountingDate(dateComptable: Date): Ticket[] {
    return answerOr([], 'Erreur lors de la récupération des tickets par date comptable:', () =>
      newestFirst(allTickets().where({ dateComptable })),
    );
  },

  /** Of these business days, both included. */
  getTicketsByAccountingPeriod(start: Date, end: Date): Ticket[] {
    return answerOr([], 'Erreur lors de la récupération des tickets par période comptable:', () =>
      newestFirst(allTickets().where({ dateComptable: both(atLeast(start), atMost(end)) })),
    );
  },

  /** Deletes a ticket that waits to be paid, here and on the other registers. False for a sale, which stays. */
  async deleteTicket(id: string): Promise<boolean> {
    return answerOr(false, 'Erreur lors de la suppression du ticket:', async () => {
      const realm = RealmService.getRealm();
      const ticket = realm.find('Ticket', id);
      if (ticket && estVente(ticket)) throw new Error(`${ticket.numero} est une vente`);
      if (ticket) await writeSurely(() => endOrder(realm, ticket, { isHere: true }));
      tellOthers('[MultiCaisse] Erreur envoi événement suppression ticket:', 'TICKET_DELETED', () => ({
        id,
        suivi: suiviOf(realm, id),
      }));
      return true;
    });
  },

  /** False when there is no such ticket. */
  async cancelTicket(id: string, motifAnnulation: string): Promise<boolean> {
    return answerOr(false, "Erreur lors de l'annulation du ticket:", async () => {
      const dateAnnulation = new Date();
      const cancelled = { ...NOT_SENT, annule: true, motifAnnulation, dateAnnulation };
      if (!(await change(id, cancelled))) {
        console.error('❌ Ticket non trouvé pour annulation:', id);
        return false;
      }
      sendAgain(id);
      const failure = '[MultiCaisse] Erreur envoi événement annulation ticket:';
      const { cancellations } = readNotes(RealmService.getReadable(), id);
      tellOthers(failure, 'TICKET_CANCELLED', () => ({
        id,
        motifAnnulation: motifAnnulation || null,
        dateAnnulation: dateAnnulation.toISOString(),
        suivi: { cancellations, numero: TicketService.getTicketById(id)?.numero },
      }));
      // Whoever doesn't have the sale yet gets it as it is now; the drawers hear of their cash.
      tellOthers(failure, 'TICKET_UPDATED', () => TicketService._serializeTicketForSync(id));
      return true;
    });
  },

  /** False when there is no such ticket. */
  async reactivateTicket(id: string): Promise<boolean> {
    return answerOr(false, 'Erreur lors de la réactivation du ticket:', async () => {
      const reactivated = { ...NOT_SENT, annule: false, motifAnnulation: null, dateAnnulation: null };
      if (!(await change(id, reactivated))) {
        console.error('❌ Ticket non trouvé pour réactivation:', id);
        return false;
      }
      sendAgain(id);
      tellOthers('[MultiCaisse] Erreur envoi événement réactivation ticket:', 'TICKET_UPDATED', () =>
        TicketService._serializeTicketForSync(id),
      );
      return true;
    });
  },

  /** Books one payment of a sale under another payment mode; the message says why that can't be. */
  async changeTicketPaymentMode(change: {
    readonly ticketId: string;
    readonly paiementId: string;
    readonly newModePaiementId: string;
  }): Promise<{ readonly success: true } | { readonly success: false; readonly error: string }> {
    const { ticketId, paiementId, newModePaiementId } = change;
    try {
      const realm = RealmService.getRealm();
      await writeSurely(() => {
        const ticket = realm.find('Ticket', ticketId);
        if (!ticket) throw new Error('Ticket introuvable');
        const mode = realm.find('ModePaiement', newModePaiementId);
        if (!mode?.actif) throw new Error('Nouveau mode de paiement invalide');
        if (ModePaiementService.isSystemMode(mode.type))
          throw new Error('Le mode pourboire ne peut pas être utilisé ici');
        const paiement = ticket.paiements.find(({ id }) => id === paiementId);
        if (!paiement) throw new Error('Paiement introuvable');
        if (paiement.typePaiement === 'retour')
          throw new Error('Impossible de modifier un paiement de retour');
        const now = new Date();
        const amounts = payerAutrement(ticket.paiements, paiement, mode.type, (each) =>
          typeModeDe(realm, each),
        );
        const isSameMode = paiement.modePaiementId === mode.id && typeModeDe(realm, paiement) === mode.type;
        const changed = [...new Set([paiementId, ...amounts.keys()])];
        tiroir.suivre(realm, changed, () => {
          // Change that wasn't given stays as a payment of nothing: another register would bring a deleted one back.
          for (const [id, montant] of amounts) realm.createOrUpdate('PaiementTicket', { id, montant });
          realm.createOrUpdate('PaiementTicket', {
            ...(!isSameMode && enDeviseDuMode(mode, paiement.montant)),
            id: paiementId,
            modePaiementId: mode.id,
            typeMode: mode.type,
            date: now,
          });
        });
        const dateModification = dateOfChange(ticket.dateModification, now);
        realm.createOrUpdate('Ticket', { ...NOT_SENT, id: ticketId, dateModification });
        countAnew(realm, ticketId, changed);
      });
    } catch (error) {
      console.error('Erreur lors du changement de mode de paiement:', error);
      return { success: false, error: errorText(error) };
    }
    sendAgain(ticketId);
    tellOthers('[MultiCaisse] Erreur envoi événement modification mode paiement:', 'TICKET_UPDATED', () =>
      TicketService._serializeTicketForSync(ticketId),
    );
    return { success: true };
  },

  async updateTicketStatus(id: string, statut: string): Promise<boolean> {
    return answerOr(false, 'Erreur lors de la mise à jour du statut:', async () => {
      await change(id, { statut, dateModification: new Date() });
      return true;
    });
  },

  /** The whole ticket as the other registers get it; null when there is none with this id. */
  _serializeTicketForSync(id: string): TicketSyncPayload | null {
    return answerOr(null, '[MultiCaisse] Erreur sérialisation ticket pour sync:', () => serializeTicket(id));
  },
};
