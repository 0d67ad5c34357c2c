// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { InitializationService } from '../../data/InitializationService';
import { DeviseService } from '../../data/money/DeviseService';
import { RealmService } from '../../data/RealmService';
import type { SettingKey } from '../../data/settings/SETTINGS';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { addPrinter } from '../../testing/addPrinter';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { loseNextAnswer } from '../../testing/loseNextAnswer';
import { sellVente } from '../../testing/sellVente';
import { writeSettings } from '../../testing/writeSettings';
import { CaisseSettings } from './CaisseSettings';

/**
 * Made anew for each test, so settings, printers and sales of one test don't reach the next.
 */
let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  cleanup();
  await register.close();
});

const open = () => render(<CaisseSettings />, { wrapper: AroundScreen });
/**
 * Reads what is stored, not what the page shows, so a test can tell a message of success from an
 * actual change.
 */
const setting = (cle: SettingKey) => ConfigurationManagerService.getConfiguration(cle);
const press = (name: string) => fireEvent.click(findButton(name));
const typeIn = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
/**
 * The options are looked for only after the click on the field, and with a wait, since the list
 * has to open first.
 */
const choose = async (field: string, option: string) => {
  fireEvent.click(screen.getByRole('combobox', { name: field }));
  fireEvent.click(await screen.findByRole('option', { name: option }));
};

// The switch starts on, so the first click turns it off and the second on again. Each message is
// awaited before going on, which keeps the two saves from overlapping.
test('receipts print by themselves unless that is switched off, in one row', async () => {
  open();
  fireEvent.click(screen.getByRole('switch'));
  await screen.findByText('Impression automatique du ticket désactivée');
  fireEvent.click(screen.getByRole('switch'));
  await screen.findByText('Impression automatique du ticket activée');
  const rows = RealmService.getRealm().all('Configuration').where({ cle: 'auto_print_ticket' }).toArray();
  // An array must match in length too, so this also proves that the second save changed the
  // existing row instead of adding one.
  expect(rows).toMatchObject([{ valeur: 'true', type: 'boolean', categorie: 'caisse' }]);
});

test('the row shows where receipts print, also when a choice couldn’t be stored', async () => {
  expectConsole("Erreur lors de la définition de l'imprimante");
  addPrinter('Bar', { host: '127.0.0.1', port: 1 });
  // This printer is inactive, which leaves Bar as the only active one; the row names Bar before
  // anything was chosen. The inactive one can still be picked.
  addPrinter('Comptoir', { host: '127.0.0.1', port: 1 }, { actif: false });
  open();
  await screen.findByText('Code: 1 - Devise: CHF');
  // A function, so the text is read afresh at each check and not kept from before the choice.
  const row = () => screen.getByRole('button', { name: 'Imprimante de Caisse' }).textContent;
  expect(row()).toContain('Bar');
  const { database } = platform;
  // Kept so that it can be put back below; in between, any write throws as it would on a full
  // disk.
  const { write } = database;
  database.write = () => {
    throw new Error('database or disk is full');
  };
  press('Imprimante de Caisse');
  fireEvent.click(screen.getByRole('radio', { name: 'Comptoir' }));
  await screen.findByText(/Le disque de cette machine est plein/);
  database.write = write;
  expect(row()).toContain('Bar');
  // The picker is still open after the failure, so the second try needs no press on the row.
  fireEvent.click(screen.getByRole('radio', { name: 'Comptoir' }));
  await screen.findByText('Imprimante de caisse définie: Comptoir');
  expect(row()).toContain('Comptoir');

  // Written straight to the settings, past the page, to stand for a choice made by the back
  // office. It wins over the Comptoir chosen just before, and a further choice on the register is
  // refused.
  writeSettings({ imprimante_ticket_id: 'Bar' });
  press('Imprimante de Caisse');
  fireEvent.click(screen.getByRole('radio', { name: 'Comptoir' }));
  await screen.findByText("Le back-office a choisi l'imprimante de cette caisse : Bar");
  expect(row()).toContain('Bar');
});

// Rates are relative to the default currency, so changing the default has to convert them. With
// EUR at 0.95 to the franc, the franc becomes 1 / 0.95 = 1.0526, rounded to 1.05, and EUR becomes
// 1.
test('the register gets a number of its own and counts in another currency, at the same worth', async () => {
  open();
  await screen.findByText('Code: 1 - Devise: CHF');
  const rates = () => DeviseService.getAllDevises().map(({ code, tauxChange }) => [code, tauxChange]);
  expect(rates()).toEqual([
    ['CHF', 1],
    ['EUR', 0.95],
  ]);
  press('Paramètres Généraux');
  // Three inputs fail for three reasons: blank, not only digits, and zero. '00' shows that the
  // number counts and not the spelling.
  for (const [code, mistake] of [
    [' ', 'Le code caisse est obligatoire'],
    ['1a', 'Le code caisse doit contenir uniquement des chiffres'],
    ['00', 'Le code 0 est réservé aux tickets en attente. Choisissez un autre code.'],
  ] as const) {
    typeIn('Code caisse *', code);
    press('Sauvegarder');
    await screen.findByText(mistake);
  }
  // None of the refused codes got as far as the store.
  expect(setting('code_caisse')).toBe('1');
  // The spaces are dropped but the leading zeros stay, so the code is kept as text: ' 007 '
  // becomes 007, not 7.
  typeIn('Code caisse *', ' 007 ');
  await choose('Devise par défaut', 'Euro');
  press('Sauvegarder');
  await screen.findByText('Code: 007 - Devise: EUR');
  expect(rates()).toEqual([
    ['CHF', 1.05],
    ['EUR', 1],
  ]);
});

