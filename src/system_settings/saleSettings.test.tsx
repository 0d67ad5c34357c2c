// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CashSessionService } from '../cash_session/CashSessionService';
import { loadRealmConfig } from '../data/loadRealmConfig';
import { platform } from '../platform/platform';
import { AroundScreen } from '../testing/AroundScreen';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { resizeWindow } from '../testing/resizeWindow';
import { writeSettings } from '../testing/writeSettings';
import { DisplaySection } from './DisplaySection';
import { FeaturesSection } from './FeaturesSection';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // 768 is the smallest width that useTabletPage takes for a tablet. The phone test narrows the
  // window itself.
  resizeWindow(768, 1024);
});
afterEach(async () => {
  // The screen is unmounted first, so that no component still listens to a register that is being
  // closed.
  cleanup();
  vi.restoreAllMocks();
  await register.close();
});

/**
 * A test that needs stored values or another width sets them before it calls this.
 */
const open = () =>
  render(
    <>
      <DisplaySection />
      <FeaturesSection />
    </>,
    { wrapper: AroundScreen },
  );
const COLUMNS = 'Nombre de colonnes boutons articles et écrans';
const ROWS = "Nombre de lignes de boutons d'écrans";
const DRAWER = 'Contrôle du fond de caisse';
/**
 * Looks inside the labelled group, because the same text, such as '4', may stand on a button of
 * another setting.
 */
const tagsOf = (group: string) => [...screen.getByLabelText(group).querySelectorAll('button')];
/**
 * Undefined when no button of the group is pressed.
 */
const chosen = (group: string) =>
  tagsOf(group).find((tag) => tag.getAttribute('aria-pressed') === 'true')?.textContent;
/**
 * A label that isn't there makes fireEvent throw, which ends the test at this point.
 */
const choose = (group: string, label: string) =>
  fireEvent.click(tagsOf(group).find(({ textContent }) => textContent === label)!);
const switchOf = (label: string) => screen.getByRole('switch', { name: label });
const isOn = (label: string) => switchOf(label).getAttribute('aria-checked') === 'true';

test('a choice is stored, and what others store shows at once', () => {
  open();
  expect([chosen(COLUMNS), chosen(ROWS), isOn("Afficher le prix sur les boutons d'articles")]).toEqual([
    '5',
    // As the sale shows them while nothing is stored.
    '4',
    true,
  ]);
  choose(COLUMNS, '7');
  fireEvent.click(screen.getByRole('radio', { name: 'Ticket à gauche' }));
  fireEvent.click(switchOf('Gestion des tables'));
  const stored = (['grid_columns', 'ticket_position', 'table_management_enabled'] as const).map(
    loadRealmConfig,
  );
  // Everything is stored as text: the column count as '7', and the switch, which was on before the
  // press, as 'false'.
  expect(stored).toEqual(['7', 'left', 'false']);
  expect(chosen(COLUMNS)).toBe('7');

  expect(screen.queryByText('Mode par défaut')).toBeTruthy();
  // Written past the screen, in act so that the components have rendered before the next line. A
  // stored '0' is no usable count of columns, so the screen falls back to the 5 that it shows when
  // nothing is stored.
  act(() => writeSettings({ grid_columns: '0', takeaway_mode_enabled: 'false' }));
  expect(chosen(COLUMNS)).toBe('5');
  expect(screen.queryByText('Mode par défaut')).toBeNull();
});

test('a setting that can’t be stored says so and shows what still holds', async () => {
  expectConsole('Erreur lors de la sauvegarde de grid_columns');
  open();
  // Fails one write, the one that the choice below sets off; later writes go through again.
  vi.spyOn(platform.database, 'write').mockImplementationOnce(() => {
    throw new Error('disk I/O error');
  });
  choose(COLUMNS, '7');
  await screen.findByText(/Impossible de sauvegarder la configuration: .*disk I\/O error/);
  expect(chosen(COLUMNS)).toBe('5');
});

test('on a phone the compact mode holds some settings, which come back after it', () => {
  resizeWindow(390, 844);
  writeSettings({ grid_rows: '4', cashier_compact_mode: 'true' });
  open();
  // The stored count of rows is 4, but the compact mode shows 2 and locks the buttons. The columns
  // stay free.
  expect([chosen(ROWS), tagsOf(ROWS)[0]!.disabled, tagsOf(COLUMNS)[0]!.disabled]).toEqual(['2', true, false]);
  fireEvent.click(screen.getByRole('button', { name: 'Information : Mode caisse compact' }));
  expect(screen.getByText(/^Sur mobile, affiche le ticket/)).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'OK' }));
  fireEvent.click(switchOf('Mode caisse compact'));
  // The 2 was shown without being stored, so the 4 is still there when the mode ends.
  expect([chosen(ROWS), loadRealmConfig('grid_rows')]).toEqual(['4', '4']);
  expect(screen.queryByText('Position du ticket')).toBeNull();
});

test('the count of the drawer stays on as long as a cash session is open', async () => {
  writeSettings({ cash_drawer_mode: 'obligatoire' });
  // An open session is what makes the first choice below fail.
  await CashSessionService.ouvrirSession({ fondsParDevise: { CHF: { montant: 100 } } });
  open();
  choose(DRAWER, 'Désactivé');
  expect(screen.getByText(/^Fermez la session de caisse en cours/)).toBeTruthy();
  // The refused choice leaves the stored mode alone, and the screen still shows it.
  expect(chosen(DRAWER)).toBe('Obligatoire');
  choose(DRAWER, 'Facultatif');
  // Going from obligatory to optional is allowed while the session is open; switching the count
  // off is not.
  expect(loadRealmConfig('cash_drawer_mode')).toBe('facultatif');
});
