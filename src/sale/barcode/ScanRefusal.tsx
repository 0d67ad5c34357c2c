import { useEffect, useEffectEvent } from 'react';
import { platform } from '../../platform/platform';
import { useBarcodeUnknown } from './useBarcodeUnknown';
import { useRefusal } from './useRefusal';

/** Refuses what is scanned where nothing is sold. Draws nothing. */
export function ScanRefusal() {
  const refuse = useRefusal(useBarcodeUnknown().alarm);
  const receive = useEffectEvent((code: string) => refuse(code, 'onNoTicket'));
  useEffect(() => platform.keys.onCode((code) => receive(code)), []);
  return null;
}
