/*
 * Turns a payment into one row, or two when it was made in another currency. The name comes from
 * the stored payment method, and the active currency decides what counts as foreign.
 */
import { answerOr } from '../../data/answerOr';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { RealmService } from '../../data/RealmService';
import { estRenduAnnule } from '../../tickets/estRenduAnnule';
import { cleanText } from '../cleanText';
import type { Paper } from '../paperFor';
import type { PaiementAImprimer } from './TicketAImprimer';

function labelOf({ modePaiementId, typePaiement }: PaiementAImprimer): string {
  // A receipt must still come out when the method can't be read or no longer exists, so both cases
  // end in the plain name "Paiement".
  const mode = answerOr(null, 'Erreur lors de la récupération du mode de paiement:', () =>
    modePaiementId ? RealmService.getReadable().find('ModePaiement', modePaiementId) : null,
  );
  if (!mode) return 'Paiement';
  return (typePaiement === 'retour' ? 'RETOUR ' : '') + cleanText(mode.libelle).toUpperCase();
}

/** A payment; one in foreign cash is followed by what it was worth here. `unit` stands after amounts in own money. */
export function paiementLines(
  paiement: PaiementAImprimer,
  { ends }: Paper,
  unit = getDeviseActive().symbole,
): string {
  if (estRenduAnnule(paiement)) return '';
  const label = labelOf(paiement);
  const montant = `${(paiement.montant ?? 0).toFixed(2)} ${unit}`;
  const { code } = getDeviseActive();
  const devise = paiement.devise?.toUpperCase();
  const foreign = paiement.montantDevise ?? 0;
  // One row is enough for own money, whichever case its code is stored in, and for a foreign
  // currency without an amount above zero.
  if (!devise || devise === code.toUpperCase() || foreign <= 0) return ends(label, montant);
  const rate = (paiement.tauxChange ?? 0).toFixed(4);
  // With 20.00 EUR at 0.95, the second row reads "EUR 20.00 x 0.9500 = 19.00 CHF". Its result is
  // the stored amount and isn't calculated again here.
  return (
    ends(label, `${foreign.toFixed(2)} ${devise}`) +
    ends('', `${devise} ${foreign.toFixed(2)} x ${rate} = ${montant}`)
  );
}
