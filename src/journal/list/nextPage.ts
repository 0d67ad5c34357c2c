import type { Ticket } from '../../data/records';
import { atMost } from '../../data/store/conditions';
import type { Query } from '../../data/store/ObjectStore';

export const PAGE = 50;

/** The next page of these tickets, the newest first. It goes on after the last one listed, whatever was sold meanwhile. */
export function nextPage(
  tickets: Query<'Ticket'>,
  listed: readonly { readonly id: string; readonly dateCreation: Date }[],
): Ticket[] {
  const last = listed.at(-1)?.dateCreation;
  const sameInstant = listed.filter(({ dateCreation }) => dateCreation.getTime() === last?.getTime());
  const known = new Set(sameInstant.map(({ id }) => id));
  return (last ? tickets.where({ dateCreation: atMost(last) }) : tickets)
    .sortBy('dateCreation', 'descending')
    .limit(PAGE + known.size)
    .toArray()
    .filter(({ id }) => !known.has(id))
    .slice(0, PAGE);
}
