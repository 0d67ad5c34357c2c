import type { TVA } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import type { ConfigurationFile } from './ConfigurationFile';

/**
 * Writes the three VAT records of the file; the answer finds them by the names that its articles use. Runs inside
 * the caller's write transaction.
 */
export function writeTva(realm: ObjectStore, { tva }: ConfigurationFile): ReadonlyMap<string, TVA> {
  const dateDeb = new Date();
  const write = (id: string, libelle: string, pourCent: number) => {
    // A plain division makes 0.026000000000000002 of 2.6.
    const taux = Number((pourCent / 100).toPrecision(12));
    return realm.createOrUpdate('TVA', { id, libelle, taux, dateDeb });
  };
  return new Map([
    ['taux1', write('tva-standard', tva?.libelleTaux1 || 'TVA Standard', tva?.taux1 || 8.1)],
    ['taux2', write('tva-reduite', tva?.libelleTaux2 || 'TVA Réduite', tva?.taux2 || 2.6)],
    ['taux3', write('tva-speciale', tva?.libelleTaux3 || 'TVA Spéciale', tva?.taux3 || 3.8)],
  ]);
}
