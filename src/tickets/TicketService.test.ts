/*
 * Runs the ticket service against a real register store, made anew for each test, and spies on the
 * services that pass sales on. Most tests save tickets through the service, then read the rows,
 * the number counter or the sent events back. The fixtures below are shared and spread into
 * variants, so a changed amount or id in them reaches many expectations. Tests about the clock
 * also depend on the service's cached last ticket date, which outlives a register and has to be
 * dropped by hand.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BackupSyncService } from '../backup/BackupSyncService';
import { SorvakSaleSyncService } from '../cloud/sales/SorvakSaleSyncService';
import { AccountingDateService } from '../data/dates/AccountingDateService';
import { RealmService } from '../data/RealmService';
import type { RegisterStore } from '../data/store/RegisterStore';
import { MultiCaisseSyncService } from '../mesh/MultiCaisseSyncService';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { sellVente } from '../testing/sellVente';
import { readTicket } from './readTicket';
import type { LigneData, TicketData } from './TicketData';
import { TicketService } from './TicketService';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // The cache sits on the service itself, so the new register doesn't clear it. A date left by an
  // earlier test could make the clock check refuse the first sale here.
  TicketService._lastTicketDateCache = null;
});
afterEach(async () => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  await register.close();
});

const realm = () => RealmService.getRealm();
/**
 * Takes the code as padded text, "03" for register 3, since that is how the key is stored. The
 * value comes back as text too, and undefined when there is no counter yet.
 */
const counter = (code: string) =>
  realm()
    .all('Configuration')
    .where({ cle: `ticket_sequence_caisse_${code}` })
    .first()?.valeur;
const numero = (id: string) => TicketService.getTicketById(id)?.numero;

/**
 * Written straight into the store. A test that doesn't call this has no "burger" in its catalogue,
 * and its lines are stored without an article.
 */
function article(id: string, prix: number) {
  realm().write(() =>
    realm().create('Article', {
      id,
      libelle: id,
      prix,
      prixType: 'unique',
      typeArticle: 'normal',
      actif: true,
      dateCreation: new Date(),
    }),
  );
}

const ligne = (id: string, more: Partial<LigneData> = {}): LigneData => ({
  id,
  article: { id: 'burger' },
  quantite: 2,
  ...more,
});

/**
 * A paid sale of register 3 with one row of each kind: line, option, payment and card receipt.
 * That is why remains() gives five ones after it is saved alone.
 */
const vente: TicketData = {
  id: 'vente',
  codecaisse: 3,
  termine: 1,
  totalTTC: 32,
  table: 7,
  lignes: [
    ligne('l1', { prixTotal: 32, sousArticles: [{ libelle: 'FROMAGE', quantite: 0, montantTTC: 3 }] }),
  ],
  paiements: [
    {
      id: 'p1',
      montant: 32,
      montantDevise: 0,
      recusCB: [{ id: 'r1', receiptClient: 'MERCI', authorizedAmount: 0 }],
    },
  ],
};

/** What is left of tickets in the database. */
const remains = () =>
  (['Ticket', 'LigneTicket', 'SousArticle', 'PaiementTicket', 'RecuCB'] as const).map((type) =>
    realm().all(type).count(),
  );

test('a sale is stored with all that belongs to it, and everybody who follows sales hears of it', async () => {
  article('burger', 14.5);
  const sent = vi.spyOn(MultiCaisseSyncService, 'sendEvent');
  const pushed = vi.spyOn(SorvakSaleSyncService, 'schedulePushTicket');
  const backedUp = vi.spyOn(BackupSyncService, 'scheduleAutoSync');

  expect(await TicketService.saveTicket(vente)).toBe('vente');

  const ticket = readTicket('vente')!;
  // The line names no unit price, so 14.5 comes from the catalogue, while its given total of 32 is
  // kept. Some values change on the way in: table 7 becomes text, an option quantity of 0 becomes
  // 1, and a foreign amount of 0 becomes null.
  expect(ticket).toMatchObject({
    numero: '03-0001',
    statut: 'finalise',
    caissier: 'Vendeur',
    table: '7',
    dateComptable: AccountingDateService.getAccountingDate(ticket.dateCreation),
    lignes: [
      {
        article: { id: 'burger' },
        prixUnitaire: 14.5,
        prixTotal: 32,
        sousArticles: [{ libelle: 'FROMAGE', quantite: 1, montantTTC: 3 }],
      },
    ],
    paiements: [{ typePaiement: 'normal', montantDevise: null, recusCB: [{ receiptClient: 'MERCI' }] }],
  });
  expect(counter('03')).toBe('1');
  expect(pushed).toHaveBeenCalledWith('vente');
  expect(backedUp).toHaveBeenCalledOnce();
  expect(sent).toHaveBeenCalledExactlyOnceWith(
    'TICKET_CREATED',
    expect.objectContaining({
      codeCaisse: 3,
      dateCreation: ticket.dateCreation.toISOString(),
      lignes: [expect.objectContaining({ articleId: 'burger', tvaId: null, tauxTva: 0 })],
    }),
  );
});

