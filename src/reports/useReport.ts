import { useCallback, useEffect, useRef, useState } from 'react';
import { messageOf } from '../platform/messageOf';
import { avecDureeMinimale } from '../ui/avecDureeMinimale';
import { useOneAtATime } from '../ui/useOneAtATime';

type State<R> = { readonly data: R | null; readonly error: string | null; readonly isLoading: boolean };

/**
 * Reads a report when its screen is shown, and anew whenever `read` is another function; null while there is nothing
 * to ask yet. What is shown stays until the new report is there. Of several readings the last one asked for counts.
 */
export function useReport<R>(read: (() => Promise<R>) | null) {
  const [state, setState] = useState<State<R>>({ data: null, error: null, isLoading: true });
  const { isRunning: isRefreshing, run } = useOneAtATime();
  const lastAsked = useRef(0);

  const load = useCallback(
    async (silently: boolean) => {
      if (!read) return;
      const asked = ++lastAsked.current;
      setState(({ data, isLoading }) => ({ data, error: null, isLoading: isLoading || !silently }));
      const next = await read().then(
        (data) => ({ data, error: null }),
        (error) => ({ data: null, error: messageOf(error) }),
      );
      if (asked === lastAsked.current) setState({ ...next, isLoading: false });
    },
    [read],
  );
  useEffect(() => {
    load(false);
    return () => {
      lastAsked.current++;
    };
  }, [load]);

  const refresh = () => run(() => avecDureeMinimale(() => load(true)));
  return { ...state, isRefreshing, refresh, retry: () => load(false) };
}
