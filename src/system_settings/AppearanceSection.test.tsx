// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { i18n } from '../i18n/i18n';
import { AroundScreen } from '../testing/AroundScreen';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { AppearanceSection } from './AppearanceSection';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  cleanup();
  // The tests share one i18n instance. Without this, the German chosen in the first would remain,
  // and the French texts expected in the second would not be found.
  await i18n.changeLanguage('fr');
  await register.close();
});

const open = () => render(<AppearanceSection />, { wrapper: AroundScreen });
const expectLanguage = (label: string) =>
  waitFor(() => expect(screen.getByRole('combobox').textContent).toContain(label));
async function chooseLanguage(label: string) {
  fireEvent.click(screen.getByRole('combobox'));
  // findBy waits for the option, which need not be there right after the click that opens the
  // list.
  fireEvent.click(await screen.findByRole('option', { name: label }));
}
const isOn = (mode: string) => screen.getByLabelText(mode).getAttribute('aria-checked') === 'true';

test('the chosen language and mode hold at once and after a restart', async () => {
  open();
  await chooseLanguage('🇩🇪 Deutsch');
  await screen.findByText('Sprache geändert: Deutsch');
  // The mode that is already on stays on.
  fireEvent.click(screen.getByLabelText('Dunkler Modus'));
  expect(isOn('Dunkler Modus')).toBe(true);
  fireEvent.click(screen.getByLabelText('Heller Modus'));
  expect(isOn('Heller Modus')).toBe(true);

  cleanup();
  await register.restart();
  // Back to French by hand, so that the German seen next can only come from what the register has
  // stored. The label 'Heller Modus' is German itself, so finding it shows that the texts have
  // followed.
  await i18n.changeLanguage('fr');
  open();
  await expectLanguage('🇩🇪 Deutsch');
  await waitFor(() => expect(isOn('Heller Modus')).toBe(true));
});

test("the device's language is followed until one is chosen, be it the same", async () => {
  open();
  await expectLanguage('🌐 Langue système');
  // French is already spoken here, yet choosing it counts: it ends the following of the device, so
  // a message appears and the select names French.
  await chooseLanguage('🇫🇷 Français');
  await screen.findByText('Langue modifiée : Français');
  await expectLanguage('🇫🇷 Français');
  await chooseLanguage('🌐 Langue système');
  await screen.findByText('Détection automatique');
  await expectLanguage('🌐 Langue système');
});
