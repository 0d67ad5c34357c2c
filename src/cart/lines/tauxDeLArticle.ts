import type { ArticleVendu } from '../ArticleVendu';
import type { OrderType } from '../TicketState';
import { CalculTvaService } from '../vat/CalculTvaService';
import { modeDeCommande } from '../vat/modeDeCommande';
import { tauxUsuel } from '../vat/tauxUsuel';
import { articleDuCatalogue } from './articleDuCatalogue';

/**
 * The rate of the article's family. One without a family is sold at the country's usual rate: the on-site one, unless
 * the whole ticket follows its order type.
 */
export function tauxDeLArticle(
  { id, famille }: Pick<ArticleVendu, 'id' | 'famille'>,
  orderType: OrderType,
  forceProfile: boolean,
): number {
  const catalogue = articleDuCatalogue(id);
  const familleId = catalogue ? catalogue.familleId : famille?.id;
  const mode = modeDeCommande(orderType);
  if (familleId) return CalculTvaService.calculerTauxTva(familleId, mode);
  return tauxUsuel(forceProfile ? mode : 'sur_place');
}
