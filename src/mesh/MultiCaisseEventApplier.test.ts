/*
 * Tests how events of another register change the local database, each on a fresh register and
 * inside a write transaction. Several tests sell here, read the message with payloadOf and delete
 * the records again, so that one database plays sender and receiver in turn. Warnings are expected
 * by their text, and what expectConsole returns is used to count them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ticketStore } from '../cart/ticketStore';
import { RealmService } from '../data/RealmService';
import { UserService } from '../operators/UserService';
import { TicketLoadingService } from '../payment/TicketLoadingService';
import { addArticle } from '../testing/addArticle';
import { addMode } from '../testing/addMode';
import { expectConsole } from '../testing/expectConsole';
import { forgetSale } from '../testing/forgetSale';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { sellVente } from '../testing/sellVente';
import { followTickets } from '../tickets/copies/followTickets';
import { TicketService } from '../tickets/TicketService';
import type { TicketSyncPayload } from '../tickets/toSyncPayload';
import { MultiCaisseEventApplier } from './MultiCaisseEventApplier';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await register.close();
});

const realm = () => RealmService.getRealm();
/**
 * Opens the transaction that applyEvent leaves to its caller. Without a timestamp the event counts
 * as one that a catch-up brought, not as a live one.
 */
const apply = (type: unknown, data: unknown, timestampOrigine?: number) =>
  realm().write(() => MultiCaisseEventApplier.applyEvent(realm(), type, data, { timestampOrigine }));
const payloadOf = (id: string): TicketSyncPayload => TicketService._serializeTicketForSync(id)!;
const NEW_DISH = {
  ...{ tvaId: null, tauxTva: 8.1, montantTva: 0, remise: null, typeLigne: 'article', niveauSuite: 0 },
  ...{ commentaire: null, sousArticles: [] },
};

test('a sale of another register is stored with all that belongs to it', () => {
  addArticle('burger', 16);
  UserService.createUser({ id: 'anna', nom: 'Rochat', prenom: 'Anna' });
  addMode('twint', 'carte');
  const id = sellVente({
    utilisateurId: 'anna',
    numero: '03-0007',
    totalTTC: 16,
    lignes: [{ article: 'burger', quantite: 1, sousArticles: [{ libelle: 'FRITES', montantTTC: 3 }] }],
    paiements: [{ montant: 20, marques: ['VISA'], modePaiementId: 'twint' }, { montant: -4 }],
  });
  // Read before the records are deleted, because it serves both as the message and as the expected
  // result.
  const sent = payloadOf(id);
  // Who sold it is new, and not known here yet; how it was paid isn't known any more.
  realm().write(() => {
    realm().deleteAll('Ticket', 'LigneTicket', 'SousArticle', 'PaiementTicket', 'RecuCB');
    realm().deleteAll('Utilisateur', 'ModePaiement');
  });

  // A clone, so that the comparison below has the message as it was sent, whatever applying does
  // to its argument.
  apply('TICKET_CREATED', structuredClone(sent));
  expect(payloadOf(id)).toEqual({ ...sent, dateModification: expect.any(String) });
  // The operator is made again from the names in the message, but inactive, and so is the mode of
  // payment below.
  expect(UserService.getUserById('anna')).toMatchObject({ nom: 'Rochat', prenom: 'Anna', actif: false });
  expect(realm().find('ModePaiement', 'twint')).toMatchObject({
    libelle: 'twint',
    type: 'carte',
    actif: false,
  });
  // Late or twice, it changes nothing.
  apply('TICKET_UPDATED', structuredClone(sent));
  expect(payloadOf(id)).toMatchObject({ lignes: sent.lignes, paiements: sent.paiements });
});

