import { remembered } from '../../data/remembered';
import { TYPE_BOUTON } from '../../data/TYPE_BOUTON';

export type ArticleToPlace = {
  readonly id: string;
  readonly libelle: string;
  readonly prix: number;
  readonly familleId: string | null;
};

/** Every article that can be sold, in order of creation. */
export const articlesToPlace = remembered(['Article'], (realm): readonly ArticleToPlace[] =>
  Array.from(realm.all('Article').where({ actif: true }), ({ id, libelle, prix, famille }) => ({
    id,
    libelle,
    prix,
    familleId: famille?.id ?? null,
  })),
);

/** The ids of the articles that have a button on the screen, on any of its levels. */
export const articlesOnScreen = (ecranId: string | null) =>
  remembered(['BoutonEcran'], (realm): ReadonlySet<string | null> => {
    if (ecranId === null) return new Set();
    const boutons = realm
      .all('BoutonEcran')
      .where({ idEcranMenuKiosk: ecranId, typeBouton: TYPE_BOUTON.ARTICLE });
    return new Set(Array.from(boutons, ({ idArticle }) => idArticle));
  });
