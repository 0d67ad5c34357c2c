import type { OrderType } from '../TicketState';

type Priced = {
  readonly prix?: number | null;
  readonly prixType?: string;
  readonly prixSurPlace?: number | null;
  readonly prixEmporte?: number | null;
};

/** What an article costs now: some have one price on the premises and another to take away. */
export function prixDeVente(
  { prix, prixType, prixSurPlace, prixEmporte }: Priced,
  orderType: OrderType,
): number | undefined {
  const ownPrices = orderType === 'takeAway' ? [prixEmporte, prixSurPlace] : [prixSurPlace, prixEmporte];
  return (prixType === 'multiple' ? (ownPrices[0] ?? ownPrices[1]) : null) ?? prix ?? undefined;
}
