import { useCallback, useEffect, useState } from 'react';
import { errorText } from '../../data/errorText';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { PAGE } from './nextPage';

type Listed<S, R> = { readonly search: S; readonly rows: readonly R[]; readonly hasMore: boolean };

type Kind<S, R> = {
  /** The rows that follow those listed. */
  readonly read: (search: S, listed: readonly R[]) => R[];
  readonly toRow: (ticket: Ticket) => R;
};

/**
 * The tickets of a search, page by page. What is listed shows what becomes of it; tickets made meanwhile don't come
 * in. `kind` must stay the same object.
 */
export function useTicketPages<S, R extends { readonly id: string }>(search: S | null, kind: Kind<S, R>) {
  const { read, toRow } = kind;
  const [listed, setListed] = useState<Listed<S, R> | null>(null);
  const [error, setError] = useState<string | null>(null);
  const load = useCallback(
    (wanted: S, rows: readonly R[]) => {
      try {
        const page = read(wanted, rows);
        setListed({ search: wanted, rows: [...rows, ...page], hasMore: page.length === PAGE });
        setError(null);
      } catch (failure) {
        console.error('Erreur lors du chargement des tickets:', failure);
        setError(errorText(failure));
      }
    },
    [read],
  );

  useEffect(() => {
    if (search) load(search, []);
  }, [search, load]);

  useEffect(
    () =>
      RealmService.getReadable()
        .all('Ticket')
        .listen(({ changed }) => {
          const now = new Map(changed.map((ticket) => [ticket.id, ticket]));
          setListed((former) => {
            if (!former?.rows.some(({ id }) => now.has(id))) return former;
            const rows = former.rows.map((row) => {
              const ticket = now.get(row.id);
              return ticket?.isValid ? toRow(ticket) : row;
            });
            return { ...former, rows };
          });
        }),
    [toRow],
  );

  return {
    rows: listed?.rows ?? null,
    /** Why the last page couldn't be read. */
    error,
    loadMore() {
      if (listed?.hasMore) load(listed.search, listed.rows);
    },
    retry() {
      if (search) load(search, []);
    },
  };
}
