/*
 * Runs restores against a fresh register for each test. Most tests export or build a backup,
 * change the register, restore, and then compare what came from the backup with what the register
 * had to keep. Failures are checked for two things: the answer to the caller, and that the data
 * from before is still there.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { hasUnstoredMoney } from '../../cart/paiements/hasUnstoredMoney';
import { paiementActions } from '../../cart/paiements/paiementStore';
import { SorvakCloudService } from '../../cloud/SorvakCloudService';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { RealmService } from '../../data/RealmService';
import { hasManager } from '../../operators/hasManager';
import { UserService } from '../../operators/UserService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { platform } from '../../platform/platform';
import { nextTurn } from '../../platform/time/nextTurn';
import { ImprimanteService } from '../../printing/ImprimanteService';
import { addMode } from '../../testing/addMode';
import { addPrinter } from '../../testing/addPrinter';
import { expectedCash } from '../../testing/apart/moneyOf';
import { expectConsole } from '../../testing/expectConsole';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { sellExampleDay } from '../../testing/sellExampleDay';
import { sellVente } from '../../testing/sellVente';
import { writeSettings } from '../../testing/writeSettings';
import { readSuivi } from '../../tickets/copies/readSuivi';
import { receiveSale } from '../../tickets/copies/receiveSale';
import { serializeTicket } from '../../tickets/serializeTicket';
import { ticketNumbers } from '../../tickets/ticketNumbers';
import { BackupService } from '../BackupService';
import { describeMissing } from './describeMissing';

expectConsole('Éléments non importés', 'Aucun enregistrement lisible');

const { restoreBackup, restoreBackupFromData, exportAllData } = BackupService;
const replacing = { clearExisting: true };

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  forgetSale();
  // One test replaces the clock and a lookup of the store; left in place, they would reach into
  // the tests that follow.
  vi.restoreAllMocks();
  await register.close();
});

const tickets = () => RealmService.getRealm().all('Ticket').count();
/**
 * Has no id of its own: `ten` adds one, and a ticket whose id is undefined serves as the
 * unreadable record.
 */
const ticket = {
  numero: '1',
  dateCreation: new Date().toISOString(),
  statut: 'x',
  totalHT: 1,
  totalTVA: 0,
  totalTTC: 1,
};
/**
 * `ten(String)` gives ten good tickets with the ids "0" to "9".
 */
const ten = (id: (n: number) => string | undefined) => ({
  data: { ticket: Array.from({ length: 10 }, (_, n) => ({ ...ticket, id: id(n) })) },
});

test('a backup brings the register back on another machine, settings included', async () => {
  sellExampleDay();
  UserService.initializeDefaultData();
  UserService.createUser({ nom: 'Rochat', prenom: 'Claire', pin: '4711', groupeId: 'manager' });
  await platform.keyValue.set('@quillora_backup_type', 'cloud');
  const before = exportAllData(RealmService.getRealm());
  const backup = await BackupService.createBackup();
  if (!backup.success) throw new Error(backup.error);
  // Held as text while the registers change, then written to a new file for the second one.
  const text = readFileSync(backup.filepath, 'utf8');

  await register.close();
  // Takes the place of the closed register in the shared variable, so that `afterEach` closes this
  // one.
  register = await freshRegister();
  // The backup lacks this sale, so the exports can only match if `clearExisting` has removed it.
  sellVente({});
  const path = join(platform.files.caches, 'backup.json');
  // As the cloud answers it.
  writeFileSync(path, `{"success": true, "backup_data": ${text}}`);
  const { metadata, date } = backup;
  const shares: number[] = [];
  const onProgress = (share: number) => shares.push(share);
  expect(await restoreBackup(path, { ...replacing, onProgress })).toEqual({
    success: true,
    date,
    metadata,
    restoredSettings: 1,
    missing: {},
  });
  // Reading makes up 0.9 of the progress, and connecting the records afterwards reports nothing
  // more.
  expect(shares.at(-1)).toBeCloseTo(0.9);
  const after = exportAllData(RealmService.getRealm());
  for (const [key, records] of Object.entries(before)) {
    // A restored user carries its `groupeId` in `groupe` as well; the other types have to come
    // back exactly as they were exported.
    const expected =
      key === 'utilisateur' ? records.map((one) => ({ ...one, groupe: one.groupeId })) : records;
    // The key stands beside the records so that a failed comparison names the type.
    expect([key, after[key]]).toEqual([key, expected]);
  }
  expect(await platform.keyValue.get('@quillora_backup_type')).toBe('cloud');
});

