import { AuthService } from '../../operators/AuthService';
import type { Operator } from '../../operators/Operator';
import { useOperatorReaders } from '../../operators/readers/useOperatorReaders';
import { UserService } from '../../operators/UserService';

type Steps = {
  runAfterCartCheck: (action: () => void) => void;
  /** Takes the question about the cart back. */
  cancelCartCheck: () => void;
  logOut: () => void;
  /** Another operator works here now. */
  onChange: () => void;
};

/**
 * Lets the next operator take over with a card or a badge, without passing through the log-in screen. Unknown and
 * inactive ones are ignored.
 */
export function useOperatorChange({ runAfterCartCheck, cancelCartCheck, logOut, onChange }: Steps): void {
  const isCurrent = ({ id }: Operator) => id === AuthService.getCurrentUser()?.id;

  function logIn({ id }: Operator): void {
    // As things are now: the question about the cart may have stood open for long.
    const operator = UserService.getUserById(id);
    if (!operator?.actif) return;
    // Holds at once; storing it for the next start goes on.
    void AuthService.login(operator);
    onChange();
    UserService.noteLogin(operator.id);
  }

  useOperatorReaders({
    onCard(cardId) {
      const operator = UserService.getUserByNfcCard(cardId);
      if (!operator?.actif) return;
      if (isCurrent(operator)) runAfterCartCheck(logOut);
      else runAfterCartCheck(() => logIn(operator));
    },
    onBadge(badgeId) {
      const operator = UserService.getUserByDallasBadge(badgeId);
      if (!operator?.actif) return;
      if (isCurrent(operator)) cancelCartCheck();
      else runAfterCartCheck(() => logIn(operator));
    },
    onBadgeRemoved() {
      if (AuthService.getCurrentUser()) runAfterCartCheck(logOut);
    },
  });
}
