import type { ObjectStore } from '../../data/store/ObjectStore';
import type { Money } from './CountedNotes';

/** All money that a register knows of. */
export function moneyOf(realm: ObjectStore): Money {
  return Object.fromEntries(
    realm
      .all('PaiementTicket')
      .toArray()
      .map(({ id, montant, modePaiementId, sessionCaisseId, ticket }) => {
        const isCash = realm.find('ModePaiement', modePaiementId ?? '')?.type === 'especes';
        return [id, [isCash ? montant : 0, Boolean(ticket?.annule), sessionCaisseId]];
      }),
  );
}

/** What came into the drawer since its session was opened, as the register expects it. */
export function expectedCash(realm: ObjectStore): number {
  const fonds = realm.all('FondDevise').toArray();
  const sum = fonds.reduce((all, { cumulVentes, cumulRendus }) => all + cumulVentes - cumulRendus, 0);
  return Math.round(sum * 100) / 100;
}
