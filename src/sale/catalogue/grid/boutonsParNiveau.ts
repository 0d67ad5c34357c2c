/*
 * Groups the rows of BoutonEcran by screen and parent, so that one lookup gives all buttons of a
 * level. The key comes from niveau: parent "0" on screen "7" is filed under "7-0", and folder "12"
 * on it under "7-12". A folder's tile has its boutonId as id, which is also the parent id that the
 * rows inside it carry.
 */
import { remembered } from '../../../data/remembered';
import type { ArticleItem, SubEcranItem } from './GridItem';

const ARTICLE = 1;
const FOLDER = 2;

type BoutonArticle = Pick<
  ArticleItem,
  'type' | 'id' | 'boutonId' | 'nom' | 'couleur' | 'boutonCouleurFond' | 'ordre'
>;

export type Bouton = SubEcranItem | BoutonArticle;

/** Names one level of a screen: its top, "0", or a folder. */
export const niveau = (ecranId: string, parentId: string) => `${ecranId}-${parentId}`;

/** The buttons of every level of every screen. */
export const boutonsParNiveau = remembered(['BoutonEcran'], (realm) => {
  const niveaux = new Map<string, Bouton[]>();
  for (const bouton of realm.all('BoutonEcran').toArray()) {
    const { id: boutonId, typeBouton, idParent } = bouton;
    if (idParent === null || (typeBouton !== ARTICLE && typeBouton !== FOLDER)) continue;
    const tile = {
      boutonId,
      nom: bouton.libelleBouton,
      couleur: bouton.couleur || '#000000',
      ordre: bouton.ordre,
    };
    const cle = niveau(bouton.idEcranMenuKiosk, idParent);
    const boutons = niveaux.get(cle) ?? [];
    // Set before the push: the map holds the same array, so what is pushed afterwards is in it.
    niveaux.set(cle, boutons);
    boutons.push(
      typeBouton === FOLDER
        ? { ...tile, type: 'sub-ecran', id: boutonId }
        : { ...tile, type: 'article', id: bouton.idArticle ?? '', boutonCouleurFond: bouton.couleurFond },
    );
  }
  return niveaux;
});
