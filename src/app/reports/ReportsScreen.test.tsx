// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { printedText } from '../../../fakes/printer/printedText';
import { startNetworkPrinter } from '../../../fakes/printer/startNetworkPrinter';
import { CashSessionService } from '../../cash_session/CashSessionService';
import { RealmService } from '../../data/RealmService';
import { AuthService } from '../../operators/AuthService';
import { UserInitializationService } from '../../operators/UserInitializationService';
import { UserService } from '../../operators/UserService';
import { AroundScreen } from '../../testing/AroundScreen';
import { addPrinter } from '../../testing/addPrinter';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { resizeWindow } from '../../testing/resizeWindow';
import { sellExampleDay } from '../../testing/sellExampleDay';
import { sellVente } from '../../testing/sellVente';
import { writeSettings } from '../../testing/writeSettings';
import { ReportsScreen } from './ReportsScreen';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  // Only `Date` is faked, so real timers go on and the `findBy` queries can wait. The clock stands
  // still on a Wednesday evening, from which the periods expected below follow.
  vi.useFakeTimers({ now: new Date('2025-03-05T20:00'), toFake: ['Date'] });
  resizeWindow(1280, 800);
});
// The screen is unmounted first, so that nothing drawn still reads from a register that is being
// closed.
afterEach(async () => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
  await AuthService.logout();
  await register.close();
});

/**
 * Creates another operator at each call, also within one test. The login comes before the drawing,
 * as the screen depends on who is logged in.
 */
async function enter(groupeId = 'manager') {
  await AuthService.login(UserService.createUser({ nom: 'Rochat', prenom: 'Claire', groupeId }));
  render(<ReportsScreen />, { wrapper: AroundScreen });
}
/**
 * `queryAllByRole` gives an empty list where nothing is offered, which the last case of the next
 * test needs; the navigation itself must still be there.
 */
const listed = () =>
  within(screen.getByRole('navigation'))
    .queryAllByRole('button')
    .map((entry) => entry.ariaLabel);
/**
 * `findButton` throws when there is no such button, so each press also checks that the button is
 * there.
 */
const press = (name: string) => fireEvent.click(findButton(name));

test('a register lists the reports that it has use for, to those who may see them', async () => {
  await enter();
  const always = [
    'Dashboard',
    'Rapports de Clôture',
    'Rapport de Ventes',
    'Articles Vendus',
    'Performance Caissiers',
  ];
  expect(listed()).toEqual(always);
  cleanup();
  // A comment on a sale with `codecaisse` 0 does not bring the notes report into the list: only
  // the cash sessions are added below. The later sale, which leaves `codecaisse` to the helper,
  // does.
  sellVente({ codecaisse: 0, commentaire: 'Anniversaire' });
  writeSettings({ cash_drawer_mode: 'facultatif' });
  await enter();
  expect(listed()).toEqual([...always, 'Sessions de caisse']);
  // The screen stays mounted, so the list must follow the window by itself: at this size the cash
  // sessions go, although the setting still stands.
  resizeWindow(900, 540);
  expect(listed()).toEqual(always);
  cleanup();
  sellVente({ commentaire: 'Sans gluten' });
  await enter();
  expect(listed()).toContain('Commentaires de ticket');
  cleanup();
  await enter('caissier');
  expect(listed()).toEqual([]);
  expect(screen.getByText('Accès Refusé')).toBeTruthy();
});

