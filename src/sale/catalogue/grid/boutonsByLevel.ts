/*
 * Sorts the rows of BoutonEcran into one list for each level of a screen and gives every kept row
 * the shape of a tile. The whole table is read in one pass, and levelName makes the key of the
 * map, so a lookup must build its key with the same function. The lists keep the order of the
 * query; buildGridItems sorts them.
 */
import { remembered } from '../../../data/remembered';
import { TYPE_BOUTON } from '../../../data/TYPE_BOUTON';
import type { ArticleItem, SubEcranItem } from './GridItem';

const { ARTICLE, DOSSIER } = TYPE_BOUTON;

type BoutonArticle = Pick<
  ArticleItem,
  'type' | 'id' | 'boutonId' | 'nom' | 'couleur' | 'boutonCouleurFond' | 'ordre'
>;

export type Bouton = SubEcranItem | BoutonArticle;

/** Names one level of a screen: its top, "0", or a folder. */
export const levelName = (ecranId: string, parentId: string) => `${ecranId}-${parentId}`;

/** The buttons of every level of every screen. */
export const boutonsByLevel = remembered(['BoutonEcran'], (realm) => {
  const levels = new Map<string, Bouton[]>();
  for (const bouton of realm.all('BoutonEcran').toArray()) {
    const { id: boutonId, typeBouton, idParent } = bouton;
    // A row without a parent has no level to stand on. The top level is the text "0", not null, so
    // its rows pass.
    if (idParent === null || (typeBouton !== ARTICLE && typeBouton !== DOSSIER)) continue;
    const tile = {
      boutonId,
      nom: bouton.libelleBouton,
      couleur: bouton.couleur || '#000000',
      ordre: bouton.ordre,
    };
    const cle = levelName(bouton.idEcranMenuKiosk, idParent);
    const boutons = levels.get(cle) ?? [];
    levels.set(cle, boutons);
    boutons.push(
      typeBouton === DOSSIER
        ? { ...tile, type: 'sub-ecran', id: boutonId }
        : { ...tile, type: 'article', id: bouton.idArticle ?? '', boutonCouleurFond: bouton.couleurFond },
    );
  }
  return levels;
});
