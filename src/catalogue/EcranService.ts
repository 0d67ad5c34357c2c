import { RealmService } from '../data/RealmService';
import type { Ecran } from '../data/records';
import { writeWithin } from '../data/writeWithin';
import { BoutonEcranService } from './BoutonEcranService';
import { compareOrdreAffichage } from './compareOrdreAffichage';
import { nextOrdre, type Places, type PlannedOrdre } from './displayOrder';

type NewEcran = Pick<Ecran, 'nomEcran' | 'couleur'>;

const boutonsDe = (ecranId: string) =>
  RealmService.getReadable().all('BoutonEcran').where({ idEcranMenuKiosk: ecranId });

/** The screens of the sale screen, one tab each. Each write also works inside its caller's transaction. */
export const EcranService = {
  generateIds(): Pick<Ecran, 'id' | 'idMenuKiosk'> {
    const id = String(Date.now());
    return { id, idMenuKiosk: `${id}1` };
  },

  getNextOrdre: () => nextOrdre(RealmService.getReadable().all('Ecran').toArray()),

  /** A screen behind the last one, not yet stored. */
  buildEcranPayload({ nomEcran, couleur }: NewEcran) {
    return {
      ...EcranService.generateIds(),
      nomEcran: (nomEcran ?? '').trim(),
      couleur,
      ordre: EcranService.getNextOrdre(),
      ecranVisible: true,
      image: null,
      dateCreation: new Date(),
      dateModification: null,
    };
  },

  createEcran(ecran: NewEcran): string {
    return writeWithin((realm) => realm.create('Ecran', EcranService.buildEcranPayload(ecran)).id);
  },

  /** Changes what is given. */
  updateEcran(ecranId: string, { nomEcran, couleur }: Partial<NewEcran>): void {
    writeWithin((realm) => {
      if (!realm.find('Ecran', ecranId)) return;
      const dateModification = new Date();
      realm.createOrUpdate('Ecran', { id: ecranId, nomEcran: nomEcran?.trim(), couleur, dateModification });
    });
  },

  /** The screens that change their place when these two swap, given the places that earlier moves lead to. */
  planSwap(ecranIdA: string, ecranIdB: string, places: Places = new Map()): PlannedOrdre[] {
    const ecrans = Array.from(RealmService.getReadable().all('Ecran'), ({ id, ordre }) => ({
      id,
      ordre: places.get(id) ?? ordre,
    })).sort(compareOrdreAffichage);
    const a = ecrans.findIndex(({ id }) => id === ecranIdA);
    const b = ecrans.findIndex(({ id }) => id === ecranIdB);
    if (a < 0 || b < 0 || a === b) throw new Error('swap_incompatible');
    const isTie = ecrans[a]!.ordre === ecrans[b]!.ordre;
    const next = ecrans.map(({ ordre }, position) => (isTie ? position : ordre));
    [next[a], next[b]] = [next[b]!, next[a]!];
    return ecrans
      .map(({ id, ordre }, n) => ({ id, ordre: next[n]!, before: ordre }))
      .filter(({ ordre, before }) => ordre !== before)
      .map(({ id, ordre }) => ({ id, ordre }));
  },

  swapOrdre(ecranIdA: string, ecranIdB: string): void {
    writeWithin((realm) => {
      const dateModification = new Date();
      for (const planned of EcranService.planSwap(ecranIdA, ecranIdB)) {
        realm.createOrUpdate('Ecran', { ...planned, dateModification });
      }
    });
  },

  /** Everything on a screen in the order of deletion: strays whose folder is gone, then each tree from its ends. */
  listBoutonIds(ecranId: string): string[] {
    const boutons = boutonsDe(ecranId).toArray();
    const trees = new Set(
      boutons
        .filter(({ idParent }) => !idParent || idParent === '0')
        .flatMap(({ id }) => [...BoutonEcranService.collectDescendantIds(id), id]),
    );
    return [...boutons.map(({ id }) => id).filter((id) => !trees.has(id)), ...trees];
  },

  countBoutons: (ecranId: string) => boutonsDe(ecranId).count(),

  /** Deletes a screen with all its buttons. */
  deleteEcranCascade(ecranId: string): void {
    writeWithin((realm) => {
      const ids = EcranService.listBoutonIds(ecranId);
      realm.delete(ids.map((id) => realm.find('BoutonEcran', id)).filter((bouton) => bouton !== null));
      const ecran = realm.find('Ecran', ecranId);
      if (ecran) realm.delete(ecran);
    });
  },
};
