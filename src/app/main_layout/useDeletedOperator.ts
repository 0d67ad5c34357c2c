import { useEffect } from 'react';
import { cartOperation } from '../../cart/operation/cartOperation';
import { followTypes } from '../../data/followTypes';
import { AuthService } from '../../operators/AuthService';
import { UserService } from '../../operators/UserService';

const followOperators = followTypes('Utilisateur');

/** When nobody is left, the whole register was emptied, and whoever did that says what comes next. */
const mustLeave = () =>
  AuthService.isLoggedIn() &&
  !AuthService.getCurrentUser() &&
  UserService.getAllUsers().some(({ actif }) => actif);

/** Whoever was deleted while working here, or while logging in, sells nothing more. The cart waits for the next operator. */
export function useDeletedOperator(logOut: () => void): void {
  useEffect(() => {
    const look = () => {
      if (mustLeave()) cartOperation.whenFree(() => mustLeave() && logOut());
    };
    look();
    return followOperators(look);
  }, [logOut]);
}
