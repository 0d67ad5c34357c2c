/*
 * Reduces a sale's payments to one label and one icon. An empty list gives the unknown text, while
 * onlyPayment boils the others down to a single payment or to null, which reads as several.
 */
import type { JournalRow } from './JournalRow';

type Paiement = JournalRow['paiements'][number];

const ICONS: Readonly<Record<string, string>> = {
  espèces: 'cash-outline',
  especes: 'cash-outline',
  twint: 'phone-portrait-outline',
  bon: 'ticket-outline',
  avoir: 'ticket-outline',
};

const isCash = ({ modePaiement }: Paiement) =>
  /espèces|especes/.test(modePaiement?.libelle.toLowerCase() ?? '');
const isChange = ({ typePaiement }: Paiement) => typePaiement === 'retour';

/** The one payment by which a sale was paid; cash and its change are one. */
function onlyPayment(paiements: readonly Paiement[]): Paiement | null {
  const [first, second, ...others] = paiements;
  if (!first || !second) return first ?? null;
  // Change may stand first or second, but exactly one of the two must be a retour: two plain cash
  // payments fail here and count as several.
  const isCashWithChange = [first, second].every(isCash) && isChange(first) !== isChange(second);
  if (others.length > 0 || !isCashWithChange) return null;
  return isChange(first) ? second : first;
}

/** How a sale was paid, in one word and a sign. */
export function paymentSummary(
  paiements: JournalRow['paiements'],
  texts: { readonly unknown: string; readonly several: string },
): { readonly text: string; readonly icon: string; readonly library?: string | null } {
  if (paiements.length === 0) return { text: texts.unknown, icon: 'help-circle-outline' };
  const mode = onlyPayment(paiements)?.modePaiement;
  // Only a null from onlyPayment gives undefined here. A payment whose mode is null goes on and
  // gets the unknown text, so a loose comparison would wrongly call it several.
  if (mode === undefined) return { text: texts.several, icon: 'wallet-outline' };
  const text = mode?.libelle || texts.unknown;
  if (mode?.icone) return { text, icon: mode.icone, library: mode.library };
  return { text, icon: ICONS[text.toLowerCase()] ?? 'card-outline' };
}
