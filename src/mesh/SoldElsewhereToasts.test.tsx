// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RealmService } from '../data/RealmService';
import { AuthService } from '../operators/AuthService';
import { UserService } from '../operators/UserService';
import { platform } from '../platform/platform';
import { AroundScreen } from '../testing/AroundScreen';
import { changeElsewhere, deleteElsewhere } from '../testing/changeElsewhere';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { saveOrder } from '../testing/saveOrder';
import { sellVente } from '../testing/sellVente';
import { nameOfSale } from '../tickets/copies/isSameSale';
import { EMPTY } from '../tickets/copies/joinCopies';
import { writeOrder } from '../tickets/copies/notes';
import { serializeTicket } from '../tickets/serializeTicket';
import { TicketService } from '../tickets/TicketService';
import { MultiCaisseEventApplier } from './MultiCaisseEventApplier';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';
import { SoldElsewhereToasts } from './SoldElsewhereToasts';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // The component has to let go of its listeners while the register is still open.
  cleanup();
  await register.close();
});

/** The register learns that another one, or itself before it was restored, has sold the same table. */
function hearOfSale(numero: string, dateCreation: Date, more: object = {}): void {
  const realm = RealmService.getRealm();
  const payload = serializeTicket('order')!;
  // The order keeps its id, but the payment gets one of its own. Otherwise it would be the payment
  // already known here, not a second one.
  const paiements = payload.paiements.map((paiement) => ({ ...paiement, id: 'theirs' }));
  const theirs = {
    ...payload,
    ...{ numero, dateCreation: dateCreation.toISOString(), paiements, suivi: {} },
    ...more,
  };
  // An event may arrive twice, and the second time must add nothing. Each pass gets its own clone,
  // so the first cannot alter what the second applies.
  for (const _ of ['first', 'again'])
    realm.write(() => MultiCaisseEventApplier.applyEvent(realm, 'TICKET_UPDATED', structuredClone(theirs)));
}
const sales = () =>
  RealmService.getReadable()
    .all('Ticket')
    .toArray()
    .map(({ numero, paiements }) => [numero, paiements.length]);
/** The device answers in the order in which it is asked. */
const started = () =>
  act(async () => {
    // Only the order matters here, not the value: this read ends after the one the component made
    // on mounting, and until that one is in, it neither shows nor follows double sales.
    await platform.keyValue.get('');
  });
const shown = () => screen.queryAllByText(/encaissée deux fois/).map(({ textContent }) => textContent);

// With 01-0096 on both sides, the register itself sold the table twice under one number, so the
// number alone cannot tell the sales apart.
test.each(['02-0004', '01-0096'])(
  'a table that was paid as 01-0096 and as %s is told until somebody has read it, or gives the money back',
  async (numero) => {
    const paiements = [{ montant: 20 }];
    sellVente({ id: 'order', numero: '01-0096', codecaisse: 1, table: 'T3', totalTTC: 20, paiements });
    const view = render(<SoldElsewhereToasts />, { wrapper: AroundScreen });
    await started();
    act(() => hearOfSale(numero, new Date(Date.now() - 60_000)));
    // Both sales stay as tickets of their own with one payment each, though the other was heard of
    // twice. Sorting makes the order of storage irrelevant.
    expect(sales().sort()).toEqual(
      [
        ['01-0096', 1],
        [numero, 1],
      ].sort(),
    );
    expect(shown()).toEqual([`Table T3 encaissée deux fois : 01-0096 et ${numero}`]);

    const [first] = RealmService.getReadable().all('Ticket').toArray();
    // Cancelling either sale settles the matter, and the notice goes without anybody closing it.
    // Reactivating makes the money due again.
    await act(() => TicketService.cancelTicket(first!.id, 'rendu').then(() => {}));
    expect(shown()).toEqual([]);
    await act(() => TicketService.reactivateTicket(first!.id).then(() => {}));
    view.unmount();

    // Unmounting doesn't count as reading, so the first new mount tells it again. The click on the
    // button stores the notice as read, and the second mount stays silent.
    for (const expected of [1, 0]) {
      const again = render(<SoldElsewhereToasts />, { wrapper: AroundScreen });
      await started();
      expect(shown()).toHaveLength(expected);
      if (expected) fireEvent.click(screen.getByRole('button', { name: 'Fermer' }));
      again.unmount();
    }
  },
);

