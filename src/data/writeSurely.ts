import { RealmService } from './RealmService';
import { CommitUnknownError } from './store/CommitUnknownError';

/**
 * One write transaction, done at once. Only when the device's answer is lost does this wait, until it is known
 * whether the changes were stored; it fails when they weren't. For money, of which nobody may have to guess.
 */
export async function writeSurely(work: () => void): Promise<void> {
  try {
    RealmService.getRealm().write(work);
  } catch (error) {
    if (!(error instanceof CommitUnknownError) || (await error.outcome) !== 'stored') throw error;
  }
}