test('what can’t be restored leaves the register as it was', async () => {
  const error = expectConsole('Erreur lors de la restauration depuis les données');
  // These three sales are what every failed restore below has to leave in place.
  for (let i = 0; i < 3; i++) sellVente({});
  const invalid = { success: false, error: 'Données de sauvegarde invalides' };
  // None of these brings a usable record. With `clearExisting`, going ahead would leave the
  // register empty, so each has to be refused.
  for (const backup of [
    null,
    {},
    { data: {} },
    { data: { articles: [{ id: 'a' }] } },
    { data: { ticket: [] } },
  ])
    expect(await restoreBackupFromData(backup, replacing)).toEqual(invalid);
  // The backup is good here, but an empty table list selects nothing and is refused; leaving the
  // list out means all types.
  expect(await restoreBackupFromData(ten(String), { ...replacing, tables: [] })).toEqual(invalid);
  // When no record at all can be read the restore fails, whereas a single bad one among good ones
  // is only counted.
  expect(
    await restoreBackupFromData(
      ten(() => undefined),
      replacing,
    ),
  ).toMatchObject({ success: false });

  const path = join(platform.files.caches, 'cut.json');
  // The cut falls inside the id of the last ticket, so nine whole records are read before the
  // error comes. What was taken in until then must not stay.
  writeFileSync(path, JSON.stringify(ten(String)).slice(0, -9));
  expect(await restoreBackup(path, replacing)).toMatchObject({ success: false });
  expect(await restoreBackup(`${path}-none`, replacing)).toMatchObject({ success: false });
  expect(tickets()).toBe(3);
  // Each failure is logged once: five from the loop, one for the empty table list, one for the
  // missing ids and two for the files.
  expect(error).toHaveLength(9);
});

test('single bad records are told, and those that the backup lacks may stay', async () => {
  sellVente({});
  // Only the fifth ticket lacks its id, so nine of the ten can be read.
  const backup = ten((n) => (n === 4 ? undefined : String(n)));
  expect(await restoreBackupFromData(backup)).toMatchObject({ success: true, missing: { Ticket: 1 } });
  // The register's own sale stays beside the nine readable tickets: 1 + 9.
  expect(tickets()).toBe(10);
  expect(await restoreBackupFromData(backup, replacing)).toMatchObject({ missing: { Ticket: 1 } });
  // This time the own sale is deleted first, and only the nine remain.
  expect(tickets()).toBe(9);
  // A card's tip is booked under the register's own mode, which the backup lacks, too.
  expect(ModePaiementService.getTipModeId('pourboire_tpe')).not.toBeNull();
});

test('a backup of another version brings what this one knows, and says what is missing', async () => {
  sellVente({ lignes: [{ article: 'a', sousArticles: [{ libelle: 'Citron' }] }] });
  const realm = RealmService.getRealm();
  realm.write(() => {
    // Gives the line a rate of its own, which shows up again below in the sub-article whose rate
    // is missing from the backup.
    realm.all('LigneTicket').first()!.tauxTVA = 8.1;
  });
  // These two types are taken out so that they can be put back with fewer fields, as a version
  // that didn't have them would write them.
  const { ligneticket, sousarticle, ...data } = exportAllData(realm);
  const without = (records: readonly object[], ...names: string[]) =>
    records.map((record) =>
      Object.fromEntries(Object.entries(record).filter(([name]) => !names.includes(name))),
    );
  const older = {
    ...data,
    ligneticket: without(ligneticket!, 'niveauSuite', 'quantiteEnAttente'),
    sousarticle: without(sousarticle!, 'tauxTVA', 'montantTVA', 'montantTTC'),
  };
  expect(await restoreBackupFromData({ data: older }, replacing)).toMatchObject({
    success: true,
    missing: {},
  });
  // Fields that the backup lacks come back as 0, except the sub-article's rate: it is 8.1, the
  // rate of its line.
  expect(realm.all('LigneTicket').first()).toMatchObject({ niveauSuite: 0, quantiteEnAttente: 0 });
  expect(realm.all('SousArticle').first()).toMatchObject({ tauxTVA: 8.1, montantTTC: 0 });

  // An unknown type with two records, an unknown one with none, and a known type whose only record
  // is unreadable. The empty one must not be reported.
  const newer = { ...older, reservation: [{ id: 'r' }, { id: 's' }], nothing: [], remise: [{ id: 'x' }] };
  // An unknown type is told under its key in the backup, a known one under its type name.
  const missing = { reservation: 2, Remise: 1 };
  expect(await restoreBackupFromData({ data: newer }, replacing)).toMatchObject({ success: true, missing });
  expect(describeMissing(missing)).toBe('Remises (1), 2 autres enregistrements');

  // Nobody could log in.
  expectConsole('Erreur lors de la restauration');
  // Unlike the bad remise above, an unreadable user fails the whole restore, since no usable one
  // is left.
  const broken = { ...older, utilisateur: [{ id: 'u' }] };
  expect(await restoreBackupFromData({ data: broken }, replacing)).toEqual({
    success: false,
    error: 'Données de sauvegarde invalides',
  });
  // The ticket of the last successful restore is still there.
  expect(tickets()).toBe(1);
});

