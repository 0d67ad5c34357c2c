import type { Ticket } from '../../data/records';
import { atMost } from '../../data/store/conditions';
import type { Query } from '../../data/store/ObjectStore';

export const PAGE = 50;

type Listed = readonly { readonly id: string; readonly dateCreation: Date }[];

/** The tickets from the last one listed on. Those of its instant come again: `known` are the ids of the ones listed. */
function following(tickets: Query<'Ticket'>, listed: Listed) {
  const last = listed.at(-1)?.dateCreation;
  const sameInstant = listed.filter(({ dateCreation }) => dateCreation.getTime() === last?.getTime());
  const known = new Set(sameInstant.map(({ id }) => id));
  const found = (last ? tickets.where({ dateCreation: atMost(last) }) : tickets)
    .sortBy('dateCreation', 'descending')
    .limit(PAGE + known.size);
  return { found, known };
}

/** The next page of these tickets, the newest first. It goes on after the last one listed, whatever was sold meanwhile. */
export function nextPage(tickets: Query<'Ticket'>, listed: Listed): Ticket[] {
  const { found, known } = following(tickets, listed);
  return found
    .toArray()
    .filter(({ id }) => !known.has(id))
    .slice(0, PAGE);
}

/** Their ids, for what may have to go through years of tickets. */
export async function idsOfNextPage(tickets: Query<'Ticket'>, listed: Listed): Promise<string[]> {
  const { found, known } = following(tickets, listed);
  return (await found.ids()).filter((id) => !known.has(id)).slice(0, PAGE);
}
