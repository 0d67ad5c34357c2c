import type { CartItem } from '../../cart/CartItem';
import { arrondiDevise } from '../../data/money/getDeviseActive';

/** What a line would cost without its discount, which needn't be an amount that can be paid. */
export const prixSansRemise = ({ total, remise }: Pick<CartItem, 'total' | 'remise'>): number =>
  arrondiDevise((total || 0) + (remise || 0));
