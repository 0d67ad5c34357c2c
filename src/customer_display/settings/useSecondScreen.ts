import { useEffect, useState } from 'react';
import { CustomerScreenBridge } from '../CustomerScreenBridge';

const AGAIN_MS = 3000;

/** Whether this machine has a screen that faces the guest, as it comes and goes; null until that is known. */
export function useSecondScreen(): boolean | null {
  const [isThere, setIsThere] = useState<boolean | null>(null);
  useEffect(() => {
    let isOver = false;
    async function look(): Promise<void> {
      const found = await CustomerScreenBridge.isAvailable();
      if (!isOver) setIsThere(found);
    }
    void look();
    const timer = setInterval(look, AGAIN_MS);
    return () => {
      isOver = true;
      clearInterval(timer);
    };
  }, []);
  return isThere;
}
