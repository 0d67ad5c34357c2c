/*
 * Gathers the writes of the layout editor for screens and buttons. Creating goes through
 * writeSurely, while changes to existing records run directly. Updates of one record look it up
 * first and throw if it is gone, which lets the caller tell of the failure; writes over a list of
 * ids skip missing records and carry on with the rest.
 */
import { BoutonEcranService } from '../../catalogue/BoutonEcranService';
import { nextOrdre } from '../../catalogue/displayOrder';
import { EcranService } from '../../catalogue/EcranService';
import { RealmService } from '../../data/RealmService';
import { writeSurely } from '../../data/writeSurely';

export type NewButtons = {
  readonly ecranId: string;
  readonly parentId: string;
  readonly articleIds: readonly string[];
  readonly couleur: string;
};

/** All that the editor stores. What concerns one record throws when that is gone. */
export const layoutWrites = {
  createEcran: (nomEcran: string, couleur: string) =>
    writeSurely(() => {
      const ecran = EcranService.buildEcranPayload({ nomEcran, couleur });
      // A screen's place is never below 1: a payload with 0 is stored as 1, one with 4 stays 4.
      RealmService.getRealm().create('Ecran', { ...ecran, ordre: Math.max(1, ecran.ordre) });
    }),

  updateEcran(id: string, changes: Parameters<typeof EcranService.updateEcran>[1]): void {
    if (!RealmService.getRealm().find('Ecran', id)) throw new Error(`The screen ${id} is gone`);
    EcranService.updateEcran(id, changes);
  },

  placeEcrans: (ids: readonly string[]) => place('Ecran', ids),

  createSubScreen: (folder: Parameters<typeof BoutonEcranService.createSubScreen>[0]) =>
    writeSurely(() => BoutonEcranService.createSubScreen(folder)),

  createArticleButtons: (buttons: NewButtons) =>
    writeSurely(() => BoutonEcranService.createArticleButtons(buttons)),

  /** The buttons carry the articles' names as they are written, and one that is gone leaves its place free. */
  createArticleButtonsAsNamed: ({ articleIds, ...level }: NewButtons) =>
    writeSurely(() => {
      const realm = RealmService.getRealm();
      const { ecranId: idEcranMenuKiosk, parentId: idParent } = level;
      // Read once, before any button is added. The loop adds the index to it, so with 5 free and
      // the second of three articles gone, the places are 5 and 7.
      const first = nextOrdre(realm.all('BoutonEcran').where({ idEcranMenuKiosk, idParent }).toArray());
      for (const [n, id] of articleIds.entries()) {
        const article = realm.find('Article', id);
        if (!article) continue;
        const bouton = BoutonEcranService.buildArticleButtonPayload({ ...level, article, ordre: first + n });
        realm.create('BoutonEcran', { ...bouton, libelleBouton: article.libelle });
      }
    }),

  updateButton(id: string, changes: Parameters<typeof BoutonEcranService.updateButton>[1]): void {
    if (!RealmService.getRealm().find('BoutonEcran', id)) throw new Error(`The button ${id} is gone`);
    BoutonEcranService.updateButton(id, changes);
  },

  changeColor(ids: Iterable<string>, couleur: string): void {
    const realm = RealmService.getRealm();
    // One write for the whole selection, so the buttons change together.
    realm.write(() => {
      for (const id of ids) {
        const bouton = realm.find('BoutonEcran', id);
        if (bouton) bouton.couleur = couleur;
      }
    });
  },

  placeButtons: (ids: readonly string[]) => place('BoutonEcran', ids),
};

/** Gives records their places in the display order. */
function place(type: 'Ecran' | 'BoutonEcran', ids: readonly string[]): void {
  const realm = RealmService.getRealm();
  realm.write(() => {
    // The index in ids becomes the place, so callers pass the whole order, not just what moved.
    // Records left out keep their old number and may then share one with another.
    for (const [ordre, id] of ids.entries()) {
      const record = realm.find(type, id);
      if (record) record.ordre = ordre;
    }
  });
}