test('a number from the back office and the currency of stored sales stay', async () => {
  // Has to be set before the page opens, so that the first render already finds the code locked.
  await platform.keyValue.set('@quillora_code_caisse_cloud_locked', '1');
  // 0 is refused when typed by hand, but here it comes from the back office and must stay. DE is a
  // country that the page doesn't recognise and shows as such.
  writeSettings({ code_caisse: '0', devise_defaut: 'EUR', pays: 'DE' });
  // One stored sale is enough to fix the currency.
  sellVente({});
  open();
  await screen.findByText('Code: 0 (Sorvak Cloud) - Devise: EUR');
  press('Paramètres Généraux');
  expect(screen.getByDisplayValue('Pays non reconnu (DE)')).toBeTruthy();
  expect((screen.getByLabelText('Code caisse *') as HTMLInputElement).readOnly).toBe(true);
  expect(screen.getByText(/La devise ne peut plus être modifiée/)).toBeTruthy();
  // Saving with nothing changed must work even with code 0, and must not replace the locked values
  // with others.
  press('Sauvegarder');
  await screen.findByText('Paramètres sauvegardés');
  expect([setting('code_caisse'), setting('devise_defaut')]).toEqual(['0', 'EUR']);
});

test('the header of receipts is stored once it is right', async () => {
  writeSettings({ pays: 'CH' });
  open();
  press('Configuration En-tête');
  // A row with null only types and doesn't save, so the next save meets several inputs at once.
  // The bad email is typed before the country 'c', yet the country is reported first; once it is
  // 'fr', the email's turn comes. The texts stay in the form from row to row.
  const steps = [
    ["Nom de l'entreprise *", ' ', "Le nom de l'entreprise est obligatoire"],
    ["Nom de l'entreprise *", ' Café du Port', null],
    ['Email', 'info@cafe', null],
    ['Pays *', 'c', 'Le pays doit être un code à 2 lettres (ex: CH, FR)'],
    ['Pays *', 'fr', "L'adresse email n'est pas valide"],
    ['Email', 'info@cafe.example', null],
    ['Téléphone', '021/555', "Le numéro de téléphone n'est pas valide"],
    ['Téléphone', '+41 (21) 555-10', null],
    ['Numéro TVA', 'CHE-123 TVA', "Le numéro de TVA n'est pas valide (ex: CHE-123.456.789)"],
    ['Numéro TVA', 'CHE-123.456.789', "Configuration d'en-tête sauvegardée"],
  ] as const;
  for (const [field, text, answer] of steps) {
    typeIn(field, text);
    if (!answer) continue;
    press('Sauvegarder');
    await screen.findByText(answer);
    // The message is closed and gone before the next row, so an answer found later can't be a
    // leftover.
    press('OK');
    await waitFor(() => expect(screen.queryByText(answer)).toBeNull());
  }
  // The name keeps its leading space, while the country typed as 'fr' is stored as 'FR'. Fields
  // that were left alone come back as empty strings.
  expect(ConfigurationManagerService.getHeaderConfigurations()).toEqual({
    nom_entreprise: ' Café du Port',
    adresse_entreprise: '',
    telephone_entreprise: '+41 (21) 555-10',
    email_entreprise: 'info@cafe.example',
    site_web_entreprise: '',
    pays: 'FR',
    numero_tva: 'CHE-123.456.789',
    message_accueil: '',
  });
});

test('what was stored is called so also when the answer was lost', async () => {
  await InitializationService.initializeDefaults();
  writeSettings({ nom_entreprise: 'Café du Port', pays: 'CH' });
  open();
  press('Configuration En-tête');
  typeIn('Email', 'info@café-du-marché.fr');
  // Set just before the save because it applies to the next answer: the write goes through, but
  // the page doesn't hear of it.
  loseNextAnswer({ stored: true });
  press('Sauvegarder');
  // Initialising again lets the page find out what was really stored. act waits for this and for
  // the updates that follow from it.
  await act(async () => void (await RealmService.init()));
  await screen.findByText("Configuration d'en-tête sauvegardée");
  // The accented domain is accepted and stored as typed.
  expect(setting('email_entreprise')).toBe('info@café-du-marché.fr');
});

test('the accounting day starts when the operator says; a time that isn’t one is refused', async () => {
  // Hour 25 doesn't exist and minute 10 isn't among the quarters offered, so one value is invalid
  // and the other merely not in the list.
  writeSettings({ accounting_day_settings: '{"hour":25,"minute":10}' });
  open();
  press('Journée Comptable');
  press('Sauvegarder');
  await screen.findByText('Paramètres invalides');
  press('OK');
  // The field already shows 00 in place of 25, but only choosing it puts 0 into the state. The
  // example text then says 00:10, which shows that the minute was kept.
  await choose('Heures', '00');
  expect(screen.getByText(/commençant à 00:10.*au 03\.10\.2025 à 00:09/s)).toBeTruthy();
  await choose('Minutes', '30');
  press('Sauvegarder');
  await screen.findByText('Journée comptable configurée pour 00:30');
  // Compares only hour and minute, so other fields stored beside them don't matter.
  expect(JSON.parse(setting('accounting_day_settings')!)).toMatchObject({ hour: 0, minute: 30 });
});
