import { useEffect, useState } from 'react';
import { UpdateModal } from '../backup/UpdateModal';
import { type AvailableUpdate, UpdateService } from '../backup/UpdateService';
import { whenAtRest } from '../cart/whenAtRest';
import type { AppScreen } from './AppScreen';

const PAUSE = 3000;
/** Nor does a guest before a customer display: its service menu offers newer versions. */
const NOBODY_WORKS_ON = new Set<AppScreen>(['onboarding', 'startFailed', 'pairing', 'customerDisplay']);
/** Offered again after the next start. */
let refused: string | null = null;

/**
 * Looks for a newer version a moment after each change to a screen on which people work, and may offer it, though never
 * over a sale.
 */
export function UpdateHost({ screen }: { screen: AppScreen }) {
  const [offered, setOffered] = useState<AvailableUpdate | null>(null);

  useEffect(() => {
    if (NOBODY_WORKS_ON.has(screen)) return;
    let isShown = true;
    const timer = setTimeout(async () => {
      try {
        const update = await UpdateService.checkForUpdate();
        if (!update.available || !update.shouldAutoNotify) return;
        await whenAtRest();
        if (isShown && update.version !== refused) setOffered(update);
      } catch (error) {
        console.error('Erreur lors de la vérification des mises à jour:', error);
      }
    }, PAUSE);
    return () => {
      isShown = false;
      clearTimeout(timer);
    };
  }, [screen]);

  function close(): void {
    refused = offered?.version ?? null;
    setOffered(null);
  }

  return offered && <UpdateModal visible level="upkeep" updateInfo={offered} onClose={close} />;
}