test('a table’s ticket keeps its number and what the kitchen was told until it is paid', async () => {
  const sent = vi.spyOn(MultiCaisseSyncService, 'sendEvent');
  const attente = { id: 't', codecaisse: 0, termine: 0, table: '12', paiements: [], commentaire: 'Noël' };
  await TicketService.saveTicket({ ...attente, lignes: [ligne('a'), ligne('b')] });
  // What the kitchen was told is no member of TicketData, so it is written past saveTicket. The
  // next save can't pass it along and has to leave it alone.
  realm().write(() => realm().createOrUpdate('Ticket', { id: 't', quantitesImprimees: '{"burger_0.0":2}' }));
  const first = readTicket('t')!;

  // A null table and an undefined comment both keep what is stored. The lines are replaced as a
  // whole: a and b go, c stays. The catalogue is empty here, hence the null article and the price
  // of 0.
  await TicketService.saveTicket({ ...attente, table: null, commentaire: undefined, lignes: [ligne('c')] });
  expect(readTicket('t')).toMatchObject({
    numero: '00-0001',
    dateCreation: first.dateCreation,
    table: '12',
    commentaire: 'Noël',
    quantitesImprimees: '{"burger_0.0":2}',
    lignes: [{ id: 'c', article: null, prixUnitaire: 0, quantite: 2 }],
  });

  // Payment moves the ticket from code 0 to register 3, so 00-0001 gives way to the first number
  // of that register. Here the null comment does empty the stored one, unlike the undefined one
  // above.
  await TicketService.saveTicket({ ...vente, id: 't', commentaire: null, table: undefined });
  expect(readTicket('t')).toMatchObject({ numero: '03-0001', table: '12', commentaire: null });
  // One row of each kind: line c was removed with the save, not left without a ticket.
  expect(remains()).toEqual([1, 1, 1, 1, 1]);
  expect(sent.mock.calls.map(([type]) => type)).toEqual([
    'TICKET_CREATED',
    'TICKET_UPDATED',
    'TICKET_UPDATED',
  ]);

  // Saving the paid ticket again must not draw a second number, which would be 03-0002.
  await TicketService.saveTicket({ ...vente, id: 't' });
  expect(numero('t')).toBe('03-0001');
});

test('a sale that can’t be stored leaves nothing behind and gives its number back', async () => {
  expectConsole('Erreur lors de la sauvegarde du ticket');
  // This sale takes 03-0001, so the counter stands at 1 before the failures. Without lines and
  // payments, only the ticket row is there to compare with.
  await TicketService.saveTicket({ ...vente, lignes: [], paiements: [] });
  const before = remains();
  // Two lines share one id, so the save fails after the ticket itself was acceptable. Its number
  // and rows have to go with it.
  const twice = { ...vente, id: 'other', lignes: [ligne('same'), ligne('same')] };
  await expect(TicketService.saveTicket(twice)).rejects.toThrow('same');
  // The callback runs as part of the save: when it throws, the sale is undone as well and the
  // error reaches the caller.
  await expect(
    TicketService.saveTicket({ ...vente, id: 'other' }, () => {
      throw new Error('drawer');
    }),
  ).rejects.toThrow('drawer');
  expect(remains()).toEqual(before);
  // Two failed sales later the counter is still 1, so the next sale gets 03-0002 and the numbers
  // have no gap.
  expect(counter('03')).toBe('1');
});

