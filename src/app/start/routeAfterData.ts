import { AuthService } from '../../operators/AuthService';
import { UserService } from '../../operators/UserService';
import type { AppScreen } from '../AppScreen';

/**
 * The first screen of a register with this data. Who works alone and without a PIN needn't log in. Throws when the
 * operators can't be read: what holds data must not be taken for a new register.
 */
export async function routeAfterData(): Promise<AppScreen> {
  const [operator, ...others] = UserService.getAllUsers().filter(({ actif }) => actif);
  if (!operator) return 'onboarding';
  if (others.length > 0 || operator.hasPin) return 'login';
  await AuthService.login(operator);
  return 'main';
}
