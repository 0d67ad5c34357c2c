/*
 * Builds the ticket object from a cart request: the lines come from `toLigne`, the payments from
 * `toPaiements`, and the totals are taken over as given. One `now` dates the ticket, its
 * accounting day and its payments, so they can't fall on different days.
 */
import { normaliserNote } from '../../cart/normaliserNote';
import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { AuthService } from '../../operators/AuthService';
import { codeCaisse } from '../../tickets/codeCaisse';
import type { Finalisation } from './Finalisation';
import { toLigne } from './toLigne';
import { toPaiements } from './toPaiements';

/** The ticket that a cart and its payments make, sold by whoever is logged in. */
export function toTicket(request: Finalisation, id: string, now = new Date()) {
  const { items, paiements, total, tableNumber, remiseGlobale } = request;
  // A missing `caisseId` counts as 1, a sale. With 0 or less the ticket stays open: `termine` and
  // `codecaisse` are 0, and no change is recorded, nor is it for a sale with a negative total.
  const isSale = (request.caisseId ?? 1) > 0;
  return {
    id,
    numero: null as string | null,
    dateCreation: now,
    dateComptable: AccountingDateService.getAccountingDate(now),
    caissier: AuthService.getCurrentUser()?.nom || 'Vendeur',
    utilisateurId: AuthService.getCurrentUser()?.id ?? null,
    totalTTC: total,
    totalTVA: request.tax,
    totalHT: request.subtotal,
    remise: request.montantRemise ?? 0,
    remiseType: remiseGlobale?.type || null,
    remiseValeur: remiseGlobale?.valeur || null,
    remiseLibelle: remiseGlobale?.libelle || null,
    commentaire: normaliserNote(request.note),
    codecaisse: isSale ? codeCaisse() : 0,
    termine: isSale ? 1 : 0,
    table: tableNumber ?? null,
    niveauCourant: request.niveauCourant ?? 0,
    lignes: items.map(toLigne),
    paiements: toPaiements(paiements, {
      renduMonnaie: isSale && total >= 0 ? (request.renduMonnaie ?? 0) : 0,
      now,
    }),
  };
}

export type TicketFinalise = ReturnType<typeof toTicket>;
