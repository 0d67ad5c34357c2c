import { platform } from '../../platform/platform';
import type { Activity, ActivityResult } from '../../platform/StartActivity';
import { TpeError } from '../TpeError';

/** Waits until the guest and the cashier are done in the other app. */
export async function openPaymentApp(activity: Omit<Activity, 'flags'>): Promise<ActivityResult> {
  if (!platform.startActivity) {
    throw new TpeError("Aucune application de paiement n'est installée sur cet appareil.");
  }
  const SINGLE_TOP = 536870912;
  return platform.startActivity({ ...activity, flags: SINGLE_TOP });
}
