import { useEffect, useState } from 'react';
import { DallasBadgeService } from '../readers/DallasBadgeService';
import { NfcService } from '../readers/NfcService';
import type { markerKinds } from './markerKinds';

type Kind = keyof typeof markerKinds;

/** What the register has a reader for. Asking also arms the badge reader as its settings now say. */
export function useMarkersReadable(): readonly Kind[] {
  const [card, setCard] = useState(false);
  const [badge, setBadge] = useState(false);
  useEffect(() => {
    void NfcService.isAvailable().then(setCard);
    void DallasBadgeService.init().then(setBadge);
  }, []);
  return [...(card ? ['card' as const] : []), ...(badge ? ['badge' as const] : [])];
}