// Each row gives the register code, the stored counter, the numbers already in use and the number
// expected next. The higher of counter and stored numbers wins, plus one: 40 against 45 gives 46,
// 8 against 9 gives 10. Four digits are the least, not the limit, so 9999 goes on to 10000, and a
// number such as "x" is passed over.
test.each([
  ['the counter goes on', 1, '9999', [], '01-10000'],
  ['a lost counter is found again in the numbers', 1, null, ['01-0007', '01-0041', 'x'], '01-0042'],
  [
    'the machine whose place this one takes has gone on since the backup',
    2,
    '40',
    ['02-0041', '02-0045'],
    '02-0046',
  ],
  ['another register has taken an order meanwhile', 0, '8', ['00-0009'], '00-0010'],
  ['a long register code', 123, null, [], '123-0001'],
])('%s', async (_, codecaisse, valeur, numeros, expected) => {
  for (const [i, numero] of numeros.entries())
    await TicketService.saveTicket({ id: `${i}`, codecaisse, numero });
  // Set after the tickets are saved, so the counter holds the row's value whatever those saves did
  // to it. A null leaves it unset.
  if (valeur) realm().write(() => TicketService.setSequenceCounter(realm(), codecaisse, Number(valeur)));
  expect(numero(await TicketService.saveTicket({ codecaisse }))).toBe(expected);
});

test('of years of sales only the newest are looked at for a lost counter', () => {
  const dates = Array.from({ length: 1200 }, (_, day) => new Date(2020, 0, day));
  realm().write(() => {
    // The newest ticket is inserted first and gets number 1200, the oldest comes last with number
    // 1. Insertion order thus runs against the dates, and a search that took the last rows
    // inserted would miss 1200.
    for (const [at, dateCreation] of dates.toReversed().entries()) {
      const numero = TicketService.formatTicketNumber(2, dates.length - at);
      const total = { totalHT: 1, totalTVA: 0, totalTTC: 1 };
      realm().create('Ticket', {
        id: numero,
        numero,
        codecaisse: 2,
        dateCreation,
        statut: 'finalise',
        ...total,
      });
    }
  });
  const { memory } = realm() as RegisterStore;
  const rows = vi.spyOn(memory, 'rows');
  expect(TicketService.getLastNumber(realm(), 2)).toBe(1200);
  // Picked up before mockRestore, which forgets the recorded calls.
  const [sql, values] = rows.mock.lastCall!;
  // 1000 of the 1200 tickets are read: the search is capped, so its cost doesn't grow with the
  // years.
  expect(rows.mock.results.at(-1)!.value).toHaveLength(1000);
  rows.mockRestore();
  // SQLite names the index it uses in its plan. Without it, the cap would still hold, but the
  // whole table would be sorted first.
  expect(String(memory.rows(`EXPLAIN QUERY PLAN ${sql}`, values))).toContain('by dateCreation');
});

test('a clock that stands more than two hours back is refused, also right after a start', async () => {
  const noon = new Date('2025-03-12T12:00');
  const at = (ms: number) => vi.setSystemTime(new Date(noon.getTime() + ms));
  const hour = 3_600_000;
  // Only Date is faked. Real timers keep running, so asynchronous work in the service can still
  // finish.
  vi.useFakeTimers({ toFake: ['Date'] });
  at(0);
  await TicketService.saveTicket({ ...vente, codecaisse: 1 });

  // The two rounds stand for a register that has been running, with the date in memory, and one
  // just started, which must find it in the stored tickets.
  for (const cache of [noon, null]) {
    TicketService._lastTicketDateCache = cache;
    // 09:59:59.999, one millisecond past the limit. Exactly two hours back, at 10:00, is accepted
    // below.
    at(-2 * hour - 1);
    await expect(TicketService.saveTicket({ id: 'late' })).rejects.toMatchObject({
      code: 'DEVICE_DATE_BEHIND',
      lastTicketDate: noon,
    });
    expect(TicketService.getTicketById('late')).toBeNull();
  }
  at(-2 * hour);
  await TicketService.saveTicket({ id: 'late' });
  // 09:00 is three hours behind the sale at noon, but only one behind "late", sold at 10:00. It
  // passes, so the last ticket saved is what counts here, not the newest date.
  at(-3 * hour);
  await TicketService.saveTicket({ id: 'later' });
  expect(TicketService.getAllTickets().map(({ id }) => id)).toEqual(['vente', 'late', 'later']);
});

