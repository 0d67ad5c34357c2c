import { useCallback, useEffect, useState } from 'react';
import { errorText } from '../../data/errorText';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { nextTurn } from '../../platform/time/nextTurn';
import { useReading } from '../../reports/useReading';
import { PAGE } from './nextPage';

type Listed<S, R> = {
  readonly search: S;
  readonly rows: readonly R[];
  readonly hasMore: boolean;
  /** Nothing more is found for this page. */
  readonly isWhole: boolean;
};

type Kind<S, R> = {
  /** The rows that follow those listed. */
  readonly read: (search: S, listed: readonly R[]) => R[];
  /** The same search in parts, for what would take long at once. */
  readonly steps?: (search: S, listed: readonly R[]) => Iterable<S>;
  readonly toRow: (ticket: Ticket) => R;
};

/**
 * The tickets of a search, page by page. What is listed shows what becomes of it; tickets made meanwhile don't come
 * in. `kind` must stay the same object.
 */
export function useTicketPages<S, R extends { readonly id: string }>(search: S | null, kind: Kind<S, R>) {
  const { read, steps, toRow } = kind;
  const { progress, begin, end } = useReading();
  const [listed, setListed] = useState<Listed<S, R> | null>(null);
  const [error, setError] = useState<string | null>(null);
  const load = useCallback(
    async (wanted: S, before: readonly R[]) => {
      const reading = begin();
      const page: R[] = [];
      try {
        const parts = steps ? [...steps(wanted, before)] : [wanted];
        for (const [place, part] of parts.entries()) {
          reading.onProgress(place / parts.length);
          if (place > 0) await nextTurn();
          if (reading.signal.aborted) return;
          const found = read(part, [...before, ...page]).slice(0, PAGE - page.length);
          page.push(...found);
          const hasMore = page.length === PAGE;
          const isWhole = hasMore || place === parts.length - 1;
          if (place === 0 || isWhole || found.length > 0)
            setListed((former) => {
              const rows = [...(place > 0 ? former!.rows : before), ...found];
              return { search: wanted, rows, hasMore, isWhole };
            });
          if (isWhole) break;
        }
        setError(null);
      } catch (failure) {
        console.error('Erreur lors du chargement des tickets:', failure);
        setError(errorText(failure));
      }
      end();
    },
    [read, steps, begin, end],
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
    /** Null as long as nobody knows whether there are any. */
    rows: listed && (listed.isWhole || listed.rows.length > 0) ? listed.rows : null,
    /** Why the last page couldn't be read. */
    error,
    progress,
    loadMore() {
      if (listed?.hasMore) load(listed.search, listed.rows);
    },
    retry() {
      if (search) load(search, []);
    },
  };
}