// The lower number wins where both have one: 5 and 7 give 5, while 5 and 3 give 3, so that the
// wipes after 3 are applied again. Without a number of its own the register drops the one from the
// backup.
test.each([
  // What the register has had wiped, what the backup has, and what counts afterwards.
  [null, '0', null],
  [null, '7', null],
  ['5', '7', '5'],
  ['5', '3', '3'],
  ['5', null, '5'],
])('after wipe %s a backup from wipe %s counts as wipe %s', async (own, restored, expected) => {
  const key = 'bo_wipe_sales_epoch_applied';
  if (restored) writeSettings({ [key]: restored });
  writeSettings({ code_caisse: '9', nom_entreprise: 'Lac', bo_wipe_target: '{"sales":9}' });
  const data = exportAllData(RealmService.getRealm());
  const realm = RealmService.getRealm();
  // Empties the settings after the export, so what is found at the end comes from the backup or
  // from the lines that follow.
  realm.write(() => realm.deleteAll('Configuration'));
  if (own) writeSettings({ [key]: own });
  writeSettings({ code_caisse: '2' });
  // With its code locked the register stays number 2, although the backup says 9.
  await SorvakCloudService.applyCloudDeviceIdentityFromBody({ code_caisse_locked: true });
  await SorvakCloudService.setCatalogVersions({ 'tva:a': 1 });

  expect(await restoreBackupFromData({ data }, replacing)).toMatchObject({ success: true });
  const { getConfiguration } = ConfigurationManagerService;
  expect([getConfiguration(key), getConfiguration('code_caisse')]).toEqual([expected, '2']);
  // Ordinary settings do come from the backup.
  expect(getConfiguration('nom_entreprise')).toBe('Lac');
  // That was an order to the other register.
  expect(getConfiguration('bo_wipe_target')).toBeNull();
  // A sync would take what the backup lacks for deleted here.
  expect(await SorvakCloudService.getCatalogVersions()).toEqual({});
  expect(hasManager(realm)).toBe(true);
});

// The higher last number leads on: 5 against 3 gives 6 next, and 2 against 3 gives 4. Otherwise a
// number that is already on a receipt could be given twice.
test.each([
  // The last numbers given here and in the backup, and the next one.
  [5, 3, '01-0006'],
  [2, 3, '01-0004'],
])('after number %s a backup from number %s leads on to %s', async (own, restored, next) => {
  const realm = RealmService.getRealm();
  writeSettings({ code_caisse: '1', ticket_sequence_caisse_01: String(restored) });
  const data = exportAllData(realm);
  writeSettings({ ticket_sequence_caisse_01: String(own) });
  expect(await restoreBackupFromData({ data }, replacing)).toMatchObject({ success: true });
  expect(realm.write(() => ticketNumbers.generateTicketNumber(1, realm))).toBe(next);
});

test.each([
  ['takes its number from the backup', false, ['theirs', '10.0.0.1']],
  ['has a number of its own', true, ['own', '10.0.0.2']],
])(
  'with another one’s backup a register that %s prints and takes cards there',
  async (_, isKept, devices) => {
    // The receipt printer and the address of the card terminal, the two devices that have to go
    // together with the register's number.
    const where = () => [
      ImprimanteService.getImprimanteCaisse()?.id,
      ConfigurationManagerService.getConfiguration('tim_ip_address'),
    ];
    const at = { host: '127.0.0.1', port: 1 };
    for (const id of ['own', 'theirs']) addPrinter(id, at, { isImprimanteCaisse: id === 'theirs' });
    // What the back office has chosen for the other one.
    writeSettings({ code_caisse: '1', tim_ip_address: '10.0.0.1', imprimante_ticket_id: 'theirs' });
    // Cloned, so that the changes made to the register below can't reach into the backup.
    const data = structuredClone(exportAllData(RealmService.getRealm()));
    // From here on the register is number 2, with a terminal and a printer of its own.
    writeSettings({ code_caisse: '2', tim_ip_address: '10.0.0.2', imprimante_ticket_id: '' });
    ImprimanteService.setImprimanteCaisse('own');
    // Unlocked, the register becomes number 1 with the backup and takes over that one's devices.
    // Locked, it stays 2, which differs from the restored 1, and its own devices are put back.
    await SorvakCloudService.applyCloudDeviceIdentityFromBody({ code_caisse_locked: isKept });
    expect(await restoreBackupFromData({ data }, replacing)).toMatchObject({ success: true });
    expect(where()).toEqual(devices);
    // And chooses anew.
    for (const id of ['theirs', 'own']) {
      ImprimanteService.setImprimanteCaisse(id);
      expect(where()[0]).toBe(id);
    }
  },
);

