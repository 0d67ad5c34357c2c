import { RealmService } from '../../data/RealmService';

/**
 * Why an operator may not log in as things are now; null when nothing stands against it. Without a PIN typed ("")
 * only an operator who has none gets in; null means that a card or a badge has answered for the operator.
 */
export function refusalOf(
  operatorId: string,
  typedPin: string | null,
): 'auth.errors.userDisabled' | 'auth.errors.pinIncorrect' | null {
  const utilisateur = RealmService.getReadable().find('Utilisateur', operatorId);
  if (!utilisateur?.actif) return 'auth.errors.userDisabled';
  const isProven = typedPin === null || typedPin === (utilisateur.pin ?? '');
  return isProven ? null : 'auth.errors.pinIncorrect';
}