test('another register whose clock is ahead keeps nobody from selling', async () => {
  const inThreeHours = new Date(Date.now() + 3 * 3_600_000);
  // Code 2 is another register and 0 a ticket not yet paid. Neither may set the date that register
  // 1 is measured against.
  for (const codecaisse of [2, 0]) sellVente({ codecaisse, dateCreation: inThreeHours });
  await TicketService.saveTicket({ ...vente, codecaisse: 1 });
  // The sale above filled the cache. Dropping it makes the next check read the stored tickets,
  // where a sale of register 1 itself, dated three hours ahead, does block.
  TicketService._lastTicketDateCache = null;
  sellVente({ codecaisse: 1, dateCreation: inThreeHours });
  await expect(TicketService.saveTicket({ id: 'next' })).rejects.toMatchObject({
    lastTicketDate: inThreeHours,
  });
});

test('a change is dated after what it changes, also where the clock is behind that of another register', async () => {
  const changed = new Date(Date.now() + 3_600_000);
  const order = { id: 'order', codecaisse: 0, table: 7, lignes: [ligne('l1', {})] };
  await TicketService.saveTicket({ ...order, dateModification: changed });
  await TicketService.saveTicket(order);
  // The present time is an hour behind the stored change, so the new date is that change plus one
  // millisecond. With the plain clock time, the later change would look like the older one.
  expect(TicketService.getTicketById('order')!.dateModification!.getTime()).toBe(changed.getTime() + 1);

  // Nothing has changed it yet.
  await TicketService.saveTicket({ id: 'new', codecaisse: 0, dateCreation: changed });
  // With no modification date stored, the creation date is the one to exceed, again by one
  // millisecond.
  await TicketService.saveTicket({ id: 'new', codecaisse: 0 });
  expect(TicketService.getTicketById('new')!.dateModification!.getTime()).toBe(changed.getTime() + 1);
});

test('tickets of a clock that was ahead end no selling once the date is confirmed, also after a restart', async () => {
  const at = (time: string) => vi.setSystemTime(new Date(time));
  const restart = () => {
    TicketService._lastTicketDateCache = null;
  };
  vi.useFakeTimers({ toFake: ['Date'] });
  at('2025-03-15T20:00');
  await TicketService.saveTicket({ ...vente, codecaisse: 1 });
  at('2025-03-12T12:00');
  await expect(TicketService.saveTicket({ id: 'noon' })).rejects.toThrow();
  // The sale of the 15th at 20:00 lies ahead of the clock and blocked the one above. After the
  // confirmation it no longer counts, and the restart before the sale at 14:00 shows that this is
  // stored, not just remembered.
  await TicketService.confirmDate();
  await TicketService.saveTicket({ id: 'noon' });
  restart();
  at('2025-03-12T14:00');
  await TicketService.saveTicket({ id: 'two' });

  // The clock still can't go back.
  restart();
  // Two and a half hours behind the sale at 14:00, so it is refused: the confirmation pardons the
  // old tickets, not later steps back.
  at('2025-03-12T11:30');
  await expect(TicketService.saveTicket({ id: 'back' })).rejects.toThrow();
  at('2025-03-16T12:00');
  await TicketService.saveTicket({ id: 'later' });
  restart();
  // Later than the sale of the 15th, yet three hours behind the one at noon on the 16th. Once the
  // clock has passed the confirmed tickets, the usual limit holds against the new ones.
  at('2025-03-16T09:00');
  await expect(TicketService.saveTicket({ id: 'back' })).rejects.toThrow();
});

