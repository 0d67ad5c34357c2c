/*
 * Turns the stored buttons of one level into tiles that can be drawn and sold. The buttons are
 * sorted first, then each article button is joined by id with its article, which gives the price
 * for the order type and the option groups. Folders pass through unchanged.
 */
import { prixDeVente } from '../../../cart/lines/prixDeVente';
import type { OrderType } from '../../../cart/TicketState';
import { compareOrdreAffichage } from '../../../catalogue/compareOrdreAffichage';
import type { SerializedArticle, SerializedGroupeOptions } from '../../../data/preload/SerializedArticle';
import { groupesProposes } from '../../options/groupesProposes';
import type { Bouton } from './boutonsByLevel';
import type { ArticleItem, SubEcranItem } from './GridItem';

/** The tiles of one level in their order; folders stand among the articles. */
export function buildGridItems(
  boutons: readonly Bouton[],
  articles: ReadonlyMap<string, SerializedArticle>,
  orderType: OrderType,
): (SubEcranItem | ArticleItem)[] {
  const place = ({ ordre, nom, boutonId }: Bouton) => ({ ordre, libelle: nom, id: boutonId });
  return boutons
    .toSorted((a, b) => compareOrdreAffichage(place(a), place(b)))
    .map((bouton) => {
      if (bouton.type === 'sub-ecran') return bouton;
      // A button whose article isn't in the map keeps its tile, with price 0, type 'normal' and no
      // options.
      const article = articles.get(bouton.id);
      return {
        ...bouton,
        prix: (article && prixDeVente(article, orderType)) ?? 0,
        prixType: article?.prixType ?? 'normal',
        groupesOptions: groupesProposes(article?.groupesOptions ?? []).map((groupe) =>
          auPrixDe(groupe, orderType),
        ),
      };
    });
}

/** An option is an article, which may have one price on the premises and another to take away. */
function auPrixDe(groupe: SerializedGroupeOptions, orderType: OrderType): SerializedGroupeOptions {
  // A group without a 'multiple' price is returned as the same object; otherwise a copy is made,
  // so the shared article data stays unchanged.
  if (!groupe.sousArticles.some(({ prixType }) => prixType === 'multiple')) return groupe;
  return {
    ...groupe,
    sousArticles: groupe.sousArticles.map((option) => ({
      ...option,
      prix: prixDeVente(option, orderType) ?? 0,
    })),
  };
}
