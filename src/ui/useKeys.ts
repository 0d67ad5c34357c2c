import { useEffect, useEffectEvent } from 'react';
import type { KeyTaker } from '../platform/Keys';
import { platform } from '../platform/platform';

/** While the component is shown, and active, it gets the keys that no text field is waiting for. */
export function useKeys(taker: KeyTaker, isActive = true): void {
  const onKey = useEffectEvent(taker);
  useEffect(() => {
    if (isActive) return platform.keys.take((key) => onKey(key));
  }, [isActive]);
}