test('a voided sale, its return and another payment mode reach everybody again', async () => {
  expectConsole(
    'Erreur lors du changement de mode de paiement',
    '❌ Ticket non trouvé pour annulation: none',
    '❌ Ticket non trouvé pour réactivation: none',
  );
  await TicketService.saveTicket(vente);
  const mode = (id: string, type: string, actif = true) => ({
    id,
    libelle: id,
    type,
    actif,
    ordre: 0,
    icone: 'x',
    dateModification: new Date(),
    dateCreation: new Date(),
  });
  realm().write(() => {
    realm().create('ModePaiement', mode('carte-2', 'carte'));
    realm().create('ModePaiement', mode('old', 'carte', false));
    realm().create('ModePaiement', mode('tip', 'pourboire_tpe'));
  });
  const sent = vi.spyOn(MultiCaisseSyncService, 'sendEvent');
  // Marks the sale as exported and pushed. It is called before each change, because otherwise the
  // fields could still be empty from the change before and the check for unsent would prove
  // nothing.
  const markSent = () =>
    realm().write(() =>
      realm().createOrUpdate('Ticket', {
        id: 'vente',
        exporte: true,
        dateExport: new Date(),
        sorvakSalePushedAt: new Date(),
      }),
    );
  const unsent = { exporte: false, dateExport: null, sorvakSalePushedAt: null };
  const changeTo = (newModePaiementId: string, paiementId = 'p1', ticketId = 'vente') =>
    TicketService.changeTicketPaymentMode({ ticketId, paiementId, newModePaiementId });

  markSent();
  expect(await TicketService.cancelTicket('vente', 'Erreur')).toBe(true);
  expect(readTicket('vente')).toMatchObject({ ...unsent, annule: true, motifAnnulation: 'Erreur' });
  // Voiding leaves the modification date empty, although it resets the marks of export and push.
  expect(readTicket('vente')!.dateModification).toBeNull();

  markSent();
  expect(await TicketService.reactivateTicket('vente')).toBe(true);
  expect(readTicket('vente')).toMatchObject({ ...unsent, annule: false, motifAnnulation: null });
  expect(sent).toHaveBeenLastCalledWith('TICKET_UPDATED', expect.objectContaining({ annule: false }));

  markSent();
  expect(await changeTo('carte-2')).toEqual({ success: true });
  expect(readTicket('vente')).toMatchObject({ ...unsent, paiements: [{ modePaiementId: 'carte-2' }] });
  expect(sent.mock.calls.map(([type]) => type)).toEqual([
    'TICKET_CANCELLED',
    'TICKET_UPDATED',
    'TICKET_UPDATED',
    'TICKET_UPDATED',
  ]);

  // Forgets the events of the changes that worked, so the last check covers the refused ones
  // alone.
  sent.mockClear();
  // In order: an unknown ticket, a mode that is switched off, one for tips, and an unknown
  // payment. Each refusal comes back as a result with its text and isn't thrown.
  expect([
    await changeTo('carte-2', 'p1', 'none'),
    await changeTo('old'),
    await changeTo('tip'),
    await changeTo('carte-2', 'none'),
  ]).toEqual(
    [
      'Ticket introuvable',
      'Nouveau mode de paiement invalide',
      'Le mode pourboire ne peut pas être utilisé ici',
      'Paiement introuvable',
    ].map((error) => ({ success: false, error })),
  );
  expect(await TicketService.cancelTicket('none', 'Erreur')).toBe(false);
  expect(await TicketService.reactivateTicket('none')).toBe(false);
  expect(sent).not.toHaveBeenCalled();
});

test('only a ticket that waits to be paid can be deleted, with everything of it', async () => {
  expectConsole('Erreur lors de la suppression du ticket');
  const sent = vi.spyOn(MultiCaisseSyncService, 'sendEvent');
  await TicketService.saveTicket({ ...vente, codecaisse: 0, termine: 0 });
  // This payment points to the ticket by ticketId but isn't in the ticket's own list. Deletion has
  // to look for payments by that id too, or this one would stay behind.
  realm().write(() =>
    realm().create('PaiementTicket', { id: 'stray', montant: 1, date: new Date(), ticketId: 'vente' }),
  );
  expect(await TicketService.deleteTicket('vente')).toBe(true);
  expect(remains()).toEqual([0, 0, 0, 0, 0]);
  expect(sent).toHaveBeenLastCalledWith('TICKET_DELETED', expect.objectContaining({ id: 'vente' }));

  // The same id, now as a paid sale of register 3: deletion answers false, keeps all five rows and
  // tells no other register.
  await TicketService.saveTicket(vente);
  sent.mockClear();
  expect(await TicketService.deleteTicket('vente')).toBe(false);
  expect(remains()).toEqual([1, 1, 1, 1, 1]);
  expect(sent).not.toHaveBeenCalled();
});
