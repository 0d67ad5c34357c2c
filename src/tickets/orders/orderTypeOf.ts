import { tauxDeLArticle } from '../../cart/lines/tauxDeLArticle';
import type { OrderType } from '../../cart/TicketState';
import { ticketStore } from '../../cart/ticketStore';
import { isOn } from '../../data/settings/isOn';
import type { TicketLu } from '../readTicket';

const TYPES: readonly OrderType[] = ['dineIn', 'takeAway'];

/** The types that the VAT of the lines tells of; wine has one rate, wherever it is drunk. */
function ratedFor({ lignes }: TicketLu): Set<OrderType> {
  const { forceProfileOnTicket } = ticketStore.getSnapshot();
  const types = lignes.map(({ article, tauxTVA }) =>
    TYPES.filter((type) => article && tauxDeLArticle(article, type, forceProfileOnTicket) === tauxTVA),
  );
  return new Set(types.filter(({ length }) => length === 1).flat());
}

/** Whether a stored order is eaten here, which isn't stored with it. Without a sign it is as `usual`, or as tables are. */
export function orderTypeOf(ticket: TicketLu, usual: OrderType): OrderType {
  if (!isOn('takeaway_mode_enabled')) return 'dineIn';
  const [type, ...others] = ratedFor(ticket);
  if (type && others.length === 0) return type;
  return ticket.table && isOn('auto_select_dine_in_on_table') ? 'dineIn' : usual;
}
