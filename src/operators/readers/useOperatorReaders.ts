import { useEffect, useEffectEvent, useReducer, useState } from 'react';
import { platform } from '../../platform/platform';
import { DallasBadgeService } from './DallasBadgeService';
import { NfcService } from './NfcService';

/** A card that lies on the reader is reported again and again. */
const SAME_CARD_MS = 2_000;
/** Of all screens: the card that has just logged somebody in must not log them out on the next one. */
let lastHeard = { cardId: '', time: Number.NEGATIVE_INFINITY };

type Handlers = {
  onCard: (cardId: string) => void;
  onBadge: (badgeId: string) => void;
  onBadgeRemoved?: () => void;
};

/** Listens to operators' cards and badges while a screen is shown; answers whether cards can be read. */
export function useOperatorReaders({ onCard, onBadge, onBadgeRemoved }: Handlers): boolean {
  const [readsCards, setReadsCards] = useState(false);
  const card = useEffectEvent(onCard);
  const badge = useEffectEvent(onBadge);
  const removed = useEffectEvent(() => onBadgeRemoved?.());

  const [times, listenAgain] = useReducer((count: number) => count + 1, 0);
  useEffect(() => platform.connection.onFound(listenAgain), []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a device that was lost has forgotten who listened
  useEffect(() => {
    let isShown = true;
    let hasHeard = false;

    function hearCard(cardId: string): void {
      const time = performance.now();
      const isSoon = time < lastHeard.time + SAME_CARD_MS;
      if (!isShown || (isSoon && (hasHeard || cardId === lastHeard.cardId))) return;
      hasHeard = true;
      lastHeard = { cardId, time };
      card(cardId);
    }
    void NfcService.isAvailable().then((isAvailable) => {
      if (!isAvailable || !isShown) return;
      setReadsCards(true);
      void NfcService.startListening(hearCard);
    });

    void DallasBadgeService.init().then(() => {
      if (!isShown) return;
      DallasBadgeService.startListening({ onBadge: (badgeId) => badge(badgeId), onRemoved: () => removed() });
    });

    return () => {
      isShown = false;
      void NfcService.stopListening();
      DallasBadgeService.stopListening();
    };
  }, [times]);

  return readsCards;
}
