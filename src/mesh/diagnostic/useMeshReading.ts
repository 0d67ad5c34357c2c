import { useEffect, useEffectEvent, useState } from 'react';
import { MultiCaisseSyncService } from '../MultiCaisseSyncService';

const READ_MS = 5000;

/** What the link between the registers says of itself, read at once, at each change and every few seconds while `isOn`. */
export function useMeshReading<R>(read: () => R, isOn = true, everyMs = READ_MS): R | null {
  const [reading, setReading] = useState<R | null>(null);
  const readNow = useEffectEvent(() => setReading(read()));
  useEffect(() => {
    if (!isOn) return;
    readNow();
    const timer = setInterval(readNow, everyMs);
    const ends = [
      MultiCaisseSyncService.on('connectionChange', readNow),
      MultiCaisseSyncService.on('configurationBoChange', readNow),
    ];
    return () => {
      clearInterval(timer);
      for (const end of ends) end();
    };
  }, [isOn, everyMs]);
  return isOn ? reading : null;
}
