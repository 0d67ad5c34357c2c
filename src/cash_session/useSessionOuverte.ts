import { useSyncExternalStore } from 'react';
import { followTypes } from '../data/followTypes';
import { CashSessionService } from './CashSessionService';

const follow = followTypes('SessionCaisse');

/** Whether a cash session is open on this register. */
export function useSessionOuverte(): boolean {
  return useSyncExternalStore(follow, () => CashSessionService.getSessionOuverte() !== null);
}
