/*
 * Turns a cash session into plain text lines and leaves layout and printing to the caller. The
 * heading comes first, then one block per entry in `fonds`, then the closing comment if there is
 * one. Movements are matched to a block by currency code, so one whose currency has no entry in
 * `fonds` is left out.
 */
import { formatDateTime } from '../data/dates/dateTexts';
import { formatMontant } from '../data/money/formatMontant';
import { getDeviseActive } from '../data/money/getDeviseActive';
import { exactAmount } from '../data/money/roundToStep';
import type { SessionCaisse } from '../data/records';

/** Printed in French everywhere, and without accents. */
const LIBELLES: Readonly<Record<string, string>> = {
  apport: 'Apport',
  prelevement: 'Prelevement',
  depense: 'Depense',
  correction: 'Correction',
};

/** The summary of a cash session, line by line: its title, who opened and closed it, and each currency. */
export function construireLignesRecapitulatif(session: SessionCaisse): string[] {
  const { dateOuverture, dateFermeture, commentaireFermeture, mouvements } = session;
  const active = getDeviseActive().code;
  // The active currency gets the empty string, which sorts before any code: with CHF active, EUR,
  // CHF, USD become CHF, EUR, USD.
  const rang = (code: string) => (code === active ? '' : code);
  // `toSorted` copies, so the session's own list keeps its order.
  const fonds = session.fonds.toSorted((a, b) => (rang(a.codeDevise) < rang(b.codeDevise) ? -1 : 1));
  return [
    'RECAPITULATIF DE SESSION DE CAISSE',
    ...(dateOuverture ? [`Ouverture : ${formatDateTime(dateOuverture)}`] : []),
    ...(dateFermeture ? [`Fermeture : ${formatDateTime(dateFermeture)}`] : []),
    `Caissier a l'ouverture : ${session.caissierOuverture || 'inconnu'}`,
    `Caissier a la fermeture : ${session.caissierFermeture || 'inconnu'}`,
    ...fonds.flatMap((fond) => {
      const { codeDevise, cumulRendus, theorique } = fond;
      // A missing amount prints as 0, and an empty reason leaves no brackets.
      const ligne = (libelle: string, montant: number | null | undefined, motif?: string | null) =>
        `  ${libelle} : ${formatMontant(exactAmount(montant ?? 0), { codeDevise })}${motif ? ` (${motif})` : ''}`;
      // A `theorique` of 0 is still printed; only a missing one drops its line.
      return [
        '',
        codeDevise,
        ligne('Fond initial', fond.montantOuverture),
        ligne('Ventes especes', fond.cumulVentes),
        ...(cumulRendus === 0 ? [] : [ligne('Rendus especes', cumulRendus)]),
        ...mouvements
          .filter((mouvement) => mouvement.codeDevise === codeDevise)
          .map(({ type, montant, motif }) => ligne(LIBELLES[type] ?? type, montant, motif)),
        ...(theorique == null ? [] : [ligne('Theorique', theorique)]),
        ...(fond.controle ? [ligne('Compte', fond.montantCompte), ligne('Ecart', fond.ecart)] : []),
      ];
    }),
    ...(commentaireFermeture ? ['', 'Commentaire :', commentaireFermeture] : []),
  ];
}
