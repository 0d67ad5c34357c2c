import { useSyncExternalStore } from 'react';
import { BoWipeService } from '../../cloud/wipes/BoWipeService';
import { followTypes } from '../../data/followTypes';

const follow = followTypes('Configuration');

/** Whether an order of the back office to delete sales waits for the end of the sale. */
export const useBoWipePending = (): boolean => useSyncExternalStore(follow, BoWipeService.hasPending);