test('an order that was sold over and over while registers were apart leaves the same sales, in whatever order they come', () => {
  // The second register was restored twice, gave its number again, and knew of the money that was taken in advance.
  const sales = (
    [
      ['01-0096', 1, ['a']],
      ['02-0004', 2, ['advance', 'b']],
      ['02-0004', 3, ['advance', 'c']],
      ['02-0004', 4, ['advance', 'd']],
    ] as const
  ).map(([numero, minute, paid]) => {
    // The four sales share one id and lie a minute apart. The number doesn't tell them apart, as
    // 02-0004 stands for three of them.
    const sale = { id: 'order', numero, dateCreation: new Date(2030, 0, 1, 12, minute) };
    const payload = payloadOf(sellVente({ ...sale, paiements: paid.map(() => ({ montant: 20 })) }));
    // The payments get fixed ids, so that 'advance' is one and the same payment in three of the
    // sales.
    const paiements = payload.paiements.map((paiement, at) => ({ ...paiement, id: paid[at]! }));
    // Each sale goes once it is read, since the next one is sold under the same id.
    realm().write(() => realm().deleteAll('Ticket', 'PaiementTicket'));
    return { ...payload, paiements, suivi: {} };
  });
  // One text per ticket, such as 'order 01-0096 1', in sorted order, so that the order of storing
  // doesn't count.
  const stored = () =>
    realm()
      .all('Ticket')
      .toArray()
      .map(({ id, numero, dateCreation }) => `${id} ${numero} ${dateCreation.getMinutes()}`)
      .sort();
  // Gives all permutations by putting each element before those of the rest; four sales make 24.
  // Elements are left out by identity, which works as the sales are separate objects.
  const ordersOf = <T>(all: readonly T[]): T[][] =>
    all.length < 2
      ? [[...all]]
      : all.flatMap((each) => ordersOf(all.filter((other) => other !== each)).map((rest) => [each, ...rest]));
  const outcomes = ordersOf(sales).map((told) => {
    // SuiviTicket goes too, or the notes of one round would have a say in the next.
    realm().write(() => realm().deleteAll('Ticket', 'PaiementTicket', 'SuiviTicket'));
    // Each order is told twice, which makes eight events, so a repetition must not change the
    // outcome either.
    for (const sale of [...told, ...told]) apply('TICKET_UPDATED', structuredClone(sale));
    return stored();
  });
  expect(outcomes[0]).toHaveLength(sales.length);
  // The outcomes are turned into text because a Set compares arrays by identity. A size of 1 means
  // that all 24 orders ended alike.
  expect(new Set(outcomes.map(String)).size).toBe(1);
});

test('a line whose id another ticket holds gets a new one', () => {
  const [here, there] = [sellVente({ lignes: [{ quantite: 1 }] }), sellVente({ lignes: [{ quantite: 5 }] })];
  const [ligne] = payloadOf(here).lignes;
  const sent = payloadOf(there);
  // Only the second ticket goes. Its message then brings a line with the id that the first ticket
  // still holds.
  realm().write(() => realm().delete(realm().find('Ticket', there)!));
  // The quantity of 4 tells the incoming line from the 1 stored here and from the 5 that was
  // deleted.
  apply('TICKET_UPDATED', { ...sent, lignes: [{ ...ligne, quantite: 4 }] });
  expect([here, there].map((id) => payloadOf(id).lignes.map(({ quantite }) => quantite))).toEqual([[1], [4]]);
});

test('a dish that this register’s catalogue doesn’t have yet is sold on under the name that comes with it', () => {
  const order = { id: 'o', dateCreation: new Date(2030, 0, 1).toISOString(), table: '5' };
  const dish = { ...NEW_DISH, articleId: 'new', quantite: 1, prixUnitaire: 9, prixTotal: 9 };
  const portion = { id: 'p', quantity: 1, gone: 0, dish: { value: dish, count: 0 } };
  const settings = { table: { value: ['5'], count: 0 } };
  const suivi = { order: { portions: [portion], settings, courses: {}, refunded: [] } };
  // The message has no lignes, so the line has to come from the portion in suivi. Told twice, the
  // portion must still make a single line.
  for (const _ of [1, 2]) apply('TICKET_UPDATED', { ...order, suivi });
  const told = payloadOf('o');
  expect(told.lignes).toMatchObject([{ articleId: 'new', prixTotal: 9 }]);
  const article = () => realm().find('Article', 'new');
  expect(article()).toMatchObject({ libelle: 'Article inconnu', actif: false });
  expect(told.suivi).toMatchObject({ order: { portions: [portion] } });

  // Also when it moves.
  const ticket = realm().find('Ticket', 'o')!;
  realm().write(() => followTickets([ticket], () => Object.assign(ticket.lignes[0]!, { ordre: 3 })));
  expect(payloadOf('o').suivi).toMatchObject({ order: { portions: [portion] } });

  // An older register didn't know its name.
  realm().write(() => realm().create('Famille', { id: 'plats', libelle: 'Plats' }));
  const articles = { new: { libelle: 'Plat du midi', familleId: 'plats' } };
  // The name and the family in suivi.articles now take the place of 'Article inconnu', on the
  // article that the first message made.
  apply('TICKET_UPDATED', { ...order, suivi: { ...suivi, articles } });
  expect(article()).toMatchObject({ libelle: 'Plat du midi', famille: { id: 'plats' } });
  expect(payloadOf('o').suivi).toMatchObject({ articles });
  TicketLoadingService.loadPendingTicketForTable('5');
  expect(ticketStore.getSnapshot()).toMatchObject({
    total: 9,
    items: [{ article: { nom: 'Plat du midi' } }],
  });
  forgetSale();

  // In the catalogue at last, it is what that says.
  addArticle('new', 12);
  // The message still says 'Plat du midi', but it must not overwrite the active article that
  // addArticle has written.
  apply('TICKET_UPDATED', { ...order, suivi: { ...suivi, articles } });
  expect(article()).toMatchObject({ libelle: 'new', prix: 12, actif: true });
});