test('the closing journal is generated on demand, printed, and gone with its period', async () => {
  sellExampleDay();
  writeSettings({ code_caisse: '3' });
  const printer = await startNetworkPrinter();
  addPrinter('caisse', printer);
  await enter();
  press('Rapports de Clôture');
  // Opening the report generates nothing yet; the journal comes only when asked for.
  expect(screen.getByText('Aucune donnée disponible')).toBeTruthy();
  press('Générer le rapport');
  // The business day runs from 05:00 to 04:59, so 20:00 on the 5th belongs to the day that began
  // that morning.
  await screen.findByText('JOURNAL DE CAISSE du 05.03.2025 05:00 au 06.03.2025 04:59');
  expect(screen.getByText('CAISSE: 3')).toBeTruthy();
  expect(screen.getAllByText('EUR 30.00 x 0.95 = 28.50 CHF')).toHaveLength(2);
  press('Imprimer');
  await screen.findByText('Rapport imprimé avec succès');
  expect(screen.queryByText('Impression en cours...')).toBeNull();
  // The job arrives as hex digits and has to become bytes before its text can be read.
  const [job] = await printer.ended(1);
  expect(printedText(Buffer.from(job!, 'hex'))).toContain('Genere par: Rochat Claire');
  await printer.stop();

  press('Période précédente');
  expect(screen.queryByText(/JOURNAL DE CAISSE/)).toBeNull();
  expect(() => findButton('Imprimer')).toThrow();

  // Nobody waits for the journal of a period that isn't wanted any more.
  press('Générer le rapport');
  // Leaves while the journal of the 4th is being generated and asks for that of the 5th; the one
  // that appears must belong to the period now chosen.
  press('Période suivante');
  press('Générer le rapport');
  await screen.findByText('JOURNAL DE CAISSE du 05.03.2025 05:00 au 06.03.2025 04:59');
});

test('a journal from midnight to midnight reads otherwise than that of a business day', async () => {
  await enter();
  press('Rapports de Clôture');
  // The week around Wednesday the 5th runs from Monday the 3rd to Sunday the 9th, and its title
  // carries no times.
  press('Semaine');
  press('Générer le rapport');
  await screen.findByText('JOURNAL DE CAISSE du 03.03.2025 au 09.03.2025');
});

test('two operators of one name have a block each in the journal, also once it is generated again', async () => {
  // Only the PIN differs, so the two can't be told apart by name, just by id.
  const [one, other] = ['1111', '2222'].map(
    (pin) => UserService.createUser({ nom: 'Durand', prenom: 'Anne', pin }).id,
  );
  const sell = (utilisateurId: string | undefined, totalTTC: number) =>
    sellVente({ utilisateurId, totalTTC, paiements: [{ montant: totalTTC, modePaiementId: 'carte' }] });
  sell(one, 20);
  sell(other, 30);
  await enter();
  press('Rapports de Clôture');
  press('Générer le rapport');
  await screen.findByText('JOURNAL DE CAISSE du 05.03.2025 05:00 au 06.03.2025 04:59');
  // The first operator now has 20 + 40 = 60, the other still 30. Blocks joined by name would show
  // 90 once instead. The screen is mounted, hence `act`.
  act(() => void sell(one, 40));
  press('Générer le rapport');
  await screen.findAllByText('60.00 CHF');
  expect(screen.getAllByText('Anne Durand')).toHaveLength(2);
});

