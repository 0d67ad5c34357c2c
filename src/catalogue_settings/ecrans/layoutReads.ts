import { compareOrdreAffichage } from '../../catalogue/compareOrdreAffichage';
import type { BoutonEcran } from '../../data/records';
import { remembered } from '../../data/remembered';
import { readSetting } from '../../data/settings/readSetting';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { TYPE_BOUTON } from '../../data/TYPE_BOUTON';

export type EcranEntry = {
  readonly id: string;
  readonly nomEcran: string;
  readonly couleur: string;
  /** On all its levels. */
  readonly boutonsCount: number;
};

type Bouton = {
  readonly id: string;
  readonly libelle: string;
  readonly couleur: string;
  readonly ordre: number;
};

/** A folder. */
export type SubEcranEntry = Bouton & { readonly type: 'sub-ecran' };

/** The button of an article that is sold. */
export type ArticleTile = Bouton & {
  readonly type: 'article';
  readonly idArticle: string;
  readonly couleurFond: string | null;
  readonly prix: number;
  readonly prixType: string;
};

export type LevelTile = SubEcranEntry | ArticleTile;

/** Every screen in the order of the tabs. */
export const ecransEnOrdre = remembered(['Ecran', 'BoutonEcran'], (realm): readonly EcranEntry[] =>
  Array.from(realm.all('Ecran').sortBy('ordre'), ({ id, nomEcran, couleur }) => ({
    id,
    nomEcran,
    couleur,
    boutonsCount: realm.all('BoutonEcran').where({ idEcranMenuKiosk: id }).count(),
  })),
);

/** How many tiles stand beside each other, as at the sale. */
export const gridColumns = remembered(['Configuration'], () =>
  Number.parseInt(readSetting('grid_columns'), 10),
);

function tileOf(realm: ObjectStore, bouton: BoutonEcran): LevelTile | null {
  const { id, libelleBouton: libelle, couleur, couleurFond, ordre, typeBouton, idArticle } = bouton;
  const own = { id, libelle, couleur, ordre };
  if (typeBouton === TYPE_BOUTON.DOSSIER) return { ...own, type: 'sub-ecran' };
  const article = typeBouton === TYPE_BOUTON.ARTICLE && idArticle ? realm.find('Article', idArticle) : null;
  if (!article?.actif) return null;
  const { prix, prixType } = article;
  return { ...own, type: 'article', idArticle: article.id, couleurFond, prix, prixType };
}

/** What one level of a screen shows, in order of creation, and the folder that it belongs to: none at the top. */
export const levelOf = (ecranId: string | null, parentId: string) =>
  remembered(['BoutonEcran', 'Article'], (realm) => {
    const boutons = realm.all('BoutonEcran').where({ idEcranMenuKiosk: ecranId ?? '', idParent: parentId });
    const folder = realm.find('BoutonEcran', parentId);
    return {
      folder: folder && { id: folder.id, libelle: folder.libelleBouton, couleur: folder.couleur },
      tiles: Array.from(boutons, (bouton) => tileOf(realm, bouton)).filter((tile) => tile !== null),
    };
  });

/** Folders before articles, as the editor shows them. */
export function foldersFirst(tiles: readonly LevelTile[], byOrdre: boolean): readonly LevelTile[] {
  const rank = ({ type }: LevelTile) => (type === 'sub-ecran' ? 0 : 1);
  return tiles.toSorted((a, b) => rank(a) - rank(b) || (byOrdre ? a.ordre - b.ordre : 0));
}

/** Folders among the articles, as the sale shows them. */
export const asSold = (tiles: readonly LevelTile[]) => tiles.toSorted(compareOrdreAffichage);
