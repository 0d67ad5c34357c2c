import type { OrderType } from '../TicketState';
import { CalculTvaService } from './CalculTvaService';
import { modeDeCommande } from './modeDeCommande';
import { tauxDuPack } from './tauxDuPack';

/** The rate of an article's family; an article without one is sold at the country's on-site rate. */
export function tauxDeLArticle(
  familleId: string | null | undefined,
  orderType: OrderType,
  forceProfile: boolean,
): number {
  const mode = modeDeCommande(orderType);
  if (forceProfile) return tauxDuPack(mode);
  return familleId ? CalculTvaService.calculerTauxTva(familleId, mode) : tauxDuPack('sur_place');
}
