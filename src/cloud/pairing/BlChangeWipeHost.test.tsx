// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AuthService } from '../../operators/AuthService';
import { UserInitializationService } from '../../operators/UserInitializationService';
import { UserService } from '../../operators/UserService';
import { AroundScreen } from '../../testing/AroundScreen';
import { freshRegister } from '../../testing/freshRegister';
import { BlChangeWipeHost } from './BlChangeWipeHost';
import { requestBlChangeWipeConfirm } from './blChangeWipe';

test('whoever stands before a deactivated register can’t have it wiped by another house’s code', async () => {
  const register = await freshRegister();
  // Groups come before users, so that 'manager' stands for a group with permissions when Claire is
  // put into it.
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  const claire = UserService.createUser({
    nom: 'Rochat',
    prenom: 'Claire',
    pin: '4711',
    groupeId: 'manager',
  });
  // Luc is created without a group. His PIN exists in the register, yet the host has to refuse it.
  UserService.createUser({ nom: 'Morel', prenom: 'Luc', pin: '1234' });
  render(<BlChangeWipeHost />, { wrapper: AroundScreen });
  const ask = () => requestBlChangeWipeConfirm({ previousBl: 'a', newBl: 'b', unsent: 0 });
  const type = (pin: string) => {
    for (const digit of pin) fireEvent.click(screen.getByLabelText(`Chiffre ${digit}`));
    fireEvent.click(screen.getByText('Confirmer'));
  };

  // No login has happened in this test yet, so confirming leads to the PIN step. A wrong PIN
  // leaves the question open, and only the cancel press settles it with false.
  let answer = ask();
  fireEvent.click(await screen.findByText('Effacer et continuer'));
  await screen.findByText('Saisissez votre PIN');
  type('1234');
  await screen.findByText('PIN incorrect');
  fireEvent.click(screen.getByText('Annuler'));
  expect(await answer).toBe(false);

  answer = ask();
  fireEvent.click(await screen.findByText('Effacer et continuer'));
  await screen.findByText('Saisissez votre PIN');
  type('4711');
  expect(await answer).toBe(true);

  // With Claire signed in, needsPin() stops at her permission, and the confirm press alone
  // resolves to true.
  await AuthService.login(UserService.getUserById(claire!.id)!);
  answer = ask();
  fireEvent.click(await screen.findByText('Effacer et continuer'));
  expect(await answer).toBe(true);

  // Who is no manager any more is asked like anybody.
  UserService.createUser({ nom: 'Costa', prenom: 'Inês', pin: '1357', groupeId: 'manager' });
  // Claire stays signed in but loses the group. Inês was added first because without a manager's
  // PIN to ask for, needsPin() would be false and the wipe would go through unasked.
  UserService.updateUser(claire!.id, { groupeId: 'caissier' });
  answer = ask();
  fireEvent.click(await screen.findByText('Effacer et continuer'));
  // Had the confirm press been enough, the promise would already hold true. Getting false shows
  // that a PIN was still wanted.
  fireEvent.click(await screen.findByText('Annuler'));
  expect(await answer).toBe(false);
  cleanup();
  await AuthService.logout();
  await register.close();
});
