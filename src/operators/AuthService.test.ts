/*
 * Checks the session of the logged-in operator against a fresh register: what is stored at log-in,
 * what a restart brings back, and how later changes to the record show through. Each test logs in
 * through AuthService and then alters the operator in the database, without logging in again. The
 * session thus has to follow the record by its id instead of keeping a copy.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { RealmService } from '../data/RealmService';
import { platform } from '../platform/platform';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { AuthService } from './AuthService';
import { UserInitializationService } from './UserInitializationService';
import { UserService } from './UserService';

let register: TestRegister;

beforeEach(async () => {
  register = await freshRegister();
  // Brings in the groups and their rights, which the permission checks below depend on.
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
});
afterEach(async () => {
  // Ends the session while the register is still open, so that no operator is carried into the
  // next test.
  await AuthService.logout();
  await register.close();
});

/**
 * A missing entry is read as the text "null" and parsed to null, so a session that was cleared can
 * be compared directly.
 */
const stored = async () => JSON.parse((await platform.keyValue.get('currentUser')) ?? 'null');

test('a log-in is stored without any secret and taken back after a restart', async () => {
  const operator = UserService.createUser({
    nom: 'Durand',
    prenom: 'Anne',
    pin: '4711',
    groupeId: 'responsable',
  });
  expect(await AuthService.login(operator)).toBe(true);
  // Compares the whole object, so a stored PIN would make it fail. The time is a string because
  // the entry has been through JSON.
  expect(await stored()).toEqual({
    id: operator.id,
    nom: 'Durand',
    prenom: 'Anne',
    groupeId: 'responsable',
    derniereConnexion: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/),
  });

  await register.restart();
  expect(await AuthService.restoreSession()).toBe(true);
  expect(AuthService.getCurrentUser()?.nom).toBe('Durand');

  UserService.updateUser(operator.id, { actif: false });
  expect(await AuthService.restoreSession()).toBe(false);
  expect(AuthService.isLoggedIn()).toBe(false);
  expect(await stored()).toBeNull();
});

test('rights follow the group as it is now, under its older names too', async () => {
  UserService.createUser({ nom: 'Morel', prenom: 'Luc', groupeId: 'manager' });
  const operator = UserService.createUser({ nom: 'Durand', prenom: 'Anne' });
  // As an older back office wrote it.
  const realm = RealmService.getRealm();
  // Written straight into the database, so that the older group name arrives there without passing
  // through UserService.
  realm.write(() => {
    realm.find('Utilisateur', operator.id)!.groupeId = 'administrateur';
  });
  await AuthService.login(UserService.getUserById(operator.id)!);
  expect(AuthService.hasPermission('CONFIGURATION_MODIFIER')).toBe(true);
  expect(AuthService.hasPermission('PROGRAMMATION_CAISSE_EDITER')).toBe(false);
  expect(AuthService.isAdmin()).toBe(true);
  expect(AuthService.isInGroup('Manager')).toBe(true);

  // No new log-in follows: the very next check has to see the rights of the new group.
  UserService.changeUserGroup(operator.id, 'caissier');
  expect(AuthService.hasPermission('CONFIGURATION_MODIFIER')).toBe(false);
  expect(AuthService.isAdmin()).toBe(false);
});

// Deactivation bars a session from being restored, as the first test shows, but doesn't end one
// that is running.
test('an operator stays logged in when deactivated, and goes with the record', async () => {
  const { id } = UserService.createUser({ nom: 'Durand', prenom: 'Anne' });
  await AuthService.login(UserService.getUserById(id)!);
  UserService.updateUser(id, { actif: false });
  expect(AuthService.getCurrentUser()?.id).toBe(id);

  UserService.deleteUser(id);
  expect(AuthService.getCurrentUser()).toBeNull();
  expect(AuthService.hasPermission('VENTE_CREER')).toBe(false);
  // A catalogue pull brings the operator back under another name.
  UserService.createUser({ id, nom: 'Morel', prenom: 'Anne' });
  // The same id is enough for the session to find its operator again, now with the name of the new
  // record.
  expect(AuthService.getCurrentUser()?.nom).toBe('Morel');
});
