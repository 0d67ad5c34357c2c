import { useEffect, useState } from 'react';

/** The value as it was when it last stayed the same for so long: a text is looked for when the typing rests. */
export function useRested<V>(value: V, pause = 300): V {
  const [rested, setRested] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setRested(value), pause);
    return () => clearTimeout(timer);
  }, [value, pause]);
  return rested;
}
