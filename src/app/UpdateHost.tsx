import { useEffect, useState } from 'react';
import { UpdateModal } from '../backup/UpdateModal';
import { type UpdateInfo, UpdateService } from '../backup/UpdateService';
import type { AppScreen } from './AppScreen';

const PAUSE = 3000;
const NOBODY_WORKS_ON = new Set<AppScreen>(['onboarding', 'startFailed', 'pairing']);

/** Looks for a newer version a moment after each change to a screen on which people work, and may offer it. */
export function UpdateHost({ screen }: { screen: AppScreen }) {
  const [updateInfo, setUpdateInfo] = useState<UpdateInfo | null>(null);
  const [isOffered, setIsOffered] = useState(false);

  useEffect(() => {
    if (NOBODY_WORKS_ON.has(screen)) return;
    const timer = setTimeout(async () => {
      try {
        const update = await UpdateService.checkForUpdate();
        if (!update.available) return;
        setUpdateInfo(update);
        if (update.shouldAutoNotify) setIsOffered(true);
      } catch (error) {
        console.error('Erreur lors de la vérification des mises à jour:', error);
      }
    }, PAUSE);
    return () => clearTimeout(timer);
  }, [screen]);

  return <UpdateModal visible={isOffered} updateInfo={updateInfo} onClose={() => setIsOffered(false)} />;
}
