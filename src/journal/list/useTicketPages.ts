import { useCallback, useEffect, useState } from 'react';
import { errorText } from '../../data/errorText';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { useReading } from '../../reports/useReading';
import { PAGE } from './nextPage';

type Listed<S, R> = { readonly search: S; readonly rows: readonly R[]; readonly hasMore: boolean };

type Kind<S, R> = {
  /** The rows that follow those listed; in steps where that takes longer. */
  readonly read: (search: S, listed: readonly R[]) => R[] | AsyncIterable<R[]>;
  readonly toRow: (ticket: Ticket) => R;
};

/**
 * The tickets of a search, page by page. What is listed shows what becomes of it; tickets made meanwhile don't come
 * in. `kind` must stay the same object.
 */
export function useTicketPages<S, R extends { readonly id: string }>(search: S | null, kind: Kind<S, R>) {
  const { read, toRow } = kind;
  const { progress, begin, end } = useReading();
  const [listed, setListed] = useState<Listed<S, R> | null>(null);
  const [error, setError] = useState<string | null>(null);
  const load = useCallback(
    async (wanted: S, before: readonly R[]) => {
      const reading = begin();
      let count = 0;
      const add = (found: readonly R[]) => {
        const isFirst = count === 0;
        count += found.length;
        const hasMore = count === PAGE;
        reading.onProgress(count / PAGE);
        setListed((former) => ({
          search: wanted,
          rows: [...(isFirst ? before : former!.rows), ...found],
          hasMore,
        }));
      };
      try {
        const page = read(wanted, before);
        if (Array.isArray(page)) add(page);
        else {
          for await (const found of page) {
            if (reading.signal.aborted) return;
            add(found);
          }
          if (reading.signal.aborted) return;
          if (count === 0) add([]);
        }
        setError(null);
      } catch (failure) {
        if (reading.signal.aborted) return;
        console.error('Erreur lors du chargement des tickets:', failure);
        setError(errorText(failure));
      }
      end();
    },
    [read, begin, end],
  );

  useEffect(() => {
    if (search) void load(search, []);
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
    progress,
    loadMore() {
      // While the next search runs, the former one's end may be reached.
      if (listed?.hasMore && listed.search === search) void load(listed.search, listed.rows);
    },
    retry() {
      if (search) void load(search, []);
    },
  };
}
