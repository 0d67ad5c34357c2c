// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { DefaultConfigService } from '../../data/DefaultConfigService';
import { loadRealmConfig } from '../../data/loadRealmConfig';
import { RealmService } from '../../data/RealmService';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { AuthService } from '../../operators/AuthService';
import { UserInitializationService } from '../../operators/UserInitializationService';
import { UserService } from '../../operators/UserService';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { drawnComponents } from '../../testing/drawnComponents';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { resizeWindow } from '../../testing/resizeWindow';
import { CatalogEditModeProvider } from '../catalogue/edit/CatalogEditModeProvider';
import { ActionRail } from '../screen/ActionRail';
import { TicketProvider } from '../start/TicketProvider';

let register: TestRegister;
// Each test changes the configuration or the users, so each gets a register of its own. It must be
// open before the defaults are written, and the default users must exist before the first of them
// can log in.
beforeEach(async () => {
  register = await freshRegister();
  DefaultConfigService.initializeDefaultConfigurations();
  await UserInitializationService.initializeDefaultUserData();
  await AuthService.login(UserService.getAllUsers()[0]!);
  resizeWindow(1280, 800);
  const realm = RealmService.getRealm();
  const dates = { dateCreation: new Date(), dateModification: new Date() };
  // The only discount on record, 10% off.
  realm.write(() => {
    realm.create('Remise', {
      ...{ id: 'staff', libelle: 'Personnel', type: 'pourcentage', valeur: 10, actif: true, ordre: 1 },
      ...dates,
    });
  });
  // Two of the four entries can't be offered: no discount has the id 'old', and the order type
  // needs the takeaway mode that is switched off below. The tests check that arranging the rail
  // keeps them.
  saveRealmConfig(
    'cashier_action_rail',
    '[{"type":"system","action":"search"},{"type":"remise","remiseId":"staff"},{"type":"remise","remiseId":"old"},{"type":"system","action":"toggle_order_type"}]',
  );
  saveRealmConfig('takeaway_mode_enabled', 'false');
  render(
    <AroundScreen>
      <TicketProvider>
        <CatalogEditModeProvider>
          <ActionRail isOpen onOpenFloorPlan={() => {}} onSeparer={() => {}} />
        </CatalogEditModeProvider>
      </TicketProvider>
    </AroundScreen>,
  );
});
// The screen is unmounted first, so nothing drawn still depends on the register when it closes.
// The ticket store is shared by the tests and has to be reset by hand.
afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  await register.close();
});

/**
 * Each click has its own awaited `act`, so what it sets off is drawn before the next button is
 * looked up; 'Ajouter' may only then be found.
 */
const press = async (...names: readonly string[]) => {
  for (const name of names) await act(async () => void fireEvent.click(findButton(name)));
};
/**
 * Five pieces at 4, so 20 for each call. The tax rate is needed again to remove the line.
 */
const add = () =>
  act(() => void ticketActions.addItem({ id: 'café', nom: 'café', prix: 4 }, 5, null, { tauxTva: 8.1 }));

test('a discount is there while it has something to take off, and goes with a cart that is emptied', async () => {
  // With an empty cart the discount has nothing to take off.
  expect(screen.queryByText('Personnel')).toBeNull();
  add();
  expect(screen.getByText('-10%')).toBeTruthy();
  // The second call raises the cart from 20 to 40. The discount was already on offer, so the rail
  // has no reason to be drawn again.
  expect(drawnComponents(add)).not.toContain('CashierActionRail');
  await press('Personnel');
  // 40 less 10%.
  expect(ticketStore.getSnapshot()).toMatchObject({ total: 36, remiseGlobale: { libelle: 'Personnel' } });
  // This was the only line, so the cart is now empty and the discount goes with it: the next five
  // pieces cost the full 20.
  act(() => ticketActions.removeItem('café', 8.1));
  add();
  expect(ticketStore.getSnapshot()).toMatchObject({ total: 20, remiseGlobale: null });
});

test('the rail is arranged: what is unknown or not offered now survives, and a failure loses nothing', async () => {
  // The failed save below reports this message, which is announced here as expected.
  expectConsole("Enregistrement du rail d'actions impossible");
  // Kept as text, to show after the failure that not a character has changed.
  const stored = loadRealmConfig('cashier_action_rail');
  const chosen = () => screen.getAllByLabelText('Retirer').length;
  await press('Ajouter');
  expect(screen.getByText('Indisponible : mode à emporter désactivé')).toBeTruthy();
  // All four stored entries are listed, also the two that can't be offered.
  expect(chosen()).toBe(4);
  // Search is taken out, the drawer added and search added again: 4, 3, 4, then 5 entries, with
  // search now at the end.
  for (const name of ['Recherche', 'Tiroir', 'Recherche'])
    await act(async () => void fireEvent.click(screen.getByRole('checkbox', { name })));

  const { write } = platform.database;
  // Replaced by hand, so it must also be put back by hand before the second save.
  platform.database.write = () => {
    throw new Error('disk full');
  };
  await press('Enregistrer');
  platform.database.write = write;
  // The dialog is still open with all five choices, so the same arrangement can be saved again.
  expect(chosen()).toBe(5);
  expect(loadRealmConfig('cashier_action_rail')).toBe(stored);

  await press('Enregistrer');
  expect(screen.queryByText('Ma barre')).toBeNull();
  // The entries that weren't touched keep their order, including the unknown discount; the two
  // that were added follow in the order of the clicks.
  expect(loadRealmConfig('cashier_action_rail')).toBe(
    '[{"type":"remise","remiseId":"staff"},{"type":"remise","remiseId":"old"},{"type":"system","action":"toggle_order_type"},{"type":"system","action":"open_drawer"},{"type":"system","action":"search"}]',
  );
});

test('who takes over with a badge gets neither the open dialog of the rail nor a catalogue that is being changed', async () => {
  // The rail is already drawn, so the change runs in `act` to let it redraw with this single
  // entry.
  act(() => saveRealmConfig('cashier_action_rail', '[{"type":"system","action":"catalog_edit"}]'));
  // The first press starts the editing of the catalogue, the second opens the dialog of the rail.
  await press('Éditer', 'Ajouter');
  expect(screen.getByText('Ma barre')).toBeTruthy();
  const manager = AuthService.getCurrentUser()!;
  const cashier = UserService.createUser({ nom: 'Durand', prenom: 'Anne', groupeId: 'caissier' });
  // Logs in over the manager without a logout in between, as a badge does.
  await act(async () => void (await AuthService.login(cashier)));
  expect(screen.queryByText('Ma barre')).toBeNull();

  // The manager's return shows that dialog and edit mode were ended by the change of user, not
  // just hidden from the cashier.
  await act(async () => void (await AuthService.login(manager)));
  expect(screen.queryByText('Ma barre')).toBeNull();
  expect(findButton('Éditer').getAttribute('aria-pressed')).toBe('false');
});
