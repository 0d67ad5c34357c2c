/*
 * Drives a register's pairing against a played back office: codes and refusals, the move to
 * another house, recovery, remote unpairing, and the choice between the register's own catalogue
 * and the house's. The tests pair mostly through `pair`, play the person by answering
 * `blChangeQuestion` or `seedingQuestion`, and then compare what the register holds with what
 * `office` has heard or stored. A fault or `fate` has to be set before the request that is to meet
 * it. Pairing leaves work running after its promise resolves, so the tests wait with `vi.waitFor`,
 * `settled` or a full sync before they look at the catalogue.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { House } from '../../../fakes/back_office/House';
import {
  type Fault,
  type PlayedBackOffice,
  startBackOffice,
} from '../../../fakes/back_office/startBackOffice';
import { EcranService } from '../../catalogue/EcranService';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { DataService } from '../../data/DataService';
import { RealmService } from '../../data/RealmService';
import { UserService } from '../../operators/UserService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { deviceEvents } from '../../platform/deviceEvents';
import { platform, providePlatform } from '../../platform/platform';
import { addArticle } from '../../testing/addArticle';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { reachBackOffice } from '../../testing/pairedRegister';
import { sellVente } from '../../testing/sellVente';
import { syncFully } from '../../testing/syncFully';
import { inCatalogueQueue } from '../catalogueQueue';
import { REMOTE_UNPAIR_EVENT } from '../REMOTE_UNPAIR_EVENT';
import { SorvakCloudService } from '../SorvakCloudService';
import '../seeding/SeedingService';
import { expectConsole } from '../../testing/expectConsole';
import { seedingHost, seedingQuestion } from '../seeding/seedingChoice';
import { seedingRecord } from '../seeding/seedingRecord';
import { blChangeQuestion } from './blChangeWipe';
import { handleRemoteDeactivationNotice } from './handleRemoteDeactivationNotice';

expectConsole(
  '[ProgrammationSync] Operators left out: no manager could log in any more',
  '[SorvakCloudService] pairing: Network request failed',
);

let register: TestRegister;
let office: PlayedBackOffice;
beforeEach(async () => {
  register = await freshRegister();
  office = await startBackOffice();
  reachBackOffice(office);
  identify('machine-1');
});
afterEach(async () => {
  // Comes before everything else here: work still in the catalogue queue would otherwise run into
  // a closed register or a closed office.
  await settled();
  vi.restoreAllMocks();
  // The lock sits in the service, so a test that ends with a locked catalogue would otherwise hand
  // it on to the next one.
  ConfigAuthorityService.setCatalogLocked(false);
  await register.close();
  await office.close();
});

/**
 * Replaces the fingerprint alone and copies the rest from the platform that is current at the time
 * of the call. Null plays a machine that can't tell who it is.
 */
