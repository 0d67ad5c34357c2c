import { cloudEvents } from '../cloud/client/cloudEvents';
import { CustomerDisplayContentService } from './CustomerDisplayContentService';
import { CustomerDisplaySenderService } from './CustomerDisplaySenderService';

/** The register's profile says which display is its own, and what that shows between two sales. */
cloudEvents.on('profileRead', (values) => {
  const warn = (error: unknown) => console.warn('[CustomerDisplay] profil:', error);
  CustomerDisplaySenderService.appliquerLiaison(values).catch(warn);
  CustomerDisplayContentService.appliquerConfiguration(values).catch(warn);
});
