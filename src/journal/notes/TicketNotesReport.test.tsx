// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { ReportPeriodProvider } from '../../reports/period/ReportPeriodProvider';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { resizeWindow } from '../../testing/resizeWindow';
import { sellVente } from '../../testing/sellVente';
import { buildTicketNotesFilter, type NotesSearch } from './buildTicketNotesFilter';
import { TicketNotesReport } from './TicketNotesReport';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // Only Date is faked. Timers stay real, because waitFor and the delayed search need them to run
  // on.
  vi.useFakeTimers({ now: new Date('2025-03-05T20:00'), toFake: ['Date'] });
  resizeWindow(1280, 800);
});
afterEach(async () => {
  // Unmounted before the register closes, since the report listens to its tickets.
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
  await register.close();
});

/**
 * Both ends are used as dates of sales below, to show that they belong to the period.
 */
const start = new Date('2025-03-05T05:00');
const end = new Date('2025-03-06T04:59:59.999');

test.each<[string, NotesSearch, string[]]>([
  ['any note', {}, ['long ago', 'blank', 'first', 'last', 'cancelled']],
  ['a period', { startDate: start, endDate: end, search: ' ' }, ['first', 'last', 'cancelled']],
  ['a text in a period', { startDate: start, endDate: end, search: ' TABLE ' }, ['first']],
  [
    'a text at any time',
    { startDate: start, endDate: end, search: 'table', allHistory: true },
    ['long ago', 'first'],
  ],
  ['an accent', { search: 'fete' }, []],
  ['a sign that means more elsewhere', { search: '%' }, ['last']],
])('tickets are found by %s', (_, search, expected) => {
  // Each sale stands for one rule, and the expected names follow the order in which they are sold
  // here.
  sellVente({ id: 'long ago', dateCreation: new Date('2023-01-01T12:00'), commentaire: 'Table ronde' });
  // A note of one blank is not empty, so it counts as a note when no text is looked for.
  sellVente({ id: 'blank', dateCreation: new Date('2025-03-04T12:00'), commentaire: ' ' });
  sellVente({ id: 'first', dateCreation: start, commentaire: 'Grande table' });
  sellVente({ id: 'last', dateCreation: end, commentaire: 'Fête, 10%' });
  sellVente({ id: 'cancelled', dateCreation: start, commentaire: 'Deux fois', annule: true });
  // Its note holds the text and its date fits, so only codecaisse 0 keeps this order out.
  sellVente({ id: 'waiting', dateCreation: start, commentaire: 'Table 4', codecaisse: 0, termine: 0 });
  // The text stands in the cashier's name alone, where this search must not look.
  sellVente({ id: 'without', dateCreation: start, caissier: 'Table' });
  const found = RealmService.getReadable().all('Ticket').where(buildTicketNotesFilter(search));
  expect(found.toArray().map(({ id }) => id)).toEqual(expected);
});

test('a note is looked for, in the period or beyond, and its ticket shown as it is now', async () => {
  // The store is closed near the end of the test, and the failed reading then logs this message.
  expectConsole('Erreur lors du chargement des tickets');
  const note = { dateCreation: new Date('2025-03-05T18:30'), caissier: 'Zoé', totalTTC: 42, table: '12' };
  const id = sellVente({ ...note, numero: '03-0007', commentaire: 'Sans gluten' });
  // Lies before the period, so it shows only once the whole history is searched.
  sellVente({ dateCreation: new Date('2024-12-17T18:30'), numero: '03-0001', commentaire: 'Anniversaire' });
  render(
    <ReportPeriodProvider>
      <TicketNotesReport />
    </ReportPeriodProvider>,
    { wrapper: AroundScreen },
  );
  // The report's read returns an array and not steps, so the rows are there without waiting.
  for (const text of ['03-0007', '12', '05/03/2025 18:30', 'Zoé', 'CHF 42.00', 'Sans gluten'])
    screen.getByText(text);
  expect(screen.queryByText('Anniversaire')).toBeNull();

  fireEvent.click(screen.getByRole('switch'));
  screen.getByText('Anniversaire');
  fireEvent.change(screen.getByPlaceholderText('Rechercher dans les commentaires'), {
    target: { value: 'anniv' },
  });
  // What is typed reaches the query only after a rest, hence the wait.
  await waitFor(() => expect(screen.queryByText('Sans gluten')).toBeNull());
  // Back to the period, with the text kept: the only match is from December, so the message for a
  // fruitless search appears.
  fireEvent.click(screen.getByRole('switch'));
  screen.getByText('Aucun commentaire ne contient ce texte');
  fireEvent.click(findButton('Effacer'));

  fireEvent.click(await screen.findByText('Sans gluten'));
  screen.getByText('Ticket 03-0007');
  const realm = RealmService.getRealm();
  // The write sets state in both the list and the open dialog, so it has to run inside act.
  act(() =>
    realm.write(() => {
      const ticket = realm.find('Ticket', id)!;
      ticket.annule = true;
      ticket.commentaire = 'Sans lactose';
    }),
  );
  screen.getByText('ANNULÉ');
  fireEvent.click(findButton('Fermer'));
  expect(screen.queryByRole('dialog')).toBeNull();
  // The row behind the dialog was renewed too, without a new search.
  screen.getByText('Sans lactose');

  // With the store closed, the next reading throws. The switch starts one by changing the search.
  RealmService.close();
  fireEvent.click(screen.getByRole('switch'));
  screen.getByText("Le rapport n'a pas pu être chargé");
  await act(() => RealmService.init());
  // The switch is on again by now, so the retry covers the whole history and finds the December
  // note.
  fireEvent.click(findButton('Réessayer'));
  screen.getByText('Anniversaire');
});