function identify(fingerprint: string | null): void {
  providePlatform({ ...platform, information: { ...platform.information, fingerprint } });
}
/** Nothing that a pairing has started goes on any more. */
async function settled(): Promise<void> {
  // An empty job gets its turn after those queued before it, and the pause of 20 ms lets finished
  // work queue its next step. One turn would miss such follow-ups; five of them wait at least 100
  // ms in all.
  for (let turn = 0; turn < 5; turn++) {
    await inCatalogueQueue(() => {});
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
}
/**
 * The code goes in as lower case on purpose, so these pairings also show that it may be typed that
 * way.
 */
const pair = (house = office.house, more = {}) =>
  SorvakCloudService.pairWithCode(office.pairings.codeFor({ house, ...more }).toLowerCase());
const articles = () => Array.from(RealmService.getRealm().all('Article'), ({ id }) => id);

test('a code makes the device known to the back office, and the back office to the device', async () => {
  // A version from before the pairing, so that the empty object further down proves that pairing
  // forgets it.
  await SorvakCloudService.setCatalogVersions({ 'taxe:old': 1 });
  expect(await pair(office.house, { codeCaisse: '07' })).toMatchObject({
    ...{ bo_sync_tier: 'reporting', code_caisse: '07', code_caisse_locked: true },
  });
  // The pairing has to be the very first request. The key arrives with its capital QL although
  // `pair` has typed it in lower case.
  expect(office.heard[0]!.body).toMatchObject({
    cle_api: expect.stringMatching(/^QL-\w{4}-\w{4}$/),
    device_name: expect.stringMatching(/^Quillora/),
    device_platform: 'android',
    hardware_fingerprint_sha256: 'machine-1',
    com_ports: [],
  });
  expect(await SorvakCloudService.getPairingSummary()).toMatchObject({
    ...{ blName: 'Café du Port', businessLocationId: 'house-1' },
  });
  expect(await SorvakCloudService.getPairedBl()).toBe('house-1');
  expect(await SorvakCloudService.getCatalogVersions()).toEqual({});
  expect(ConfigurationManagerService.getConfiguration('code_caisse')).toBe('07');
  expect(await SorvakCloudService.isCodeCaisseCloudLocked()).toBe(true);
});

// The last five rows send the same code, so the fault alone decides the message. A 502 that says
// nothing gets its status into the text, while a successful answer with a tier but no more, or a
// page of HTML, counts as invalid.
test.each<[string, Fault | null, string]>([
  [' ', null, 'Code appareil requis.'],
  ['QL-AAAA-AAAA', null, 'Code inconnu'],
  ['QL-AAAA-AAAA', { status: 502, says: {} }, 'Pairing impossible (502)'],
  ['QL-AAAA-AAAA', { says: { bo_sync_tier: 'full' } }, 'Réponse pairing invalide.'],
  ['QL-AAAA-AAAA', 'HTML page', 'Réponse pairing invalide.'],
  ['QL-AAAA-AAAA', 'answer lost', 'La connexion au serveur a échoué'],
])('the code "%s", answered with %j: %s', async (code, fault, message) => {
  if (fault) office.fail('POST /api/pairing/quillora', fault);
  await expect(SorvakCloudService.pairWithCode(code)).rejects.toThrow(message);
  expect(await SorvakCloudService.isPaired()).toBe(false);
  // One row has answered the tier 'full'. It must not stick when the rest of that answer is of no
  // use.
  expect(await SorvakCloudService.getBoSyncTier()).toBe('none');
});

test('for another house the register is wiped first, and only if somebody agrees', async () => {
  const other = new House('house-2', 'Bar du Lac');
  await pair();
  addArticle('a1', 3);
  const token = await SorvakCloudService.getJwt();

  // As long as no question is open, `get()!` throws and `waitFor` tries again, so the answer is
  // given once the question appears.
  const answerNext = (wipes: boolean) => vi.waitFor(() => blChangeQuestion.get()!.answer(wipes));
  // Fails a single time: the first move breaks off in the wipe, and the second one below wipes for
  // real.
  vi.spyOn(DataService, 'resetAllData').mockRejectedValueOnce(new Error('disk full'));
  const failed = pair(other);
  await answerNext(true);
  await expect(failed).rejects.toThrow('disk full');
  // A wipe that fails must leave the former pairing whole, with its token, its house and its tier,
  // or the register would hold one house's data under another's name.
  expect(await SorvakCloudService.getJwt()).toBe(token);
  expect([await SorvakCloudService.getPairedBl(), await SorvakCloudService.getBoSyncTier()]).toEqual([
    'house-1',
    'reporting',
  ]);

  // It opens the copy of the former house's sales.
  await platform.keyValue.set('@quillora_device_code', 'FORMER');
  const moved = pair(other);
  await answerNext(true);
  await moved;
  expect(await platform.keyValue.get('@quillora_device_code')).toBeNull();
  expect(articles()).toEqual([]);
  // The wiped register isn't left bare: the tip's payment mode and the default grid are there
  // again, so it can sell at once.
  expect(ModePaiementService.getTipModeId('pourboire_tpe')).not.toBeNull();
  expect(ConfigurationManagerService.getConfiguration('grid_rows')).toBe('2');
  expect(await SorvakCloudService.getPairedBl()).toBe('house-2');

  // The register belongs to house-2 by now, so going back to the first house is a change too and
  // raises the question again. After the refusal it is unpaired, but still remembers house-2 as
  // its house.
  const refused = pair();
  await answerNext(false);
  await expect(refused).rejects.toMatchObject({ code: 'PAIRING_CANCELLED_BL_CHANGE' });
  expect(await SorvakCloudService.isPaired()).toBe(false);
  expect(await SorvakCloudService.getPairedBl()).toBe('house-2');
});

test.each([
  ['goes before its code', null, 0],
  ['is counted in the question', { status: 500, says: {} }, 1],
])('a sale that the former house lacks %s', async (_, fault, unsent) => {
  expectConsole('[SorvakSaleSync]');
  await pair();
  sellVente({ id: 'last', lignes: [], codecaisse: 1 });
  // Set twice, so that a second attempt at sending the sale fails as well and it really stays
  // behind.
  if (fault) office.fail('POST sales/push-batch', fault);
  if (fault) office.fail('POST sales/push-batch', fault);
  const moved = pair(new House('house-2'));
  // The number has to be right when the question appears, so the sales must be sent before it: 0
  // when 'last' has arrived, 1 when the pushes have failed.
  await vi.waitFor(() => expect(blChangeQuestion.get()).toMatchObject({ what: { unsent } }));
  expect([...office.house.sales.keys()]).toEqual(fault ? [] : ['last']);
  blChangeQuestion.get()!.answer(true);
  await moved;
});

test('a register that has something to sell becomes a customer display only if somebody agrees', async () => {
  await pair();
  addArticle('a1', 3);
  const token = await SorvakCloudService.getJwt();
  const pairDisplay = () =>
    SorvakCloudService.pairWithCode(
      office.pairings.codeFor({ house: new House('house-2'), isDisplay: true }),
    );
  // Checks which question is open before answering it. Without that, the second answer could go to
  // the first question while it is still showing.
  const answerAll = async (...answers: boolean[]) => {
    const questions = ['becomesDisplay', { newBl: 'house-2' }];
    for (const [at, answer] of answers.entries()) {
      await vi.waitFor(() => expect(blChangeQuestion.get()).toMatchObject({ what: questions[at] }));
      blChangeQuestion.get()!.answer(answer);
    }
  };
  // Saying no to either question stops the change: the first pair refuses to become a display, the
  // second agrees to that but not to leaving house-1.
  for (const [answers, why] of [
    [[false], 'cette caisse reste une caisse'],
    [[true, false], 'lie a un autre etablissement'],
  ] as const) {
    const refused = pairDisplay();
    // Not awaited, because the pairing can't end before its questions are answered; both have to
    // run side by side.
    void answerAll(...answers);
    await expect(refused).rejects.toThrow(why);
    expect([await SorvakCloudService.getJwt(), await SorvakCloudService.getPairedBl()]).toEqual([
      token,
      'house-1',
    ]);
    expect(articles()).toEqual(['a1']);
  }

  const agreed = pairDisplay();
  await answerAll(true, true);
  await agreed;
  expect(await SorvakCloudService.isCustomerDisplay()).toBe(true);
});

test('a machine that has lost its data finds its pairing again, and no other machine does', async () => {
  await pair();
  await SorvakCloudService.clearPairing();
  for (const [fingerprint, isFound] of [
    [null, false],
    ['machine-2', false],
    ['machine-1', true],
  ] as const) {
    identify(fingerprint);
    expect(await SorvakCloudService.tryAutoRecoverPairing()).toBe(isFound);
  }
  // Three attempts but two requests: without a fingerprint the register doesn't even ask, while
  // 'machine-2' asks and isn't found.
  expect(office.heard.filter(({ request }) => request.endsWith('recover'))).toHaveLength(2);
  expect(await SorvakCloudService.getBoSyncTier()).toBe('reporting');
});

test('a device that the back office no longer wants forgets its pairing once it has handed over its sales, and that was acknowledged', async () => {
  expectConsole('[SorvakSaleSync]');
  const unpaired = vi.fn();
  const stop = deviceEvents.on(REMOTE_UNPAIR_EVENT, unpaired);
  await pair();
  sellVente({ id: 'last', lignes: [] });
  // First round: the sales can't be handed over, so the pairing stays; forgetting it now would
  // leave 'last' without a way to its house.
  office.fate = (request) => (request.startsWith('POST sales/push') ? 'request lost' : undefined);
  await handleRemoteDeactivationNotice();
  expect(await SorvakCloudService.isPaired()).toBe(true);
  office.fate = () => undefined;
  // Second round: the sale arrives, but a 500 is no acknowledgement, so the register stays paired
  // and nobody hears of an unpairing.
  office.fail('POST deactivation-ack', { status: 500, says: {} });
  await handleRemoteDeactivationNotice();
  expect([await SorvakCloudService.isPaired(), unpaired.mock.calls.length]).toEqual([true, 0]);
  expect([...office.house.sales.keys()]).toEqual(['last']);
  // Third round: a 404 counts as acknowledged. Two notices at the same time must still end in a
  // single event, hence the count of 1.
  office.fail('POST deactivation-ack', { status: 404, says: {} });
  await Promise.all([handleRemoteDeactivationNotice(), handleRemoteDeactivationNotice()]);
  expect([await SorvakCloudService.isPaired(), unpaired.mock.calls.length]).toEqual([false, 1]);
  stop();
});

test.each([
  ['last word', 'POST deactivation-ack'],
  ['last sale', 'POST sales/push-batch'],
])('a register that moves under the former house’s %s keeps its new pairing', async (_, moment) => {
  await pair();
  sellVente({ id: 'last', lignes: [] });
  const token = office.pairings.tokenFor({ house: new House('house-2') });
  // Swaps the token at the moment the given request reaches the office and then lets it through.
  // What follows must notice that the pairing is no longer the one it began with.
  office.fate = async (request): Promise<undefined> => {
    if (request === moment) await SorvakCloudService.setJwt(token);
  };
  await handleRemoteDeactivationNotice();
  // Both ends count: the register keeps the new token, and the back office still knows the device
  // that belongs to it.
  expect([await SorvakCloudService.getJwt(), Boolean(office.pairings.deviceOf(token))]).toEqual([
    token,
    true,
  ]);
});

/** What a house that has a catalogue already holds. */
function furnish(house = office.house): void {
  const article = { libelle: 'THE', prix: 4, prixType: 'unique', typeArticle: 'normal', actif: true };
  house.write('article:theirs', {
    id: 'theirs',
    ...article,
    dateCreation: '2024-01-01T00:00:00.000Z',
  });
  // The user is in a group that may manage users, so somebody who can manage the register comes
  // along with the catalogue.
  const groupe = { id: 'manager', nom: 'Manager', actif: true, dateCreation: '2024-01-01T00:00:00.000Z' };
  house.write('groupe_utilisateur:manager', { ...groupe, permissionIds: ['UTILISATEURS_GERER'] });
  const chef = { id: 'chef', nom: 'Rochat', prenom: 'Claire', actif: true, groupeId: 'manager' };
  house.write('utilisateur:chef', { ...chef, dateCreation: '2024-01-01T00:00:00.000Z' });
}

test('whoever manages the new house can log in at a register that has moved there', async () => {
  await pair();
  const other = new House('house-2');
  Object.assign(other, { tier: 'full', locked: true });
  furnish(other);
  // As its other register has sent it.
  const groupe = { id: 'manager', nom: 'Patrons', actif: true, dateCreation: '2024-01-01T00:00:00.000Z' };
  // Has the same key as the group from `furnish`, but carries its rights in `permissions` instead
  // of `permissionIds`. They must count all the same, or 'chef' could log in without being able to
  // manage anybody.
  other.write('groupe_utilisateur:manager', { ...groupe, permissions: ['UTILISATEURS_GERER'] });
  const moved = pair(other);
  await vi.waitFor(() => blChangeQuestion.get()!.answer(true));
  await moved;
  await settled();
  await syncFully();
  expect(UserService.getAllUsers().map(({ id }) => id)).toEqual(['chef']);
  expect(UserService.hasPermission('chef', 'UTILISATEURS_GERER')).toBe(true);
});

// `here` is what the register ends up with, `there` whether its own article has reached the house,
// and `locked` whether the house is master. In the furnished house with ['own'], 'adopt' gives
// ['theirs'] and a lock, while null keeps ['own'] and leaves the house unlocked; 'own' is sent in
// neither case.
test.each([
  ['empty', ['own'], null, { here: ['own'], there: true, locked: true }],
  ['furnished', [], null, { here: ['theirs'], there: false, locked: true }],
  ['furnished', ['own'], 'adopt' as const, { here: ['theirs'], there: false, locked: true }],
  ['furnished', ['own'], null, { here: ['own'], there: false, locked: false }],
])(
  'when an %s house owns the catalogue of a register with %j, and the answer is %s',
  async (kind, own, answer, ends) => {
    office.house.tier = 'full';
    if (kind === 'furnished') furnish();
    for (const id of own) addArticle(id, 3);
    seedingHost.isMounted = true;
    await pair();
    // The question comes up only when both sides have something to lose. Waiting for it in the
    // other rows would run into the timeout.
    const isAsked = kind === 'furnished' && own.length > 0;
    if (isAsked) await vi.waitFor(() => seedingQuestion.get()!.answer(answer));
    // The seeding goes on after `pair` has resolved. Its record is gone only once nothing is left
    // to do, so all three are awaited together.
    await vi.waitFor(async () => {
      expect(articles()).toEqual(ends.here);
      expect(office.house.locked).toBe(ends.locked);
      expect(await seedingRecord.read()).toBeNull();
    });
    expect(office.house.rows.has('article:own')).toBe(ends.there);
    seedingHost.isMounted = false;
  },
);

test.each([
  ['"Plus tard" is chosen', null],
  ['the power fails under the question', 'power cut'],
  ['the back office doesn’t answer', 'silence'],
])('when %s, the register goes on with its own screens until somebody adopts the others', async (_, end) => {
  expectConsole('[SeedingService] Network request failed');
  office.house.tier = 'full';
  // Another register has made the back office master of the house's catalogue.
  office.house.locked = end === 'power cut';
  furnish();
  addArticle('own', 3);
  RealmService.getRealm().write(() => EcranService.createEcran({ nomEcran: 'Own', couleur: '#fff' }));
  seedingHost.isMounted = true;
  if (end === 'silence') office.fail('GET catalog/push-creates-context', 'request lost');
  await pair();
  // With the back office silent the register can't know that the house has a catalogue, so no
  // question is to be expected here.
  if (end !== 'silence') await vi.waitFor(() => expect(seedingQuestion.get()).not.toBeNull());
  if (end === 'power cut') {
    // The question was open when the register stopped. The restarted one has to be connected to
    // the same office again.
    await register.restart();
    reachBackOffice(office);
  }
  seedingQuestion.get()?.answer(null);
  const screens = () => Array.from(RealmService.getRealm().all('Ecran'), ({ nomEcran }) => nomEcran);
  const { locked } = office.house;
  // Two ordinary syncs in a row, since putting the question off must last: they neither take the
  // other screens, nor change the lock, nor ask again.
  for (const _ of [1, 2]) {
    await syncFully();
    expect([screens(), office.house.locked, seedingQuestion.get()]).toEqual([['Own'], locked, null]);
  }

  // Only a sync that is told to ask brings the question back.
  const synced = syncFully({ asksSeeding: true });
  await vi.waitFor(() => seedingQuestion.get()!.answer('adopt'));
  await synced;
  expect([screens(), articles(), office.house.locked]).toEqual([[], ['theirs'], true]);
  seedingHost.isMounted = false;
});

test('whoever adopts the other catalogue just after a sync has failed needn’t wait for it', async () => {
  // Paired before the house has a catalogue and the full tier, so the question comes from the sync
  // below and not from the pairing.
  await pair();
  addArticle('own', 3);
  furnish();
  office.house.tier = 'full';
  seedingHost.isMounted = true;
  office.fail('GET catalog/pull', 'request lost');
  await expect(syncFully()).rejects.toThrow('Network');
  // No further sync is started after the failed one: the answer alone has to bring the other
  // articles.
  await vi.waitFor(() => seedingQuestion.get()!.answer('adopt'));
  await vi.waitFor(() => expect(articles()).toEqual(['theirs']));
  seedingHost.isMounted = false;
});

test.each([
  ['is lost', 'POST catalog/push', 'request lost' as const, false],
  ['is lost', 'POST catalog/push', 'request lost' as const, true],
  ['comes too late', 'POST catalog/push', undefined, true],
  ['was never sent', 'GET catalog/push-creates-context', 'request lost' as const, true],
])(
  'a register whose first push %s keeps its screens to itself when another one has filled the house',
  async (_, at, fault, isMaster) => {
    expectConsole('[SeedingService]');
    addArticle('own', 3);
    RealmService.getRealm().write(() => EcranService.createEcran({ nomEcran: 'Own', couleur: '#fff' }));
    office.house.tier = 'full';
    // Lets another register fill the house at the very moment this one's seeding request arrives.
    // It waits for a seeding record, so earlier requests to the same path pass, and for a virgin
    // house, so it happens once. With undefined as fault the push does arrive, but after the other
    // catalogue.
    office.fate = async (request) => {
      if (request !== at || !office.house.virgin || !(await seedingRecord.read())) return undefined;
      furnish();
      office.house.write('ecran:theirs', {
        ...{
          id: 'theirs',
          nomEcran: 'Theirs',
          ecranVisible: true,
          idMenuKiosk: '1',
          ordre: 0,
          couleur: '#fff',
        },
        ...{ dateCreation: '2024-01-01T00:00:00.000Z', dateModification: null },
      });
      return fault;
    };
    await pair();
    await settled();
    Object.assign(office.house, { locked: isMaster, takesCreations: true });
    seedingHost.isMounted = true;
    // Null comes first: it must keep the screens and leave the question open for the second round,
    // where 'adopt' gives them up.
    for (const answer of [null, 'adopt' as const]) {
      const screens = () => Array.from(RealmService.getRealm().all('Ecran'), ({ nomEcran }) => nomEcran);
      await syncFully();
      expect(screens()).toContain('Own');
      expect(office.house.rows.has('article:own')).toBe(false);
      const synced = syncFully({ asksSeeding: true });
      await vi.waitFor(() => seedingQuestion.get()!.answer(answer));
      await synced;
      expect(screens().includes('Own')).toBe(answer === null);
    }
    seedingHost.isMounted = false;
  },
);

test('an empty register that was to fill the house takes what another one has sent there first', async () => {
  expectConsole('[SeedingService]');
  office.house.tier = 'full';
  // Keeps the seeding pending as long as the house is virgin. Once `furnish` has filled it, the
  // same request gets through.
  office.fate = async (request) => {
    if (request !== 'GET catalog/push-creates-context' || !(await seedingRecord.read())) return undefined;
    return office.house.virgin ? 'request lost' : undefined;
  };
  await pair();
  await settled();
  furnish();
  office.house.locked = true;
  await syncFully();
  // The register has nothing of its own to lose, so it takes the other catalogue without a
  // question and closes its record.
  expect([articles(), await seedingRecord.isOpen(), await seedingRecord.read()]).toEqual([
    ['theirs'],
    false,
    null,
  ]);
});

test('whoever has filled the house isn’t asked to give that up when another register makes it master first', async () => {
  addArticle('own', 3);
  office.house.tier = 'full';
  // The push reaches the house and only its answer is lost, so the register can't tell at first
  // that the catalogue there is its own.
  office.fail('POST catalog/push', 'answer lost');
  expectConsole('[SeedingService]');
  await pair();
  await settled();
  office.house.locked = true;
  await syncFully();
  expect([await seedingRecord.isOpen(), await seedingRecord.read(), articles()]).toEqual([
    false,
    null,
    ['own'],
  ]);
});

test('a screen that was made before the register heard of the master isn’t lost without a question', async () => {
  addArticle('own', 3);
  office.house.tier = 'full';
  // The house becomes master while the register, which never gets the answer, still believes that
  // it may create screens itself.
  office.fail('POST catalog/confirm-bo-master', 'answer lost');
  expectConsole('[ProgrammationSync] confirmBoMasterCatalogLock');
  await pair();
  await settled();
  expect(office.house.locked).toBe(true);
  const realm = RealmService.getRealm();
  realm.write(() => EcranService.createEcran({ nomEcran: 'Own', couleur: '#fff' }));
  await syncFully();
  // The screen is still there and the record is open: the choice waits for somebody instead of
  // being made by the sync.
  expect([realm.all('Ecran').count(), await seedingRecord.isOpen()]).toEqual([1, true]);
});

test('what was made since an empty register was paired isn’t given up without a question', async () => {
  expectConsole('[SeedingService] Network request failed');
  office.house.tier = 'full';
  furnish();
  seedingHost.isMounted = true;
  // Leaves the seeding undecided at pairing. The sync then fetches 'theirs', and 'own' is added
  // only afterwards.
  office.fail('GET catalog/push-creates-context', 'request lost');
  await pair();
  await settled();
  await syncFully();
  addArticle('own', 3);
  const synced = syncFully({ asksSeeding: true });
  await vi.waitFor(() => seedingQuestion.get()!.answer(null));
  await synced;
  expect(articles()).toEqual(['theirs', 'own']);
  seedingHost.isMounted = false;
});
