import { RealmService } from '../../data/RealmService';
import type { CentreProduction } from '../../data/records';
import { recordSent } from '../../tickets/sent/recordSent';
import { readSent } from '../../tickets/sent/sentQuantities';
import { toldAhead } from '../../tickets/sent/toldAhead';
import { atEachCentre } from './atEachCentre';
import { filterNewArticles } from './filterNewArticles';
import { type ProductionItem, quantitiesBy, type TicketDeProduction } from './ProductionItem';
import { printSlips } from './printSlips';

type Dish = {
  readonly total: number;
  /** By their ids. */
  readonly centres: string[];
  /** Whether a centre has got all that was new to it, so that a lower quantity counts too. */
  isSettled: boolean;
};

/** Records what all centres of each dish were told since `sent` was read. */
async function record(
  ticketId: string,
  dishes: ReadonlyMap<string, Dish>,
  sentOf: (key: string) => number,
): Promise<void> {
  const changes = [...dishes].map(([key, { total, centres, isSettled }]) => {
    const common = Math.min(...centres.map((centreId) => toldAhead.of(ticketId, key, centreId)));
    const isLess = isSettled && total < sentOf(key) + common;
    return { key, centres, common, isLess, change: isLess ? total - sentOf(key) : common };
  });
  await recordSent(ticketId, Object.fromEntries(changes.map(({ key, change }) => [key, change])));
  for (const { key, centres, common, isLess } of changes)
    for (const centreId of centres) {
      const rest = toldAhead.of(ticketId, key, centreId) - common;
      toldAhead.set(ticketId, key, centreId, isLess ? 0 : rest);
    }
}

/**
 * Tells each centre what it wasn't told of the ticket yet, and records it. `before` holds the lines that the ticket
 * had until now. The first failure is raised once all centres have had their turn.
 */
export async function printNewArticles(
  ticket: TicketDeProduction,
  items: readonly ProductionItem[],
  before: readonly ProductionItem[],
): Promise<void> {
  const sent = readSent(RealmService.getReadable().find('Ticket', ticket.id)?.quantitesImprimees);
  const sentOf = (key: string) => sent[key] ?? 0;
  const dishes = new Map<string, Dish>();

  async function printFor(centre: CentreProduction, own: readonly ProductionItem[]): Promise<void> {
    const aheadOf = (key: string) => toldAhead.of(ticket.id, key, centre.id);
    const totals = quantitiesBy(own);
    for (const [key, total] of totals) {
      const dish = dishes.get(key) ?? { total, centres: [], isSettled: false };
      dish.centres.push(centre.id);
      dishes.set(key, dish);
    }
    const news = filterNewArticles(own, (key) => sentOf(key) + aheadOf(key), before);
    if (news.length === 0) return;
    await printSlips(centre, news, ticket, {
      onTold(announced) {
        for (const [key, quantity] of Object.entries(announced))
          toldAhead.set(ticket.id, key, centre.id, aheadOf(key) + quantity);
      },
    });
    for (const key of totals.keys()) dishes.get(key)!.isSettled = true;
  }

  const failures = await atEachCentre(items, printFor);
  if (dishes.size > 0) await record(ticket.id, dishes, sentOf);
  if (failures[0]) throw failures[0].error;
}
