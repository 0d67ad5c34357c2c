import { RealmService } from '../../data/RealmService';
import type { Operator } from '../Operator';
import { PIN } from '../PIN';
import { UserService } from '../UserService';
import type { OperatorForm } from './operatorForm';

/** Creates the operator, or changes the one given. Answers what has to be corrected first, null when it is saved. */
export function saveOperator(
  operator: Operator | null,
  { pin, keepsPin, ...fields }: OperatorForm,
): 'users.errors.nameRequired' | 'users.errors.pinFormat' | null {
  if (!fields.nom.trim()) return 'users.errors.nameRequired';
  const kept = operator && keepsPin ? RealmService.getReadable().find('Utilisateur', operator.id)?.pin : null;
  const next = pin || kept || null;
  if (next && !PIN.test(next)) return 'users.errors.pinFormat';

  if (!operator) UserService.createUser({ ...fields, pin: next });
  else if (!UserService.updateUser(operator.id, { ...fields, pin: next }))
    throw new Error(`The operator ${operator.id} is gone`);
  return null;
}
