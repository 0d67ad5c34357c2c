import { RealmService } from '../data/RealmService';
import type { Article, BoutonEcran } from '../data/records';
import { remembered } from '../data/remembered';
import type { ObjectStore } from '../data/store/ObjectStore';
import { TYPE_BOUTON } from '../data/TYPE_BOUTON';
import { writeWithin } from '../data/writeWithin';
import { compareOrdreAffichage } from './compareOrdreAffichage';
import { nextOrdre, type Places, type PlannedOrdre } from './displayOrder';
import { newCatalogueId } from './newCatalogueId';

/** One level of a screen: its top, "0" or nothing, or a folder. */
export type EcranLevel = { readonly ecranId: string; readonly parentId?: string | null };
type Place = EcranLevel & { readonly couleur: string; readonly ordre: number };

/** The folder that holds the button; "0" on the top level. */
const parentDe = ({ idParent }: Pick<BoutonEcran, 'idParent'>) => idParent || '0';

/** Every button with the folder that holds it, in order of creation. */
const arbre = remembered(['BoutonEcran'], (realm) =>
  realm
    .all('BoutonEcran')
    .toArray()
    .map((bouton) => ({ id: bouton.id, parent: parentDe(bouton) })),
);

function boutonsOfLevel(realm: ObjectStore, { ecranId, parentId }: EcranLevel): BoutonEcran[] {
  const parent = parentDe({ idParent: parentId ?? null });
  const boutons = realm.all('BoutonEcran').where({ idEcranMenuKiosk: ecranId }).toArray();
  return boutons.filter((bouton) => parentDe(bouton) === parent);
}

/** The buttons with everything below them, each once. */
function cascade(realm: ObjectStore, boutonIds: readonly string[]): BoutonEcran[] {
  const ids = new Set(boutonIds.flatMap((id) => [...BoutonEcranService.collectDescendantIds(id), id]));
  return [...ids].map((id) => realm.find('BoutonEcran', id)).filter((bouton) => bouton !== null);
}

const payload = (
  { ecranId, parentId, couleur, ordre }: Place,
  what: Pick<BoutonEcran, 'typeBouton' | 'idArticle' | 'libelleBouton'>,
) => ({
  ...what,
  id: newCatalogueId('bouton'),
  idEcranMenuKiosk: ecranId,
  idParent: parentDe({ idParent: parentId ?? null }),
  couleur,
  couleurFond: null,
  ordre,
  visibiliteBouton: true,
  image: null,
  dateCreation: new Date(),
  dateModification: null,
});

