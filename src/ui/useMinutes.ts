import { useEffect, useState } from 'react';

/** The time, once a minute: what tells how long ago something was goes on without anything being changed. */
export function useMinutes(isNeeded = true): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    if (!isNeeded) return;
    const timer = setInterval(() => setNow(Date.now()), 60_000);
    return () => clearInterval(timer);
  }, [isNeeded]);
  return now;
}
