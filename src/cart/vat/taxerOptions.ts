import type { OptionChoisie } from '../ArticleVendu';
import type { OrderType } from '../TicketState';
import { CalculTvaService } from './CalculTvaService';
import { modeDeCommande } from './modeDeCommande';

/** Gives each option the rate of its own family, or that of its line when it has none. */
export function taxerOptions(
  options: readonly OptionChoisie[] | null | undefined,
  orderType: OrderType,
  tauxLigne: number,
): OptionChoisie[] {
  return (options ?? []).map((option) => ({
    ...option,
    tauxTva: option.familleId
      ? CalculTvaService.calculerTauxTva(option.familleId, modeDeCommande(orderType))
      : tauxLigne,
  }));
}