// Here one dish at 8 was paid. If the other sale is that dish alone, either sale can be refunded
// whole; if it also has one at 5, refunding all 13 would give back 5 too much.
test.each([
  ['the same dish', [8], "Remboursez l'une des deux ventes dans les tickets."],
  ['another dish, too', [8, 5], 'Remboursez dans les tickets ce qui a été payé en trop.'],
])(
  'a table was paid here and elsewhere, there with %s: no more is to be refunded than was paid twice',
  async (_, prices, advice) => {
    sellVente({ id: 'order', numero: '01-0096', table: 'T3', lignes: [{ quantite: 1, prixUnitaire: 8 }] });
    render(<SoldElsewhereToasts />, { wrapper: AroundScreen });
    await started();
    const [ligne] = serializeTicket('order')!.lignes;
    // Copied from the line sold here, so that it counts as the same dish; only the id and, for the
    // second, the price differ.
    const lignes = prices.map((prixUnitaire) => ({ ...ligne, id: `theirs-${prixUnitaire}`, prixUnitaire }));
    act(() => hearOfSale('02-0004', new Date(), { lignes }));
    screen.getByText(advice);
  },
);

test('a dish that three sales have paid is told until two of them were given back', async () => {
  const numeros = ['01-0007', '02-0003', '03-0001'];
  for (const [at, numero] of numeros.entries())
    sellVente({
      id: numero,
      numero,
      totalTTC: 8,
      dateCreation: new Date(Date.now() - 9000 + at),
    });
  // Of a bill that is shared only the rest is at its table.
  sellVente({ id: 'order', codecaisse: 0, termine: 0, table: 'T3', totalTTC: 4 });
  render(<SoldElsewhereToasts />, { wrapper: AroundScreen });
  await started();
  const realm = RealmService.getRealm();
  // The names are taken from the stored tickets, so the sales have to exist first.
  const uses = Object.fromEntries(
    numeros.map((numero) => [nameOfSale(realm.find('Ticket', numero)!), 1] as const),
  );
  // One portion, used once by each of three sales: two uses too many. After one cancellation two
  // uses remain, still one too many; after the second, one use matches the one portion.
  const portions = [{ id: 'p', quantity: 1, gone: 1, uses }];
  act(() => realm.write(() => writeOrder(realm, 'order', { ...EMPTY, portions })));
  expect(shown()).toEqual(['Table T3 encaissée deux fois : 01-0007, 02-0003 et 03-0001']);
  screen.getByText('Remboursez dans les tickets ce qui a été payé en trop.');
  await act(() => TicketService.cancelTicket('02-0003', 'rendu').then(() => {}));
  // The numbers are part of what identifies a notice, so the old one is replaced by one naming the
  // two sales that remain.
  expect(shown()).toEqual(['Table T3 encaissée deux fois : 01-0007 et 03-0001']);
  await act(() => TicketService.cancelTicket('03-0001', 'rendu').then(() => {}));
  expect(shown()).toEqual([]);
});

test('money that is left on an order which has ended elsewhere is told until somebody has given it back', async () => {
  // No need to wait for `started`: the listener for `orderEnded` is set up on mounting, without
  // reading storage first.
  render(<SoldElsewhereToasts />, { wrapper: AroundScreen });
  const id = await saveOrder('7', [{ montant: 5 }]);
  deleteElsewhere(id);
  act(() => MultiCaisseSyncService._emit('orderEnded', { id, table: '7', numero: null }));
  screen.getByText('5.00 CHF restent à rendre : ouvrez la table 7.');
  const [paiement] = RealmService.getReadable().all('PaiementTicket').toArray();
  // Marking the payment as refunded changes the 5.00 left on the order, which takes the notice
  // away.
  act(() => changeElsewhere(id, () => ({ refunded: [paiement!.id] })));
  expect(screen.queryByText(/restent à rendre/)).toBeNull();
});

test.each([
  ['who has it open', true],
  ['whoever logs in next, if nobody is there', false],
])('that an order was sold elsewhere reads %s', async (_, isThere) => {
  if (isThere) await AuthService.login(UserService.createUser({ nom: 'Durand', prenom: 'Anne' }));
  // Only the timers that end a toast are faked; the rest of the clock runs on.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  render(<SoldElsewhereToasts />, { wrapper: AroundScreen });
  act(() => MultiCaisseSyncService._emit('orderEnded', { id: 'order', table: '7', numero: '02-0004' }));
  // The 2 in "Caisse 2" comes from the prefix of 02-0004.
  screen.getByText('Table 7 encaissée : Caisse 2, ticket 02-0004');
  // With somebody logged in the toast lasts 10 seconds, so 11 are enough to see it go; with nobody
  // there it stays until read.
  act(() => vi.advanceTimersByTime(11_000));
  expect(screen.queryAllByText(/encaissée/)).toHaveLength(isThere ? 0 : 1);
  vi.useRealTimers();
  // Nobody may stay logged in for the case that follows, which needs an empty register.
  await AuthService.logout();
});