test('what could not be read is an error, not a day without sales', async () => {
  expectConsole(
    'Erreur lors de la génération du rapport',
    'Erreur lors de la récupération de la configuration accounting_day_settings',
    'Erreur lors du calcul du rapport de ventes',
  );
  sellExampleDay();
  await enter();
  // Waits until the dashboard has its figures, so that the database is closed only after a
  // successful read.
  await screen.findByText('1304.50 CHF');
  press('Rapports de Clôture');
  RealmService.close();
  press('Générer le rapport');
  await screen.findByText("Le rapport n'a pas pu être chargé");
  expect(screen.queryByText('Rapport généré avec succès')).toBeNull();
  press('Rapport de Ventes');
  await screen.findByText(/Realm n'est pas initialisé/);
  // Without figures there must be nothing to print either.
  expect(() => findButton('Imprimer')).toThrow();
  // Opening the database again is not all: the report is then asked for once more by hand.
  await act(() => RealmService.init());
  press('Réessayer');
  await screen.findByText('434.83 CHF');
});

test('reports share their period, and print under the label that their figures were read for', async () => {
  sellExampleDay();
  // Lies in the month before, so that March has something to be compared with.
  sellVente({ dateCreation: new Date('2025-02-20T12:00'), totalTTC: 1043.6 });
  await enter();
  press('Rapport de Ventes');
  press('Mois');
  await screen.findByText('Comparé à février 2025');
  expect(screen.getByText('+25.7%')).toBeTruthy();
  press('Articles Vendus');
  await screen.findByText('BANQUET');
  // The month was chosen in the sales report and still holds in this one.
  expect(screen.getByText('mars 2025')).toBeTruthy();
  const printer = await startNetworkPrinter();
  addPrinter('caisse', printer);
  // Prints straight after changing the period, while the figures of March are still the ones read.
  // The slip must say March with its four articles, not April; the empty April appears on the
  // screen afterwards.
  press('Période suivante');
  press('Imprimer');
  const [job] = await printer.ended(1);
  expect(printedText(Buffer.from(job!, 'hex'))).toMatch(/mars 2025\s+Top 4 articles/);
  await printer.stop();
  await screen.findByText('Aucun article vendu pour cette période');
});

test('a closed cash session shows what was missing, and how it came to that', async () => {
  expectConsole('Aucune imprimante de caisse configuree');
  writeSettings({ cash_drawer_mode: 'obligatoire' });
  await enter();
  press('Sessions de caisse');
  expect(screen.getByText('Aucune session fermée pour le moment.')).toBeTruthy();
  // The sessions page is already open, so the closed session has to appear in it without being
  // opened anew.
  await act(async () => {
    // The float of 100 less the 20 taken out leaves 80.00 expected; 79.95 is counted, so the
    // difference is -0.05.
    await CashSessionService.ouvrirSession({ fondsParDevise: { CHF: { montant: 100 } } });
    await CashSessionService.enregistrerMouvement({ type: 'prelevement', codeDevise: 'CHF', montant: 20 });
    await CashSessionService.fermerSession({ comptages: { CHF: { montant: 79.95 } } });
  });
  expect(screen.getByText('05/03/2025 20:00')).toBeTruthy();
  expect(screen.getByText('Ecart')).toBeTruthy();
  press('Voir le detail de la session');
  // Searches the dialog alone, so that texts of the list behind it don't count.
  const dialog = within(screen.getByRole('dialog'));
  for (const text of [
    'Théorique : 80.00 CHF',
    'Compté : 79.95 CHF',
    'Écart : -0.05 CHF',
    'Prélèvement',
    '20.00 CHF',
  ])
    expect(dialog.getByText(text)).toBeTruthy();
  press('Réimprimer le récapitulatif');
  // This test adds no printer, so printing again has to end in a message to the operator.
  await waitFor(() => expect(screen.getByText('Aucune imprimante de caisse configurée')).toBeTruthy());
});

test('of years of cash sessions so many are drawn as one has scrolled to', async () => {
  writeSettings({ cash_drawer_mode: 'obligatoire' });
  const realm = RealmService.getRealm();
  realm.write(() => {
    for (let i = 0; i < 60; i++) {
      // Days beyond the end of January roll over: the 32nd is 1 February and the 60th is 1 March,
      // so each session has a day of its own.
      const date = new Date(2025, 0, i + 1);
      const times = { dateOuverture: date, dateFermeture: date };
      realm.create('SessionCaisse', { id: `${i}`, statut: 'fermee', codeCaisse: 1, ...times });
    }
  });
  await enter();
  press('Sessions de caisse');
  const rows = () => screen.getAllByLabelText('Voir le detail de la session');
  // Ten of the sixty are held back until somebody scrolls.
  expect(rows()).toHaveLength(50);
  const list = rows()[0]!;
  // jsdom lays nothing out, so no box really scrolls. Each ancestor of the row is therefore moved
  // and told of it, whichever of them the list listens to.
  for (let box = list.parentElement; box; box = box.parentElement) {
    box.scrollTop = 10;
    fireEvent.scroll(box);
  }
  expect(rows()).toHaveLength(60);
  expect(screen.getByText('01/01/2025 00:00')).toBeTruthy();
});
