import { cloudEvents } from '../cloud/client/cloudEvents';
import type { ProfileValues } from '../cloud/profile/ProfileValues';
import { CustomerDisplayContentService } from './CustomerDisplayContentService';
import { CustomerDisplaySenderService } from './CustomerDisplaySenderService';

function follow(values: ProfileValues): void {
  void CustomerDisplaySenderService.appliquerLiaison(values);
  void CustomerDisplayContentService.appliquerConfiguration(values);
}

/** The register's profile says which display is its own, and what that shows between two sales. */
cloudEvents.on('profileRead', follow);
/** A register that belongs to no house keeps nothing of its looks. */
cloudEvents.on('unpaired', () => follow({}));
