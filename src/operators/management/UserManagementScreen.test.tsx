// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ScriptedCardReader } from '../../../device/testing/ScriptedCardReader';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { RealmService } from '../../data/RealmService';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { AuthService } from '../AuthService';
import { PermissionGuard } from '../guards/PermissionGuard';
import { NfcService } from '../readers/NfcService';
import { UserInitializationService } from '../UserInitializationService';
import { UserService } from '../UserService';
import { groupForm } from './groupForm';
import { saveGroup } from './saveGroup';
import { UserManagementScreen } from './UserManagementScreen';

// MarkerField gives this text as the log of a failed save, and tests below make saves fail on
// purpose.
expectConsole('Erreur lors de la sauvegarde');

let cardReader: ScriptedCardReader;
let register: TestRegister;
let anne: string;

// The order matters: the groups must exist before Anne is put into 'manager', and she must exist
// before she can log in. Each test thus starts with Anne as the only operator, logged in, with the
// PIN 4711.
beforeEach(async () => {
  cardReader = new ScriptedCardReader();
  register = await freshRegister({ cardReader });
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  const manager = UserService.createUser({ nom: 'Durand', prenom: 'Anne', pin: '4711', groupeId: 'manager' });
  anne = manager.id;
  await AuthService.login(manager);
});
afterEach(async () => {
  // The page is unmounted first, so that it is not left on screen while the session and the
  // register under it go away.
  cleanup();
  await AuthService.logout();
  await register.close();
});

const open = () =>
  render(
    <PermissionGuard requiredPermission="UTILISATEURS_GERER" userId={anne}>
      <UserManagementScreen />
    </PermissionGuard>,
    { wrapper: AroundScreen },
  );
/** Presses what says so, on the top layer if several do. */
const press = async (text: string) => fireEvent.click((await screen.findAllByText(text)).at(-1)!);
/**
 * Sets the whole value in one change event, so it replaces what the field held.
 */