/** The buttons of the sale screen's screens. Each write also works inside its caller's transaction. */
export const BoutonEcranService = {
  generateId: () => newCatalogueId('bouton'),

  /** The place behind the last button of the level. */
  getNextOrdre(ecranId: string, parentId?: string | null): number {
    return nextOrdre(boutonsOfLevel(RealmService.getReadable(), { ecranId, parentId }));
  },

  /** A button that sells an article, not yet stored. */
  buildArticleButtonPayload({ article, ...place }: Place & { article: Pick<Article, 'id' | 'libelle'> }) {
    return payload(place, {
      typeBouton: TYPE_BOUTON.ARTICLE,
      idArticle: article.id,
      libelleBouton: (article.libelle ?? '').toUpperCase(),
    });
  },

  /** A folder, not yet stored. */
  buildSubScreenPayload({ libelle, ...place }: Place & { libelle: string }) {
    return payload(place, {
      typeBouton: TYPE_BOUTON.DOSSIER,
      idArticle: null,
      libelleBouton: (libelle ?? '').trim().toUpperCase(),
    });
  },

  /** Puts the articles behind the last button of the level and gives the new buttons' ids. */
  createArticleButtons({
    articleIds,
    ...level
  }: EcranLevel & { articleIds: readonly string[]; couleur: string }): string[] {
    return writeWithin((realm) => {
      const first = BoutonEcranService.getNextOrdre(level.ecranId, level.parentId);
      return articleIds
        .map((id) => realm.find('Article', id))
        .filter((article) => article !== null)
        .map((article, n) =>
          BoutonEcranService.buildArticleButtonPayload({ ...level, article, ordre: first + n }),
        )
        .map((bouton) => realm.create('BoutonEcran', bouton).id);
    });
  },

  createSubScreen(folder: EcranLevel & { libelle: string; couleur: string }): string {
    return writeWithin((realm) => {
      const ordre = BoutonEcranService.getNextOrdre(folder.ecranId, folder.parentId);
      const bouton = BoutonEcranService.buildSubScreenPayload({ ...folder, ordre });
      return realm.create('BoutonEcran', bouton).id;
    });
  },

  /** Changes what is given, as given. */
  updateButton(
    boutonId: string,
    { libelleBouton, couleur }: Partial<Pick<BoutonEcran, 'libelleBouton' | 'couleur'>>,
  ): void {
    writeWithin((realm) => {
      if (!realm.find('BoutonEcran', boutonId)) return;
      const dateModification = new Date();
      realm.createOrUpdate('BoutonEcran', { id: boutonId, libelleBouton, couleur, dateModification });
    });
  },

  /**
   * Where buttons stand once these two have changed places, given the places that earlier moves lead to. Throws
   * unless they stand on one level.
   */
  planSwap(boutonIdA: string, boutonIdB: string, places: Places = new Map()): PlannedOrdre[] {
    const realm = RealmService.getReadable();
    const ordreDe = ({ id, ordre }: BoutonEcran) => places.get(id) ?? ordre;
    const a = realm.find('BoutonEcran', boutonIdA);
    const b = realm.find('BoutonEcran', boutonIdB);
    if (!a || !b || a.idEcranMenuKiosk !== b.idEcranMenuKiosk || parentDe(a) !== parentDe(b)) {
      throw new Error('swap_incompatible');
    }
    if (ordreDe(a) !== ordreDe(b)) {
      return [
        { id: a.id, ordre: ordreDe(b) },
        { id: b.id, ordre: ordreDe(a) },
      ];
    }
    const ids = boutonsOfLevel(realm, { ecranId: a.idEcranMenuKiosk, parentId: a.idParent })
      .map((bouton) => ({ id: bouton.id, libelle: bouton.libelleBouton, ordre: ordreDe(bouton) }))
      .sort(compareOrdreAffichage)
      .map(({ id }) => id);
    const swapped = new Map([
      [a.id, b.id],
      [b.id, a.id],
    ]);
    return ids.map((id) => ({ id, ordre: ids.indexOf(swapped.get(id) ?? id) }));
  },

  swapOrdre(boutonIdA: string, boutonIdB: string): void {
    writeWithin((realm) => {
      const dateModification = new Date();
      for (const { id, ordre } of BoutonEcranService.planSwap(boutonIdA, boutonIdB)) {
        const isMoved = id === boutonIdA || id === boutonIdB;
        realm.createOrUpdate('BoutonEcran', { id, ordre, ...(isMoved && { dateModification }) });
      }
    });
  },

  /** The buttons below a folder at any depth, the deepest first. */
  collectDescendantIds(boutonId: string): string[] {
    // Ends also where folders hold each other.
    const seen = new Set([boutonId]);
    let level = seen;
    while (level.size > 0) {
      const parents = level;
      const below = arbre().filter(({ id, parent }) => parents.has(parent) && !seen.has(id));
      level = new Set(below.map(({ id }) => id));
      for (const id of level) seen.add(id);
    }
    return [...seen].slice(1).reverse();
  },

  countDescendants: (boutonId: string) => BoutonEcranService.collectDescendantIds(boutonId).length,

  /** How many buttons go with these, which are counted too. */
  countCascade: (boutonIds: readonly string[]) => cascade(RealmService.getReadable(), boutonIds).length,

  /** Deletes buttons with everything below them. */
  deleteButtonsCascade(boutonIds: readonly string[]): void {
    writeWithin((realm) => realm.delete(cascade(realm, boutonIds)));
  },

  /** Only buttons that still carry the article's old name take the new one. */
  renameButtonsForArticle(articleId: string, ancienLibelle: string, nouveauLibelle: string): void {
    const boutons = RealmService.getReadable()
      .all('BoutonEcran')
      .where({ idArticle: articleId, libelleBouton: (ancienLibelle ?? '').toUpperCase() })
      .toArray();
    if (boutons.length === 0) return;
    writeWithin(() => {
      for (const bouton of boutons) {
        bouton.libelleBouton = (nouveauLibelle ?? '').toUpperCase();
        bouton.dateModification = new Date();
      }
    });
  },
};
