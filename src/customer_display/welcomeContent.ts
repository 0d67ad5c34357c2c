/*
 * Takes the greeting and the line below it from the client display's settings, with a fallback for
 * each.
 */
import { i18n } from '../i18n/i18n';
import { AfficheurService } from './AfficheurService';
import type { CustomerDisplayContent } from './CustomerDisplayContent';

/** What the guest reads while nothing is being sold. */
export function welcomeContent(t = i18n.t): Pick<CustomerDisplayContent, 'welcomeMessage' | 'welcomeSub'> {
  const afficheur = AfficheurService.getAfficheurClient();
  // An empty messageBienvenue gives way to the translated greeting too, hence || and not ??.
  return {
    welcomeMessage: afficheur?.messageBienvenue || t('cashier.customerDisplay.welcome'),
    welcomeSub: afficheur?.messageAttente ?? '',
  };
}
