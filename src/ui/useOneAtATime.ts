import { useRef, useState } from 'react';

/** Runs one thing at a time: while it goes on, another call does nothing and answers undefined. */
export function useOneAtATime() {
  const running = useRef(false);
  const [isRunning, setIsRunning] = useState(false);

  async function run<R>(work: () => Promise<R>): Promise<R | undefined> {
    if (running.current) return undefined;
    running.current = true;
    setIsRunning(true);
    try {
      return await work();
    } finally {
      running.current = false;
      setIsRunning(false);
    }
  }

  return { isRunning, run };
}
