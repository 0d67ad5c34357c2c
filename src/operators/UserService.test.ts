/*
 * Checks the operator service against a real register that starts with the system groups and
 * permissions but no operators, so the counts below include just what a test creates. The tests
 * cover how group names are resolved, when lost rights come back, what an update leaves untouched,
 * where a PIN may appear and who may hold a card or badge.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { RealmService } from '../data/RealmService';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { UserInitializationService } from './UserInitializationService';
import { UserService } from './UserService';

let register: TestRegister;

beforeEach(async () => {
  register = await freshRegister();
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
});
afterEach(() => register.close());

/**
 * Reads the stored rights by exact id, without the lookup that gives a system group its rights
 * back, so asking here doesn't alter the result.
 */
const rightsOf = (groupId: string) => UserService.getGroupPermissions(groupId).map(({ id }) => id);

/**
 * Writes to the record directly, past `UserService`, to bring about states such as a group with no
 * rights.
 */
function setRights(groupId: string, codes: readonly string[]) {
  const realm = RealmService.getRealm();
  const permissions = realm.all('Permission').toArray();
  realm.write(() => {
    realm.find('GroupeUtilisateur', groupId)!.permissions = permissions.filter(({ id }) =>
      codes.includes(id),
    );
  });
}

test('a new register knows three groups and what each may do', () => {
  expect(UserService.getAllPermissions()).toHaveLength(13);
  expect(rightsOf('manager')).toHaveLength(12);
  expect(rightsOf('manager')).not.toContain('PROGRAMMATION_CAISSE_EDITER');
  expect(rightsOf('responsable')).toHaveLength(10);
  expect(rightsOf('caissier')).toEqual(['VENTE_CREER', 'VENTE_MODIFIER', 'VENTE_SUPPRIMER', 'VENTE_ANNULER']);
});

test('a system group without any right gets its own back, and no other group changes', () => {
  const { id } = UserService.createUser({ nom: 'Durand', prenom: 'Anne', groupeId: 'responsable' });
  setRights('responsable', []);
  // Manager keeps one right on purpose: a reduced list is somebody's decision and must survive,
  // whereas an empty list is refilled.
  setRights('manager', ['RAPPORTS_VOIR']);

  // Nothing can be given back while something else is being written.
  const duringWrite = RealmService.getRealm().write(() => UserService.hasPermission(id, 'RAPPORTS_VOIR'));
  expect(duringWrite).toBe(false);

  // The same question now succeeds, because looking up the operator's group outside a transaction
  // restores its rights first. The 10 rights found next are the result of this call.
  expect(UserService.hasPermission(id, 'RAPPORTS_VOIR')).toBe(true);
  expect(rightsOf('responsable')).toHaveLength(10);
  expect(rightsOf('manager')).toEqual(['RAPPORTS_VOIR']);
});

// Missing and blank groups fall back to caissier, an older name becomes the id of its system
// group, and an unknown name is trimmed but keeps its letter case.
test.each([
  [undefined, 'caissier'],
  ['  ', 'caissier'],
  [' Admin ', 'manager'],
  [' Terrasse ', 'Terrasse'],
])('a new operator with the group %j belongs to %j', (groupeId, stored) => {
  expect(UserService.createUser({ nom: 'Durand', prenom: '', groupeId }).groupeId).toBe(stored);
});

test('a group is found by its id, by an older name and by its name, in any letter case', () => {
  const realm = RealmService.getRealm();
  realm.write(() =>
    realm.create('GroupeUtilisateur', { id: '17', nom: 'Terrasse', actif: true, dateCreation: new Date() }),
  );
  // The name terrasse leads to the group with id 17, although the case differs; a name that no
  // group bears and null both find nothing.
  const found = ['manager', ' ADMIN ', 'Administrateur', 'terrasse', '17', 'inconnu', null].map(
    (value) => UserService.getGroupById(value)?.id ?? null,
  );
  expect(found).toEqual(['manager', 'manager', 'manager', '17', '17', null, null]);
});

// A repeated id would make `createUser` replace the earlier operator instead of failing, so the
// number of stored operators is checked as well as the ids.
test('operators created in the same millisecond are several', () => {
  const ids = ['A', 'B', 'C'].map((nom) => UserService.createUser({ nom, prenom: '' }).id);
  expect(new Set(ids).size).toBe(3);
  expect(UserService.getAllUsers()).toHaveLength(3);
});

test('a change writes what it names, a null too, and leaves the rest', () => {
  const { id } = UserService.createUser({
    nom: 'Durand',
    prenom: 'Anne',
    pin: '4711',
    groupeId: 'responsable',
  });
  // An explicit null is written as it is and doesn't turn into caissier as it would in
  // `createUser`. Without a group the operator has no rights.
  UserService.updateUser(id, { groupeId: null });
  expect(UserService.getUserById(id)).toMatchObject({ groupeId: null, groupe: null, hasPin: true });
  expect(UserService.hasPermission(id, 'VENTE_CREER')).toBe(false);
  UserService.updateUser(id, { pin: null });
  expect(UserService.getUserById(id)).toMatchObject({ nom: 'Durand', hasPin: false });
});

test('a PIN stays in its record', () => {
  const { id } = UserService.createUser({ nom: 'Durand', prenom: 'Anne', pin: '4711' });
  const record = RealmService.getRealm().find('Utilisateur', id)!;
  expect(record.pin).toBe('4711');
  const handedOut = [
    UserService.getAllUsers(),
    UserService.getUserById(id),
    UserService._serializeUserForSync(record),
  ];
  // Searches the whole text, so the PIN would be found under any member name.
  expect(JSON.stringify(handedOut)).not.toContain('4711');
});

test('a card or a badge belongs to one operator only', () => {
  const anne = UserService.createUser({ nom: 'Durand', prenom: 'Anne' }).id;
  const luc = UserService.createUser({ nom: 'Morel', prenom: 'Luc' }).id;
  UserService.setNfcCard(anne, '04A1B2C3');
  UserService.setDallasBadge(anne, '1F09');

  // The refusal comes before anything is written, and names the present holder.
  expect(() => UserService.setNfcCard(luc, '04A1B2C3')).toThrow(
    'Cette carte NFC est déjà associée à Anne Durand',
  );
  expect(() => UserService.setDallasBadge(luc, '1F09')).toThrow('Ce badge est déjà associé à Anne Durand');
  // Giving Anne her own card again is no conflict, since the holder found is herself.
  UserService.setNfcCard(anne, '04A1B2C3');
  expect(UserService.getUserByNfcCard('04A1B2C3')?.id).toBe(anne);

  // Null skips the search for other holders, so several operators can be without a card. Anne's
  // badge stays, because the update names the card alone.
  UserService.setNfcCard(anne, null);
  UserService.setNfcCard(luc, null);
  expect(UserService.getUserByNfcCard('04A1B2C3')).toBeNull();
  expect(UserService.getUserByDallasBadge('1F09')?.id).toBe(anne);
});
