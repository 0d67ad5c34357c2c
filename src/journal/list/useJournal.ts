/*
 * Keeps the journal's list for a React screen, reading one page at a time. A new search starts
 * from no rows and replaces the list, while loadMore passes the rows already listed so that
 * reading goes on after them. Search, rows and hasMore share one state value and change together;
 * a listener on the tickets renews listed rows in place.
 */
import { useCallback, useEffect, useState } from 'react';
import { answerOr } from '../../data/answerOr';
import { RealmService } from '../../data/RealmService';
import type { JournalRow } from './JournalRow';
import { type JournalSearch, PAGE, readJournal, toRow } from './readJournal';

type Listed = {
  readonly search: JournalSearch;
  readonly rows: readonly JournalRow[];
  readonly hasMore: boolean;
};

const withNextPage = (search: JournalSearch, rows: readonly JournalRow[]): Listed => {
  const page = readJournal(search, rows);
  return { search, rows: [...rows, ...page], hasMore: page.length === PAGE };
};

/** The sales of a search, page by page. What is listed shows what becomes of it; sales made meanwhile don't come in. */
export function useJournal(search: JournalSearch | null) {
  const [listed, setListed] = useState<Listed | null>(null);
  const load = useCallback((wanted: JournalSearch, rows: readonly JournalRow[]) => {
    answerOr(undefined, 'Erreur lors du chargement des tickets:', () =>
      setListed(withNextPage(wanted, rows)),
    );
  }, []);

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
            // Handing back the same object lets React skip the update when no listed sale has
            // changed, as when a new one is made.
            if (!former?.rows.some(({ id }) => now.has(id))) return former;
            const rows = former.rows.map((row) => {
              const ticket = now.get(row.id);
              // A ticket that is no longer valid can't be read, so its last row stays.
              return ticket?.isValid ? toRow(ticket) : row;
            });
            return { ...former, rows };
          });
        }),
    [],
  );

  return {
    rows: listed?.rows ?? null,
    loadMore() {
      if (listed?.hasMore) load(listed.search, listed.rows);
    },
  };
}
