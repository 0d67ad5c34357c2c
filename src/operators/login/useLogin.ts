import { useEffect, useRef } from 'react';
import { RealmService } from '../../data/RealmService';
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../../ui/toasts/useToast';
import { useOneAtATime } from '../../ui/useOneAtATime';
import type { Operator } from '../Operator';
import { UserService } from '../UserService';

type Failure = 'auth.errors.loginFailed' | NonNullable<ReturnType<typeof refusalOf>>;

/**
 * Lets an operator in, if the records say so at that moment, and shows why another one stays out. The operator is
 * proven by the PIN typed ("" without one), or by a card or a badge (null). One log-in runs at a time.
 */
export function useLogin(onLoginSuccess: (operator: Operator) => void) {
  const { t } = useTranslation();
  const { showError } = useToast();
  const { isRunning, run } = useOneAtATime();
  const isShown = useRef(true);

  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  async function tryIt(operatorId: string, typedPin: string | null): Promise<Failure | null> {
    try {
      if (!RealmService.isReady()) await RealmService.init();
      if (!isShown.current) return null;
      const refusal = refusalOf(operatorId, typedPin);
      if (refusal) return refusal;
      UserService.noteLogin(operatorId);
      onLoginSuccess(UserService.getUserById(operatorId)!);
      return null;
    } catch (error) {
      console.error('Erreur lors de la connexion:', error);
      return 'auth.errors.loginFailed';
    }
  }

  /** Answers what went wrong, null when nothing did. */
  async function logIn(operatorId: string, typedPin: string | null): Promise<Failure | null> {
    const failure = await run(() => tryIt(operatorId, typedPin));
    if (failure) showError(t(failure));
    return failure ?? null;
  }

  return { isBusy: isRunning, logIn };
}

/**
 * Why an operator may not log in as things are now; null when nothing stands against it. Without a PIN typed ("")
 * only an operator who has none gets in; null means that a card or a badge has answered for the operator.
 */
function refusalOf(
  operatorId: string,
  typedPin: string | null,
): 'auth.errors.userDisabled' | 'auth.errors.pinIncorrect' | null {
  const utilisateur = RealmService.getReadable().find('Utilisateur', operatorId);
  if (!utilisateur?.actif) return 'auth.errors.userDisabled';
  const isProven = typedPin === null || typedPin === (utilisateur.pin ?? '');
  return isProven ? null : 'auth.errors.pinIncorrect';
}
