// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { AroundScreen } from '../../testing/AroundScreen';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { AuthService } from '../AuthService';
import { UserInitializationService } from '../UserInitializationService';
import { UserService } from '../UserService';
import { GroupManagementScreen } from './GroupManagementScreen';

let register: TestRegister;

// The order counts: the groups must be there before a user joins 'manager', and the login comes
// before the screen is drawn.
beforeEach(async () => {
  register = await freshRegister();
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  await AuthService.login(UserService.createUser({ nom: 'Morel', prenom: 'Luc', groupeId: 'manager' }));
  render(<GroupManagementScreen />, { wrapper: AroundScreen });
});
// The screen goes first, so nothing is still mounted when the session ends and the register
// closes.
afterEach(async () => {
  cleanup();
  await AuthService.logout();
  await register.close();
});

/** Presses what says so, on the top layer if several do. */
const press = async (text: string) => fireEvent.click((await screen.findAllByText(text)).at(-1)!);
/**
 * Turns a right on or off: the same call takes the tick away again.
 */
const tick = (name: string) => fireEvent.click(screen.getByLabelText(name));
/**
 * Waits for the message, then closes it, so that the next press meets the dialog below.
 */
async function read(message: string) {
  await screen.findByText(message);
  await press('OK');
}

test('a group may do what is ticked, from the next check on', async () => {
  await press('Ajouter');
  // Refused for want of a name. The dialog stays open, and the same form is filled in next.
  await press('Créer');
  await read('Veuillez saisir un nom pour le groupe');
  fireEvent.change(screen.getByLabelText('Nom du groupe *'), { target: { value: 'Extras' } });
  fireEvent.click(screen.getByLabelText('Couleur #F7DC6F'));
  tick('Créer une vente');
  tick('Voir les rapports');
  await press('Créer');
  await read('Groupe sauvegardé avec succès');
  expect(screen.getByText('2 permissions · 0 utilisateur')).toBeTruthy();

  // Asks with the name that was typed and takes the id from the answer, for the user who joins
  // next.
  const { id: groupeId, couleur } = UserService.getGroupById('Extras')!;
  expect(couleur).toBe('#F7DC6F');
  const { id } = UserService.createUser({ nom: 'Durand', prenom: 'Anne', groupeId });
  fireEvent.click(screen.getByText('Extras'));
  // Ticked when the group was created, so this takes it away: two rights become one.
  tick('Voir les rapports');
  await press('Modifier');
  await read('Groupe sauvegardé avec succès');
  expect(screen.getByText('1 permission · 1 utilisateur')).toBeTruthy();
  expect(UserService.hasPermission(id, 'VENTE_CREER')).toBe(true);
  expect(UserService.hasPermission(id, 'RAPPORTS_VOIR')).toBe(false);
});

test('a group is deleted only when the question is answered so', async () => {
  fireEvent.click(screen.getByText('Responsable'));
  // The first pass answers no, and the count of 3 in the second shows that nothing was deleted by
  // it. The dialog below has an "Annuler" too, so it matters that press takes the last match.
  for (const answer of ['Annuler', 'Supprimer']) {
    fireEvent.click(screen.getByLabelText('Supprimer'));
    await screen.findByText('Êtes-vous sûr de vouloir supprimer le groupe "Responsable" ?');
    expect(UserService.getAllGroups()).toHaveLength(3);
    await press(answer);
  }
  await read('Groupe supprimé avec succès');
  expect(screen.queryByText('Responsable')).toBeNull();
  // The other two groups are still there, in this order.
  expect(UserService.getAllGroups().map(({ id }) => id)).toEqual(['caissier', 'manager']);
});
