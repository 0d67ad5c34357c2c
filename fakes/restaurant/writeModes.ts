/*
 * Adds the ways of paying and the discounts that the played sales use. The existing card mode is
 * changed in place, while the others are created new. Their labels are what `payBill` searches
 * for, so renaming one here breaks the lookup there.
 */
import { createDefaultModePaiement } from '../../src/data/payment_modes/createDefaultModePaiement';
import { QL_DEFAULT_IDS } from '../../src/data/QL_DEFAULT_IDS';
import type { ObjectStore } from '../../src/data/store/ObjectStore';

/**
 * Euros, TWINT, gift vouchers, invoices and cards tapped on the register itself, beside cash and the PIN pad. Runs
 * inside the caller's write transaction.
 */
export function writeModes(realm: ObjectStore): void {
  // The default card mode must already be stored, or the next line throws.
  const carte = realm.find('ModePaiement', QL_DEFAULT_IDS.modeCarte)!;
  carte.tpeEnabled = true;
  carte.tpeType = 'worldline_tim';
  const modes = [
    createDefaultModePaiement('especes_devise', 'Euros', 3, 'EUR'),
    { ...createDefaultModePaiement('autre', 'TWINT', 4), icone: 'wallet' },
    { ...createDefaultModePaiement('autre', 'Bon cadeau', 5), icone: 'gift' },
    createDefaultModePaiement('virement', 'Sur facture', 6),
    {
      ...createDefaultModePaiement('carte', 'Sans contact', 7),
      icone: 'card-outline',
      tpeEnabled: true,
      tpeType: 'taponmobile',
    },
  ];
  for (const mode of modes) realm.create('ModePaiement', mode);
  // Applies to every stored currency; the played days open and count the drawer in francs and
  // euros.
  for (const devise of realm.all('Devise').toArray()) devise.controleFondCaisse = true;
  for (const [ordre, [libelle, type, valeur]] of REMISES.entries()) {
    const dateCreation = new Date();
    const times = { dateCreation, dateModification: dateCreation };
    realm.create('Remise', {
      id: `remise-${ordre + 1}`,
      libelle,
      type,
      valeur,
      actif: true,
      ordre,
      ...times,
    });
  }
}

/**
 * Position gives the id, from `remise-1` on, so reordering moves ids to other discounts. Standing
 * below its use is fine as long as `writeModes` is called after the module has loaded.
 */
const REMISES = [
  ['Personnel', 'pourcentage', 30],
  ['Carte de fidélité', 'pourcentage', 10],
  ['Geste commercial', 'montant', 5],
] as const;
