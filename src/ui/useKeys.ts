import { useEffect, useEffectEvent } from 'react';
import type { KeyTaker } from '../platform/Keys';
import { platform } from '../platform/platform';

/** While the component is shown it gets the keys that no text field is waiting for. */
export function useKeys(taker: KeyTaker): void {
  const onKey = useEffectEvent(taker);
  useEffect(() => platform.keys.take((key) => onKey(key)), []);
}