test('a restore waits for nobody’s money', async () => {
  expectConsole('Erreur lors de la restauration depuis les données');
  // No stored ticket has this payment, so the restore has to refuse before it touches the data.
  paiementActions.addPaiement({ montant: 5 });
  expect(await restoreBackupFromData(ten(String), replacing)).toMatchObject({
    success: false,
    error: expect.stringContaining('paiement'),
  });
  expect(tickets()).toBe(0);

  // What an order held goes with it: afterwards the operator couldn't be logged out for it.
  paiementActions.resetPaiements();
  const id = sellVente({ paiements: [{ montant: 5 }] });
  // Carries the id of a payment that is stored with a ticket, so it doesn't hold the restore up.
  paiementActions.addPaiement({
    id: RealmService.getRealm().find('Ticket', id)!.paiements[0]!.id,
    montant: 5,
  });
  expect(await restoreBackupFromData(ten(String), replacing)).toMatchObject({ success: true });
  expect(hasUnstoredMoney()).toBe(false);
});

test('a register that gets its later number again after a restore goes on with its cash session', async () => {
  const realm = RealmService.getRealm();
  addMode('cash', 'especes');
  writeSettings({ code_caisse: '1' });
  realm.write(() =>
    realm.create('SessionCaisse', { id: 'day', statut: 'ouverte', dateOuverture: new Date() }),
  );
  // Taken while the register is number 1 with an open session and no sale.
  const backup = { data: structuredClone(exportAllData(realm)) };
  writeSettings({ code_caisse: '12' });
  // Serialized before the restore, which deletes the ticket; this copy stands for what another
  // register holds.
  const sale = serializeTicket(sellVente({ paiements: [{ montant: 12, modePaiementId: 'cash' }] }))!;

  // The code isn't locked, so this brings number 1 back, and the next line gives the register its
  // 12 again.
  await restoreBackupFromData(backup, replacing);
  writeSettings({ code_caisse: '12' });
  expect(expectedCash(realm)).toBe(0);
  // Another register has kept it.
  realm.write(() => receiveSale(realm, sale, readSuivi(sale.suivi) ?? {}));
  // The sale made as number 12 counts in the restored session once its copy arrives, and the
  // expected cash goes from 0 to 12.
  expect(expectedCash(realm)).toBe(12);
});

test('the page can draw between the cash sessions of years that a restore looks at', async () => {
  const realm = RealmService.getRealm();
  const sessions = Array.from({ length: 5 }, (_, n) => ({
    id: `${n}`,
    statut: 'fermee',
    dateOuverture: new Date(),
  }));
  realm.write(() => sessions.forEach((session) => void realm.create('SessionCaisse', session)));
  // `atOnce` counts the lookups since the last turn, and `most` keeps the highest count.
  let [time, atOnce, most] = [0, 0, 0];
  // Everything takes longer than the page may stand still.
  vi.spyOn(performance, 'now').mockImplementation(() => (time += 1000));
  // Bound before the spy takes its place; otherwise the replacement would call itself.
  const find = realm.find.bind(realm) as (...asked: unknown[]) => null;
  vi.spyOn(realm, 'find').mockImplementation((...asked) => {
    if (asked[0] === 'SuiviTicket') most = Math.max(most, ++atOnce);
    // Runs only once the restore lets go of the thread, so lookups made without a pause add up.
    void nextTurn().then(() => {
      atOnce = 0;
    });
    return find(...asked);
  });
  expect(await restoreBackupFromData(ten(String), replacing)).toMatchObject({ success: true });
  // Never two lookups within one turn: the restore has paused between all of them.
  expect(most).toBe(1);
});
