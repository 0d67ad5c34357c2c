import { useEffect, useState } from 'react';
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { SorvakProgrammationSyncController } from '../cloud/sync/SorvakProgrammationSyncController';
import { SYNC_COMPLETE_EVENT } from '../cloud/sync/SYNC_COMPLETE_EVENT';
import { answerOr } from '../data/answerOr';
import { RealmService } from '../data/RealmService';
import { UserService } from '../operators/UserService';
import { deviceEvents } from '../platform/deviceEvents';

export type FirstRunOffer =
  /** Nobody has set this register up. */
  | 'standard'
  /** Somebody works here, who may have come by accident: the way back to work comes first. */
  | 'in_use'
  /** The back office has programmed it: there is nothing left to choose. */
  | 'bo_sync_catalog';

function findOffer(): Promise<FirstRunOffer> {
  return answerOr<FirstRunOffer>('standard', "Mode de l'accueil illisible:", async () => {
    const tier = await SorvakCloudService.getBoSyncTier();
    if (tier === 'full' && RealmService.getReadable().all('Article').exists()) return 'bo_sync_catalog';
    return UserService.getAllUsers().some(({ actif }) => actif) ? 'in_use' : 'standard';
  });
}

/** What the first run has to offer; null while the catalogue is still on its way. Each sync may change it. */
export function useFirstRunOffer(): FirstRunOffer | null {
  const [offer, setOffer] = useState<FirstRunOffer | null>(null);
  useEffect(() => {
    let isShown = true;
    const detect = async () => {
      const found = await findOffer();
      if (isShown) setOffer(found);
    };
    if (!SorvakProgrammationSyncController.isSyncActive()) void detect();
    const end = deviceEvents.on(SYNC_COMPLETE_EVENT, () => void detect());
    return () => {
      isShown = false;
      end();
    };
  }, []);
  return offer;
}
