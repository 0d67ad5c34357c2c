// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { ticketActions } from '../../cart/ticketActions';
import { DefaultConfigService } from '../../data/DefaultConfigService';
import { RealmService } from '../../data/RealmService';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { AuthService } from '../../operators/AuthService';
import { UserInitializationService } from '../../operators/UserInitializationService';
import { UserService } from '../../operators/UserService';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { ThemeProvider } from '../../ui/theme/ThemeProvider';
import { TicketProvider } from '../start/TicketProvider';
import { useActionRailConfig } from './useActionRailConfig';

let register: TestRegister;
// The order counts: the register must be there before anything is stored in it, and the users must
// exist before the first of them can be logged in.
beforeAll(async () => {
  register = await freshRegister();
  DefaultConfigService.initializeDefaultConfigurations();
  await UserInitializationService.initializeDefaultUserData();
  await AuthService.login(UserService.getAllUsers()[0]!);
});
afterAll(async () => {
  cleanup();
  await register.close();
});

it('follows the settings, the discounts and the cart', () => {
  // Set before the hook first renders, since the window decides isTablet, which bears on the cash
  // session tile.
  window.innerWidth = 1280;
  window.innerHeight = 800;
  const { result } = renderHook(useActionRailConfig, {
    wrapper: ({ children }) => (
      <ThemeProvider>
        <TicketProvider>{children}</TicketProvider>
      </ThemeProvider>
    ),
  });
  // Keeps what follows the colon, so 'system:search' reads 'search'; the order of the tiles is
  // compared as well.
  const tiles = () => result.current.shortcuts.map(({ key }) => key.split(':')[1]).join(' ');
  expect(result.current).toMatchObject({ active: true, side: 'right', canConfigure: true });
  expect(tiles()).toBe('search open_drawer reprint_last toggle_order_type');

  const now = new Date();
  // All changes are made within one act, so that the hook has rendered with them before the next
  // expectation.
  act(() => {
    const realm = RealmService.getRealm();
    realm.write(() =>
      realm.create('Remise', {
        id: 'happy',
        libelle: 'Happy hour',
        type: 'pourcentage',
        valeur: 20,
        actif: true,
        ordre: 0,
        dateCreation: now,
        dateModification: now,
      }),
    );
    saveRealmConfig(
      'cashier_action_rail',
      JSON.stringify([
        { type: 'remise', remiseId: 'happy' },
        { type: 'system', action: 'catalog_edit' },
      ]),
    );
    saveRealmConfig('cash_drawer_mode', 'facultatif');
    saveRealmConfig('ticket_position', 'left');
  });
  expect(result.current.side).toBe('left');
  // The discount is stored but not shown, as the cart is still empty. The cash session tile is not
  // among the stored entries, yet it appears once the drawer mode is set.
  expect(tiles()).toBe('catalog_edit cash_session');

  act(() => {
    ticketActions.addItem({ id: 'cafe', prix: 4.5 });
  });
  // With an article in the cart the discount takes its stored place, ahead of the catalogue tile.
  expect(tiles()).toBe('happy catalog_edit cash_session');
});
