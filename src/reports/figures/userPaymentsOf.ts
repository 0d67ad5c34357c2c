/*
 * Groups the payments of all sales by operator and, within each operator, by mode of payment.
 * `operateurDe` gives the outer key and `classer` the inner one. Amounts pile up unrounded in
 * nested maps, which become sorted rows once the last sale is visited.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { arrondiCentime } from '../../data/money/roundToStep';
import { forEachChunked } from '../forEachChunked';
import { getOrMake } from './getOrMake';
import { operateurDe } from './operateurDe';
import { classer, NON_SPECIFIE } from './paiements';
import type { Vente } from './Vente';

type ModeRow = { mode: string; devise: string; nombre: number; montant: number; montantCHF: number };

export type UserPaymentRow = {
  /** Two operators may have one name. */
  readonly id: string;
  readonly utilisateur: string;
  readonly totalMontant: number;
  readonly modesPaiement: readonly Readonly<ModeRow>[];
};

/** What went through the hands of each operator: here tips and change count as payments too. */
export async function userPaymentsOf(ventes: readonly Vente[]): Promise<UserPaymentRow[]> {
  const deviseActive = getDeviseActive().code;
  const users = new Map<string, { utilisateur: string; total: number; modes: Map<string, ModeRow> }>();
  await forEachChunked(ventes, (vente) => {
    const { utilisateur: operateur, caissier, paiements } = vente;
    const { id, nom } = operateurDe(vente);
    // Only the label changes when a sale has neither operator nor cashier; the grouping still goes
    // by id.
    const utilisateur = operateur || caissier ? nom : NON_SPECIFIE;
    // Made before the payments are looked at, so an operator whose sales hold no payment still
    // gets a row, with a total of 0.
    const user = getOrMake(users, id, () => ({ utilisateur, total: 0, modes: new Map() }));
    for (const paiement of paiements) {
      const { key, mode, devise, montant } = classer(paiement, deviseActive);
      const row = getOrMake(user.modes, key, () => ({ mode, devise, nombre: 0, montant: 0, montantCHF: 0 }));
      row.nombre++;
      row.montant += montant;
      // The payment's own amount also feeds the total, so that sums in different currencies aren't
      // mixed there.
      row.montantCHF += paiement.montant;
      user.total += paiement.montant;
    }
  });
  return [...users]
    .map(([id, { utilisateur, total, modes }]) => ({
      id,
      utilisateur,
      totalMontant: arrondiCentime(total),
      modesPaiement: [...modes.values()].map((row) => ({ ...row, montant: arrondiCentime(row.montant) })),
    }))
    .sort((a, b) => b.totalMontant - a.totalMontant);
}
