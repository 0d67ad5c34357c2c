// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { ThemeProvider } from '../theme/ThemeProvider';
import { GroupIndexSettings } from './GroupIndexSettings';
import { SettingsList } from './SettingsList';
import { SettingsScreenHeader } from './SettingsScreenHeader';

/**
 * All tests here share one register, so a test that changes its state has to put it back, as the
 * first one does with the catalogue lock.
 */
let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
});
afterAll(() => register.close());
// Without this, buttons of an earlier test would still be on the page and be found by the next
// one's queries.
afterEach(cleanup);

test('the header says that the back office manages the catalogue as soon as it does', () => {
  render(<SettingsScreenHeader title="Articles" showCatalogLock />, { wrapper: ThemeProvider });
  expect(screen.queryByText('Géré par le back-office')).toBeNull();
  // The lock changes outside React: `act` lets the mounted badge render again before the next line
  // looks for it.
  act(() => ConfigAuthorityService.setCatalogLocked(true));
  fireEvent.click(screen.getByRole('button', { name: 'Géré par le back-office' }));
  fireEvent.click(screen.getByRole('button', { name: 'OK' }));
  expect(screen.queryByRole('dialog')).toBeNull();
  // Also leaves the catalogue unlocked for the tests that follow.
  act(() => ConfigAuthorityService.setCatalogLocked(false));
  expect(screen.queryByText('Géré par le back-office')).toBeNull();
});

test('the header leads back only where it was given a way', () => {
  const onBack = vi.fn();
  const crumbs = [{ label: 'Paramètres' }, { label: 'TVA', onPress: onBack }];
  const { rerender } = render(<SettingsScreenHeader title="Taux" onBack={onBack} breadcrumb={crumbs} />, {
    wrapper: ThemeProvider,
  });
  // `onBack` without `showBackButton` gives no back button, and the crumb without `onPress` is no
  // button either, so of everything drawn only 'TVA' is left.
  expect(screen.getAllByRole('button').map((button) => button.textContent)).toEqual(['TVA']);
  rerender(<SettingsScreenHeader title="Taux" onBack={onBack} showBackButton />);
  fireEvent.click(screen.getByRole('button', { name: 'Retour' }));
  // The crumb 'TVA' shares this spy but was never pressed, so the one call is the back button's.
  expect(onBack).toHaveBeenCalledOnce();
});

test('a row can be pressed unless it is disabled, and says when it is inactive', () => {
  const open = vi.fn();
  render(
    <SettingsList>
      <SettingsList.Row title="Café" onPress={open} />
      <SettingsList.Row title="Thé" onPress={open} isDisabled />
      <SettingsList.Row title="Sirop" isInactive inactiveLabel="Inactif" />
    </SettingsList>,
    { wrapper: ThemeProvider },
  );
  expect(screen.getByText('Sirop (inactif)')).toBeTruthy();
  // Both rows share one spy and both are clicked: a single call means that one of them ignored its
  // press.
  for (const title of ['Café', 'Thé']) fireEvent.click(screen.getByText(title));
  expect(open).toHaveBeenCalledOnce();
});

test('an index entry takes its own press, else the page does', () => {
  const own = vi.fn();
  const page = vi.fn();
  const items = [
    { id: 'printers', title: 'Imprimantes', icon: 'print-outline', onPress: own },
    { id: 'display', title: 'Afficheur', icon: 'tv-outline' },
  ];
  render(<GroupIndexSettings title="Périphériques" items={items} onSelect={page} />, {
    wrapper: ThemeProvider,
  });
  for (const name of ['Imprimantes', 'Afficheur']) fireEvent.click(screen.getByRole('button', { name }));
  expect(own).toHaveBeenCalledOnce();
  // The display has no `onPress`, so its id goes to `onSelect`. The printers must not appear here:
  // an entry's own press replaces the page's, it doesn't come on top of it.
  expect(page.mock.calls).toEqual([['display']]);
});
