import { useCallback, useEffect, useRef, useState } from 'react';
import { createValeurPartagee } from '../ui/createValeurPartagee';
import type { Reading } from './Reading';

/** One reading at a time: the next one ends it, and so does leaving the screen. */
export function useReading() {
  /** In percent; null while nothing is read. */
  const [progress] = useState(() => createValeurPartagee<number | null>(null));
  const running = useRef<AbortController | null>(null);

  const end = useCallback(() => {
    running.current?.abort();
    running.current = null;
    progress.set(null);
  }, [progress]);
  useEffect(() => end, [end]);

  const begin = useCallback((): Reading => {
    end();
    const controller = new AbortController();
    running.current = controller;
    progress.set(0);
    return {
      signal: controller.signal,
      onProgress(share) {
        if (running.current === controller) progress.set(Math.round(share * 100));
      },
    };
  }, [end, progress]);

  return { progress, begin, end };
}

export type Progress = ReturnType<typeof useReading>['progress'];
