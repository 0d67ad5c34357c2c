// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { RealmService } from '../data/RealmService';
import { AuthService } from '../operators/AuthService';
import type { PermissionCode } from '../operators/PermissionCode';
import { UserInitializationService } from '../operators/UserInitializationService';
import { UserService } from '../operators/UserService';
import { AroundScreen } from '../testing/AroundScreen';
import { addArticle } from '../testing/addArticle';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { resizeWindow } from '../testing/resizeWindow';
import { SettingsScreen } from './SettingsScreen';

let register: TestRegister;

// The groups and permissions are written into the new register, so it must be there first. The
// window starts wide; the narrow test resizes it before rendering.
beforeEach(async () => {
  register = await freshRegister();
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  resizeWindow(1280, 800);
});
// The screen is unmounted first, so that it doesn't react to the logout or outlive the register it
// reads from.
afterEach(async () => {
  cleanup();
  await AuthService.logout();
  await register.close();
});

/**
 * The login comes before the render, so the screen's first render already has the operator whose
 * permissions filter the menu.
 */
async function enterAs(groupeId: string) {
  await AuthService.login(UserService.createUser({ nom: 'Durand', prenom: 'Anne', groupeId }));
  render(<SettingsScreen onResetData={async () => {}} />, { wrapper: AroundScreen });
}
/**
 * A function, so each use finds the navigation as it is now. The search is limited to it because
 * the same words also occur on the page.
 */
const menu = () => within(screen.getByRole('navigation'));
const title = () => screen.getAllByRole('heading')[0]!.textContent;
const press = (text: string) => fireEvent.click(screen.getByText(text));

test('a sub-page leads back to the page that led to it, and so does another choice in the menu', async () => {
  await enterAs('manager');
  fireEvent.click(menu().getByLabelText('Utilisateurs'));
  press('Gestion des Groupes');
  expect(title()).toBe('Gestion des groupes');
  // "Utilisateurs" is in the menu as well, so the link is looked for beside "Paramètres", within
  // the breadcrumb.
  fireEvent.click(within(screen.getByText('Paramètres').parentElement!).getByText('Utilisateurs'));
  expect(title()).toBe('Gestion des Utilisateurs');

  press('Gestion des Groupes');
  fireEvent.click(menu().getByLabelText('Système'));
  expect(title()).toBe('Paramètres Système');
  // Coming back shows the index and not the groups, because choosing an entry clears the open
  // sub-page.
  fireEvent.click(menu().getByLabelText('Utilisateurs'));
  expect(title()).toBe('Gestion des Utilisateurs');
});

test('a cashier finds an empty menu and no way around it', async () => {
  await enterAs('caissier');
  // With no menu entry left, the starting page is still the selected one, and its guard is what
  // refuses.
  expect(menu().queryAllByRole('button')).toEqual([]);
  expect(screen.getByText('Accès Refusé')).toBeTruthy();
});

/** Whether each page of the catalogue lets its record be changed, and a new one be made. */
test.each<[string, PermissionCode[], { change: boolean; create: boolean }]>([
  ['sees the catalogue changes nothing in it', [], { change: false, create: false }],
  ['may create articles changes none', ['ARTICLES_CREER'], { change: false, create: true }],
  ['may change articles creates none', ['ARTICLES_MODIFIER'], { change: true, create: false }],
])('who only %s', async (_, rights, expected) => {
  const realm = RealmService.getRealm();
  // The group's permissions are replaced before the login, so the operator has exactly
  // ARTICLES_VOIR and the rights of this row.
  realm.write(() => {
    const groupe = realm.find('GroupeUtilisateur', 'responsable')!;
    groupe.permissions = ['ARTICLES_VOIR', ...rights].map((id) => realm.find('Permission', id)!);
    realm.create('Famille', { id: 'vins', libelle: 'VINS' });
    const numbers = { choixMin: 0, choixMax: 1, forcerPrix: false };
    realm.create('GroupeOptions', {
      ...{ id: 'cuisson', libelle: 'CUISSON', actif: true, dateCreation: new Date() },
      ...numbers,
    });
  });
  addArticle('MERLOT', 38);
  await enterAs('responsable');
  // Groups start folded; this press makes the pages under it reachable in the menu.
  fireEvent.click(menu().getByLabelText('Produits'));
  // Tells whether a press opened a dialog, and closes it again so the next press starts without
  // one. If none opened, the refusal must be on the screen: getAllByText throws otherwise, so a
  // button that does nothing fails the test.
  const opens = (button: HTMLElement) => {
    fireEvent.click(button);
    const isOpen = screen.queryByRole('dialog') !== null;
    if (isOpen) fireEvent.click(screen.getByRole('button', { name: 'Annuler' }));
    else screen.getAllByText(/^Vous n'avez pas les permissions/);
    return isOpen;
  };
  for (const [page, record, add] of [
    ['Articles', 'MERLOT', 'Ajouter un article'],
    ["Groupes d'options", 'CUISSON', 'Nouveau'],
    ['Familles', 'VINS', 'Ajouter'],
  ] as const) {
    fireEvent.click(menu().getByLabelText(page));
    const found = {
      change: opens(screen.getByText(record)),
      create: opens(screen.getByRole('button', { name: add })),
    };
    // The page's name is compared too, so that a failure says which of the three pages it was.
    expect([page, found]).toEqual([page, expected]);
  }
});

test('on a narrow window the menu shows icons, opens over the page and closes with a choice', async () => {
  resizeWindow(768, 1024);
  await enterAs('manager');
  expect(menu().queryByText('Système')).toBeNull();
  fireEvent.click(menu().getByLabelText('Paramètres'));
  fireEvent.click(menu().getByText('Système'));
  expect(title()).toBe('Paramètres Système');
  // The labels go only once the menu has folded, which takes a moment, hence the wait.
  await waitFor(() => expect(menu().queryByText('Système')).toBeNull());
});
