/*
 * Turns one line of the bill, or one share of it, into a row to choose, which carries that line as
 * what gets paid.
 */
import { formatQuantite } from '../../../data/formatQuantite';
import type { PartItem } from '../PartItem';
import type { Choix } from './Choix';

export function choixDeLigne(item: PartItem): Choix {
  const { itemId, article, quantity, total } = item;
  return {
    id: itemId,
    nombre: formatQuantite(quantity),
    nom: article.nom || article.libelle || '',
    options: article.sousArticles?.map(({ libelle }) => libelle).join(', '),
    total,
    items: [item],
  };
}
