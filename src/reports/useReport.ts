import { useCallback, useEffect, useState } from 'react';
import { messageOf } from '../platform/messageOf';
import { avecDureeMinimale } from '../ui/avecDureeMinimale';
import { useOneAtATime } from '../ui/useOneAtATime';
import type { Reading } from './Reading';
import { useReading } from './useReading';

type State<R> = { readonly data: R | null; readonly error: string | null; readonly isLoading: boolean };

/**
 * Reads a report when its screen is shown, and anew whenever `read` is another function; null while there is nothing
 * to ask yet. What is shown stays until the new report is there. Of several readings the last one asked for counts.
 */
export function useReport<R>(read: ((reading: Reading) => Promise<R>) | null) {
  const [state, setState] = useState<State<R>>({ data: null, error: null, isLoading: true });
  const { isRunning: isRefreshing, run } = useOneAtATime();
  const { progress, begin, end } = useReading();

  const load = useCallback(
    async (silently: boolean) => {
      if (!read) return end();
      const reading = begin();
      setState(({ data, isLoading }) => ({ data, error: null, isLoading: isLoading || !silently }));
      const next = await read(reading).then(
        (data) => ({ data, error: null }),
        (error) => ({ data: null, error: messageOf(error) }),
      );
      if (reading.signal.aborted) return;
      end();
      setState({ ...next, isLoading: false });
    },
    [read, begin, end],
  );
  useEffect(() => {
    void load(false);
  }, [load]);

  const refresh = () => run(() => avecDureeMinimale(() => load(true)));
  return { ...state, progress, isRefreshing, refresh, retry: () => load(false) };
}