test('an order to cancel or delete counts unless the ticket was changed well after it', () => {
  const warn = expectConsole('ignore (evenement perime)');
  const changed = new Date(2030, 0, 1, 12).getTime();
  const id = sellVente({});
  realm().write(() => realm().createOrUpdate('Ticket', { id, dateModification: new Date(changed) }));
  const minutesBefore = (minutes: number) => changed - minutes * 60_000;

  // Six minutes is beyond the tolerance of five, so both orders only warn. Four minutes, further
  // down, is within it, and the ticket is cancelled.
  apply('TICKET_CANCELLED', { id, motifAnnulation: 'faute' }, minutesBefore(6));
  apply('TICKET_DELETED', { id }, minutesBefore(6));
  expect(payloadOf(id).annule).toBe(false);
  expect(warn).toHaveLength(2);
  apply('TICKET_CANCELLED', { id, motifAnnulation: 'faute' }, minutesBefore(4));
  expect(payloadOf(id)).toMatchObject({
    annule: true,
    motifAnnulation: 'faute',
    // Whatever its clock says, it is newer than what it changes.
    dateModification: new Date(changed + 1).toISOString(),
  });
});

test('of the catalogue only printers are taken over; what nobody knows is noted', () => {
  const warn = expectConsole("Type d'événement non géré: TICKET_EATEN");
  for (const type of ['ARTICLE_UPDATED', 'CENTRE_PRODUCTION_CREATED', 'USER_DELETED', 'CONFIG_UPDATED'])
    apply(type, { id: 'x' });
  // Blocked catalogue types return before the table of effects is looked at, so they leave no
  // warning either.
  expect(warn).toEqual([]);
  apply('TICKET_EATEN', { id: 'x' });
  expect(warn).toHaveLength(1);

  // A printer new to this register: the sender's isImprimanteCaisse is left aside, missing fields
  // get defaults such as 'EPSON', and a width of 0 is kept instead of counting as missing.
  apply('IMPRIMANTE_UPDATED', {
    id: 'p',
    libelle: 'Bar',
    largeurCaracteres: 0,
    isImprimanteCaisse: true,
    actif: false,
  });
  expect(realm().find('Imprimante', 'p')).toMatchObject({
    ...{ libelle: 'Bar', largeurCaracteres: 0, actif: false },
    ...{ modele: 'EPSON', isImprimanteCaisse: false, statutConnexion: 'non_testee' },
  });
  // Renamed elsewhere, the printer that was chosen for the receipts here still prints them.
  realm().write(() => {
    realm().find('Imprimante', 'p')!.isImprimanteCaisse = true;
  });
  apply('IMPRIMANTE_UPDATED', { id: 'p', libelle: 'Comptoir', isImprimanteCaisse: false });
  expect(realm().find('Imprimante', 'p')).toMatchObject({ libelle: 'Comptoir', isImprimanteCaisse: true });
  apply('IMPRIMANTE_DELETED', { id: 'p' });
  expect(realm().find('Imprimante', 'p')).toBeNull();
});
