/*
 * Checks how a register gets its first groups, rights and manager, and that seeding leaves
 * existing data alone while a reset replaces it. Each test works on a register of its own, closed
 * afterwards.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { RealmService } from '../data/RealmService';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { defaultAccess } from './defaultAccess';
import { UserInitializationService } from './UserInitializationService';
import { UserService } from './UserService';

let register: TestRegister;

beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

test('a configuration is written together with the groups, the rights and one manager', () => {
  const realm = RealmService.getRealm();
  // Both steps write into the transaction opened by the caller. Running them twice must not double
  // anything: the manager has a fixed id, so the second run updates the same record.
  const write = () => {
    defaultAccess.seed(realm);
    UserInitializationService.createMinimalAdminUser();
  };
  realm.write(write);
  realm.write(write);

  expect(UserInitializationService.getInitializationStats()).toEqual({
    groups: 3,
    permissions: 13,
    users: 1,
    needsInit: false,
  });
  expect(UserService.getAllUsers()).toMatchObject([
    { id: 'ql-default-utilisateur-manager', nom: 'Manager', prenom: '', hasPin: false, groupeId: 'manager' },
  ]);
  expect(UserInitializationService.validateDataIntegrity()).toEqual({ isValid: true, issues: [] });
});

test('a register that has a group keeps what it has', async () => {
  const realm = RealmService.getRealm();
  // One group without any permission is enough to stop the seeding, yet `needsInitialization`
  // stays true, since it asks whether either of the two is empty.
  realm.write(() =>
    realm.create('GroupeUtilisateur', { id: '17', nom: 'Bar', actif: true, dateCreation: new Date() }),
  );
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  expect(UserInitializationService.getInitializationStats()).toMatchObject({ groups: 1, permissions: 0 });
  expect(UserInitializationService.needsInitialization()).toBe(true);

  // No group is called terrasse, and `createUser` stores the name without checking that it exists.
  UserService.createUser({ nom: 'Durand', prenom: 'Anne', groupeId: 'terrasse' });
  expect(UserInitializationService.validateDataIntegrity().issues).toEqual([
    'Utilisateur Durand Anne a un groupe invalide: terrasse',
    "Groupe Bar n'a aucune permission",
  ]);

  // Bar and Anne Durand are gone afterwards: the counts are those of a new register, not added to
  // the old ones.
  await UserInitializationService.resetUserData();
  expect(UserInitializationService.getInitializationStats()).toMatchObject({ groups: 3, users: 1 });
});