const type = (label: string | RegExp, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
/** Waits for a message and closes it. */
async function read(message: string) {
  await screen.findByText(message);
  await press('OK');
}
/**
 * Fetches the record from Realm at each call, so the tests check what is stored and not what the
 * page shows.
 */
const record = (id: string) => RealmService.getRealm().find('Utilisateur', id)!;

test('a new operator has the typed digits as PIN and is found by first name', async () => {
  open();
  await press('Ajouter');
  // Refused for want of a name. The dialog stays open, and the same form is filled in next.
  await press('Créer');
  await read('Veuillez remplir le nom');
  type('Nom *', 'Morel');
  type('Prénom', 'Luc');
  // The letter and the space drop out, which leaves 12345678, and the cut to PIN_LENGTH leaves
  // 123456.
  type(/^PIN/, '12a3 45678');
  await press('Créer');
  await read('Utilisateur créé avec succès');
  type('Recherche', 'luc');
  expect(screen.queryByText('Durand Anne')).toBeNull();
  expect(screen.getByText('Morel Luc')).toBeTruthy();
  expect(screen.getByText('Caissier · PIN défini')).toBeTruthy();
  expect(UserService.getAllUsers().map(({ id }) => record(id).pin)).toEqual(['4711', '123456']);
});

test('the open page shows what the back office changes', () => {
  open();
  let id = '';
  // The change comes from outside the page, so act lets React render it before the list is looked
  // at.
  act(() => {
    id = UserService.createUser({ nom: 'Morel', prenom: 'Luc' }).id;
  });
  fireEvent.click(screen.getByText('Morel Luc'));
  // Deletes the operator whose dialog is open. The page no longer finds the edited id in its list,
  // so the dialog goes as well as the row.
  act(() => UserService.deleteUser(id));
  expect(screen.queryByText('Morel Luc')).toBeNull();
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(screen.getByText('Durand Anne')).toBeTruthy();
});

test('the last one who may manage operators can’t leave', async () => {
  const refusal = /^Un utilisateur actif au moins doit pouvoir gérer/;
  open();
  fireEvent.click(screen.getByText('Durand Anne'));
  fireEvent.click(screen.getByLabelText('Utilisateur actif'));
  await press('Modifier');
  await screen.findByText(refusal);
  // Only the message is closed. The dialog keeps the switch turned off, so that the same change
  // can be tried again below.
  await press('OK');
  expect(record(anne).actif).toBe(true);
  // The other ways to leave nobody in charge: moving Anne to another group, deleting her, deleting
  // her group, or taking the right away from that group.
  for (const change of [
    () => UserService.changeUserGroup(anne, 'caissier'),
    () => UserService.deleteUser(anne),
    () => UserService.deleteGroup('manager'),
    () => saveGroup({ ...groupForm(UserService.getGroupById('manager')), permissionIds: ['VENTE_CREER'] }),
  ])
    expect(change).toThrow(refusal);

  // With a second active manager, the change refused before goes through.
  UserService.createUser({ nom: 'Morel', prenom: 'Luc', groupeId: 'manager' });
  await press('Modifier');
  await read('Utilisateur modifié avec succès');
  expect(record(anne).actif).toBe(false);
});

test('without its device the register shows its operators, and says that it can’t store a change', async () => {
  expectConsole('Realm est fermé, réinitialisation...');
  // The device is lost before the page opens, so the list has to be shown without it.
  await register.loseDevice();
  open();
  fireEvent.click(screen.getByText('Durand Anne'));
  type('Prénom', 'Hannah');
  await press('Modifier');
  await screen.findByText(/^La caisse ne peut rien enregistrer pour l'instant/);
  await press('OK');
  // Once the store is back, the form still open is saved again, with the first name typed before
  // the failure.
  await RealmService.init();
  await press('Modifier');
  await read('Utilisateur modifié avec succès');
  expect(record(anne).prenom).toBe('Hannah');
});

test('a PIN is never shown, stays unless it is changed, and can be taken away', async () => {
  // Luc is needed as a second manager, as Anne could not be made inactive if she were the last
  // one.
  UserService.createUser({ nom: 'Morel', prenom: 'Luc', groupeId: 'manager' });
  open();
  fireEvent.click(screen.getByText('Durand Anne'));
  expect(screen.getByLabelText<HTMLInputElement>(/^PIN/).value).toBe('');
  expect(screen.queryByText('Badge Dallas')).toBeNull();
  fireEvent.click(screen.getByLabelText('Utilisateur actif'));
  await press('Modifier');
  await read('Utilisateur modifié avec succès');
  // The PIN field was left empty, which must not be taken for a wish to remove the PIN.
  expect(record(anne)).toMatchObject({ pin: '4711', actif: false });

  fireEvent.click(screen.getByText('Durand Anne (inactif)'));
  await press('Supprimer le PIN');
  await press('Supprimer');
  // Confirming the removal has touched only the form; the record loses its PIN with the save that
  // follows.
  expect(record(anne).pin).toBe('4711');
  await press('Modifier');
  await read('Utilisateur modifié avec succès');
  expect(record(anne).pin).toBeNull();

  // The back office may set one while the form is open.
  fireEvent.click(screen.getByText('Durand Anne (inactif)'));
  // The form was opened without a PIN and its PIN is left alone, so saving must keep the newly
  // stored 2580.
  UserService.updateUser(anne, { pin: '2580' });
  await press('Modifier');
  await read('Utilisateur modifié avec succès');
  expect(record(anne).pin).toBe('2580');
});

test('whoever has lost the right to manage operators changes nothing on a page left open', async () => {
  open();
  fireEvent.click(screen.getByText('Durand Anne'));
  // Luc has to come first: moving Anne out of 'manager' would be refused while she is the last one
  // there.
  UserService.createUser({ nom: 'Morel', prenom: 'Luc', groupeId: 'manager' });
  UserService.changeUserGroup(anne, 'caissier');
  await press('Modifier');
  await read("Vous n'avez pas les permissions nécessaires pour accéder à cette fonctionnalité.");
  expect(record(anne).groupeId).toBe('caissier');
});

test('a card is bound to the operator whose dialog is open, and to nobody once it has closed', async () => {
  // Collects the cards that reach the ordinary listener, which tells them apart from a card taken
  // by an enrolment.
  const heard: string[] = [];
  await NfcService.startListening((cardId) => heard.push(cardId));
  open();
  fireEvent.click(screen.getByText('Durand Anne'));
  await press('Associer une carte NFC');
  await screen.findByText('Approchez la carte NFC à associer');
  await press('Annuler');
  // The card is laid again at each attempt, as the listener may not hear cards at once after the
  // dialog has closed. The bytes 0x04 and 0xa1 arrive as '04A1', two capital hex digits for each.
  await waitFor(() => {
    cardReader.lay(0x04, 0xa1);
    expect(heard).toContain('04A1');
  });
  expect(record(anne).nfcCardId).toBeNull();

  // Emptied so that the later check proves the enrolled card never reached the listener.
  heard.length = 0;
  fireEvent.click(screen.getByText('Durand Anne'));
  await press('Associer une carte NFC');
  // Waits until the reader has its prompt; a card laid earlier could come before the read has
  // begun.
  await waitFor(() => expect(cardReader.prompt).toBeDefined());
  cardReader.lay(0x04, 0xb2);
  await read('Carte NFC associée (04B2)');
  expect(record(anne).nfcCardId).toBe('04B2');
  expect(heard).toEqual([]);
  // The first press is on the button of the field and the second on the confirmation, which is
  // then the last match on the page.
  await press('Supprimer');
  await screen.findByText('Dissocier la carte NFC');
  await press('Supprimer');
  expect(record(anne).nfcCardId).toBeNull();
  await NfcService.stopListening();
});

test("another operator's badge is refused by that operator's name", async () => {
  // Has to be set before the page opens, because the page asks for its readers only when it is
  // mounted.
  ConfigurationManagerService.updateConfiguration('dallas_badge_enabled', 'true');
  const { id } = UserService.createUser({ nom: 'Morel', prenom: 'Luc' });
  UserService.setDallasBadge(id, '1F09');
  open();
  fireEvent.click(screen.getByText('Durand Anne'));
  await press('Associer un badge');
  // The badge arrives as key presses ended by Enter. The refusal shows that QLB1f09 is matched
  // with the stored 1F09, so the leading QLB and the case of the letters do not count.
  for (const key of [...'QLB1f09', 'Enter']) fireEvent.keyDown(document.activeElement!, { key });
  await read('Ce badge est déjà associé à Luc Morel');
  expect(record(anne).dallasBadgeId).toBeNull();
});

test('while the back office manages the operators only cards and badges can be changed', async () => {
  act(() => ConfigAuthorityService.setCatalogLocked(true));
  open();
  await press('Ajouter');
  expect(screen.queryByRole('dialog')).toBeNull();
  fireEvent.click(screen.getByText('Durand Anne'));
  expect(screen.getByLabelText<HTMLInputElement>('Nom *').readOnly).toBe(true);
  await press('Modifier');
  expect(await screen.findAllByText('Action désactivée : catalogue géré par le back-office')).toHaveLength(2);
  // No modification date means that the press on the save button wrote nothing.
  expect(record(anne).dateModification).toBeNull();
  // Enrolling still starts under the lock, as MarkerField does not depend on it.
  await press('Associer une carte NFC');
  await screen.findByText('Approchez la carte NFC à associer');
  act(() => ConfigAuthorityService.setCatalogLocked(false));
});
