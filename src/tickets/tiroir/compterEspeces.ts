import { generateUUID } from '../../data/generateUUID';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { exactAmount } from '../../data/money/roundToStep';
import { typeModeDe } from '../../data/payment_modes/typeModeDe';
import type { FondDevise, SessionCaisse } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { classerPaiementEspeces, type Especes, type PaiementEncaisse } from './classerPaiementEspeces';

/** What these payments put into the drawer, or took out of it. */
export function especesDe(realm: ObjectStore, paiements: readonly PaiementEncaisse[]): Especes[] {
  const { code } = getDeviseActive();
  return paiements.flatMap((paiement) => {
    const type = typeModeDe(realm, paiement);
    return classerPaiementEspeces(paiement, type ? { type } : null, code);
  });
}

/** The session's fund in this currency; one that nobody counted at the opening is added when it is needed. */
export function fondPour(realm: ObjectStore, session: SessionCaisse, codeDevise: string): FondDevise {
  const { fonds } = session;
  const known = fonds.find((fond) => fond.codeDevise === codeDevise);
  if (known) return known;
  const fond = realm.create('FondDevise', {
    id: generateUUID(),
    codeDevise,
    controle: false,
    montantOuverture: 0,
    cumulVentes: 0,
    cumulRendus: 0,
  });
  session.fonds = [...fonds, fond];
  return fond;
}

/** Adds cash to what a session expects, or takes it out again, inside the caller's write transaction. */
export function compterEspeces(
  realm: ObjectStore,
  session: SessionCaisse,
  especes: readonly Especes[],
  sens: 1 | -1 = 1,
): void {
  for (const { codeDevise, ventes, rendus } of especes) {
    const fond = fondPour(realm, session, codeDevise);
    if (ventes) fond.cumulVentes = exactAmount(fond.cumulVentes + sens * ventes);
    if (rendus) fond.cumulRendus = exactAmount(fond.cumulRendus + sens * rendus);
  }
}
