/*
 * Runs whole registers against each other in one process, each with its own modules and address,
 * linked over TCP on port 8301. Discovery is played through a folder, and intervals run on a fake
 * clock that `soon` moves on, while sockets work in real time. Where single frames matter,
 * listenAs plays the other register by its bytes. What has to be stopped goes into `ends` and is
 * undone after the test.
 */
import { once } from 'node:events';
import { connect, createServer, type Socket } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { temporaryFolder } from '../../device/testing/temporaryFolder';
import { startBackOffice } from '../../fakes/back_office/startBackOffice';
import { ownNetwork } from '../../fakes/ownNetwork';
import { playDiscovery } from '../../fakes/playDiscovery';
import { startNetworkPrinter } from '../../fakes/printer/startNetworkPrinter';
import { expectConsole } from '../testing/expectConsole';
import { separateRegister } from '../testing/separateRegister';
import type { MeshFrame } from './transport/MeshFrame';
import { createFrameDecoder, encodeFrame } from './transport/MultiCaisseFrameCodec';

// Registers come and go, and so do their lines.
expectConsole(
  "Comparaison des ventes interrompue: Realm n'est pas initialisé",
  "Rattrapage interrompu: Realm n'est pas initialisé",
  'Service ecarte',
  'refusee : le code caisse',
  'Erreur socket',
  'Connexion impossible',
  'Liaison muette',
);

/**
 * Shared by the registers of a test unless the test puts another one into platform.settings;
 * registers link only when theirs agree.
 */
const SECRET = '5a'.repeat(32);
/**
 * The profile that the played back office assigns; it switches the mesh on.
 */
const MESH_PROFILE = {
  ...{ profile_id: 'p', profile_name: 'Bar', profile_updated_at: '1' },
  values: { multicaisse_enabled: true },
};

/**
 * A function, so that the imports can run for each register apart. Imported at the top, all
 * registers would share one MultiCaisseSyncService. The exports are merged into one object, so two
 * modules must not export the same name, or the later one wins.
 */
const modules = async () => ({
  ...(await import('./MultiCaisseSyncService')),
  ...(await import('./transport/MultiCaisseDiscoveryService')),
  ...(await import('../backup/BackupService')),
  ...(await import('../backup/cloud/deviceCode')),
  ...(await import('../cloud/pairing/blChangeWipe')),
  ...(await import('../cloud/pairing/pairWithCode')),
  ...(await import('../cloud/profile/SorvakRemoteConfigService')),
  ...(await import('../cloud/SorvakCloudService')),
  ...(await import('../data/ConfigurationManagerService')),
  ...(await import('../data/RealmService')),
  ...(await import('../platform/platform')),
  ...(await import('../printing/printForOthers')),
  ...(await import('../printing/PrintRelayService')),
  ...(await import('../printing/settings/imprimantes')),
  ...(await import('../printing/slips/slipQueue')),
  ...(await import('../testing/addPrinter')),
  ...(await import('../testing/sellVente')),
  ...(await import('../testing/syncFully')),
  ...(await import('../tickets/TicketService')),
  ...(await import('../tickets/ticketNumbers')),
});
type Modules = Awaited<ReturnType<typeof modules>>;

/**
 * Made anew for each test. `network` is the beginning of the addresses, `neighbourhood` the folder
 * through which playDiscovery lets registers find each other, and `ends` holds what is to be
 * stopped.
 */
let network: string;
let neighbourhood: string;
let ends: (() => unknown)[];

beforeEach(() => {
  network = ownNetwork();
  neighbourhood = temporaryFolder();
  ends = [];
  // The registers look around every ten seconds; here they do so at once.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
});
afterEach(async () => {
  // What was opened last ends first, one after the other, so that a register is done closing
  // before the next one starts to.
  for (const end of ends.reverse()) await end();
  // Comes last because the registers' intervals were made on the fake clock and have to be cleared
  // there.
  vi.useRealTimers();
});

/** A register as the back office would have set it up, not yet started. */
async function register(number: number, settings: Record<string, string> = {}): Promise<Modules> {
  const address = `${network}.${number}`;
  const { register, modules: own } = await separateRegister(modules, { own: { network: address } });
  const { MultiCaisseSyncService, ConfigurationManagerService, platform } = own;
  Object.assign(platform, {
    settings: { meshSecret: SECRET },
    discovery: playDiscovery(neighbourhood, address),
  });
  // The same pairing 'P1' makes the registers belong together; a test that changes it for one of
  // them breaks the link.
  await platform.keyValue.setMany({
    '@quillora_device_code': `DEVICE${number}`,
    '@quillora_bo_sync_tier': 'full',
    '@quillora_paired_bl': 'P1',
  });
  // The number serves as the end of the address, as code and in the device code: register(3) has
  // code 3 and is DEVICE3. The given settings come last, so a test can let two registers share a
  // code.
  const rows = { code_caisse: String(number), multicaisse_enabled: 'true', ...settings };
  for (const [cle, valeur] of Object.entries(rows))
    ConfigurationManagerService.updateConfiguration(cle as 'code_caisse', valeur);
  // The mesh is switched off first, so that its links are gone before the register closes under
  // them.
  ends.push(async () => {
    await MultiCaisseSyncService.settings.setEnabled(false);
    await register.close();
  });
  return own;
}

const peersOf = ({ MultiCaisseSyncService }: Modules) => MultiCaisseSyncService.getMeshStatus().peerCount;
/**
 * Tries until the check passes. Each try moves the fake clock on by a second, so the search that
 * comes every ten seconds starts after ten tries at most, without ten seconds of waiting.
 */
const soon = (check: () => void) =>
  vi.waitFor(() => {
    vi.advanceTimersByTime(1000);
    check();
  });
/**
 * Waits until each of the given registers has this number of peers; registers that aren't passed
 * are not looked at.
 */
const linked = (count: number, ...registers: Modules[]) =>
  soon(() => expect(registers.map(peersOf)).toEqual(registers.map(() => count)));
/**
 * Sorted, so that the order of arrival doesn't matter. Two sales with the same number stay two
 * entries.
 */
const numbersOf = ({ RealmService }: Modules) =>
  RealmService.getReadable()
    .all('Ticket')
    .toArray()
    .map(({ numero }) => numero)
    .sort();

test('registers that find each other bring each other up to date, and hear of every change from then on', async () => {
  expectConsole('Point de vente recale');
  const [one, two] = [await register(2), await register(3)];
  for (const numero of ['02-0001', '02-0002']) one.sellVente({ numero, codecaisse: 2 });
  // With termine 0 this is an open order and not a sale; it has to reach the other register all
  // the same.
  two.sellVente({ numero: '00-0001', codecaisse: 0, termine: 0, table: '12', lignes: [{ quantite: 1 }] });
  // Locked before there is a link, so the lock has to be told when the two meet.
  one.MultiCaisseSyncService.lockTable('7');
  await Promise.all([one.MultiCaisseSyncService.init(), two.MultiCaisseSyncService.init()]);

  await linked(1, one, two);
  await vi.waitFor(() => {
    for (const each of [one, two]) expect(numbersOf(each)).toEqual(['00-0001', '02-0001', '02-0002']);
  });
  expect(two.MultiCaisseSyncService.isTableLocked('7')).toEqual({ locked: true, deviceName: 'Caisse 2' });

  // The record is kept and read again at each try below, so it has to follow the database once the
  // cancellation arrives.
  const [sale] = one.RealmService.getReadable().all('Ticket').where({ numero: '02-0001' });
  await two.TicketService.cancelTicket(sale!.id, 'faute');
  await vi.waitFor(() => expect(sale!.annule).toBe(true));

  // The link is broken in three ways: by another pairing, by a configuration of the back office
  // and by clearing the pairing. The first two are undone again, to show that the link comes back.
  await two.platform.keyValue.set('@quillora_paired_bl', 'P2');
  await linked(0, one, two);
  // The lock on table 7 came from the other register, so it must go with the link, or the table
  // would stay closed here.
  expect(two.MultiCaisseSyncService.lockedTables.size).toBe(0);
  await two.platform.keyValue.set('@quillora_paired_bl', 'P1');
  await linked(1, one, two);
  await two.MultiCaisseSyncService.appliquerConfigurationBo({ enabled: false, serverIp: null });
  await linked(0, one, two);

  await two.MultiCaisseSyncService.reevaluerConfigurationBo();
  await linked(1, one, two);
  await two.SorvakCloudService.clearPairing();
  await linked(0, one, two);
});

test('a register that was found by itself is looked for at the address set for it once it is lost', async () => {
  const [one, two] = [await register(2), await register(3)];
  await Promise.all([one.MultiCaisseSyncService.init(), two.MultiCaisseSyncService.init()]);
  await linked(1, one, two);
  const states: unknown[] = [];
  one.MultiCaisseSyncService.on('connectionChange', (state) => states.push(state));
  const serverIp = `${network}.3`;
  // The address is that of the register already found by discovery, so this opens a second
  // connection to the same peer.
  await one.MultiCaisseSyncService.appliquerConfigurationBo({ enabled: true, serverIp });
  // One connection is enough.
  const both = { connected: true, authenticated: true };
  // The last two states belong together: the connection to the set address is accepted and then
  // given up, as the two were linked already.
  await soon(() => expect(states.slice(-2)).toEqual([both, { connected: false }]));

  await two.MultiCaisseSyncService.settings.setEnabled(false);
  await linked(0, one, two);
  // A minute later, on a network that doesn't pass on any more who is there.
  Object.assign(two.platform, { discovery: playDiscovery(temporaryFolder(), serverIp) });
  // A time 61 seconds ahead is passed in, instead of moving the clock; what was found earlier must
  // have lapsed by then.
  const now = Date.now() + 61_000;
  for (const { MultiCaisseDiscoveryService } of [one, two])
    expect(MultiCaisseDiscoveryService.getRawServices({ now })).toEqual([]);
  // As nothing is discovered any more, only the address set for register 2 can bring the two
  // together again.
  await two.MultiCaisseSyncService.settings.setEnabled(true);
  await linked(1, one, two);
});

test('a register that moves to another house takes no sale of the former one along', async () => {
  const office = await startBackOffice();
  ends.push(() => office.close());
  const { house } = office;
  house.tier = 'full';
  house.profile = MESH_PROFILE;
  const [moving, other] = [await register(2), await register(3)];
  const { settings } = moving.platform;
  // Only the moving register talks to the played back office; the other one is simply given the id
  // of the new house.
  Object.assign(moving.platform, { settings: { ...settings, backOfficeAddress: office.address } });
  await other.platform.keyValue.set('@quillora_paired_bl', house.id);
  await Promise.all([moving.MultiCaisseSyncService.init(), other.MultiCaisseSyncService.init()]);
  // The sale is written straight to the database; cancelling it through TicketService is what
  // gives the mesh something to tell.
  const sell = (numero: string) => {
    moving.sellVente({ id: numero, numero, codecaisse: 2 });
    return moving.TicketService.cancelTicket(numero, 'faute');
  };

  // No register of its own house was there to hear of it.
  await sell('02-0001');
  // The promise is awaited only after the question has been answered, since pairing waits for that
  // answer.
  const paired = moving.pairWithCode(office.pairings.codeFor({ house, codeCaisse: '2' }));
  await vi.waitFor(() => moving.blChangeQuestion.get()!.answer(true));
  await paired;
  await moving.SorvakRemoteConfigService.applyAssignedRemoteConfigReplaceAll();
  await linked(1, moving, other);
  await sell('02-0002');
  await vi.waitFor(() => expect(numbersOf(other)).toContain('02-0002'));
  // Checked only after the later sale has arrived: what was still waiting from the former house
  // would have had its chance by then.
  expect(numbersOf(other)).toEqual(['02-0002']);
});

test('a cancellation that overtakes its sale leaves the open order alone, and the sale follows', async () => {
  const [one, two] = [await register(2), await register(3)];
  await Promise.all([one.MultiCaisseSyncService.init(), two.MultiCaisseSyncService.init()]);
  await linked(1, one, two);
  // One id for both: register 3 holds the order still open as 00-0001, register 2 has sold it as
  // 02-0001.
  const order = { id: 'order', lignes: [{ quantite: 1 }] };
  two.sellVente({ ...order, numero: '00-0001', codecaisse: 0, termine: 0 });
  one.sellVente({ ...order, numero: '02-0001', codecaisse: 2 });
  // Register 3 hasn't been told of the sale, so the first it hears of it is the cancellation.
  await one.TicketService.cancelTicket('order', 'faute');
  await vi.waitFor(() => expect(numbersOf(two)).toContain('02-0001'));
  const told = two.RealmService.getReadable()
    .all('Ticket')
    .toArray()
    .map(({ numero, annule }) => [numero, annule === true]);
  // The numbers tell the two apart. The sale has to arrive cancelled; the open order may be there
  // or not, but must not be marked as cancelled.
  expect(told).toContainEqual(['02-0001', true]);
  expect(told).not.toContainEqual(['00-0001', true]);
});

test('a slip for another register’s printer waits for that register, and comes out there once', async () => {
  const [one, two] = [await register(2), await register(3)];
  const paper = await startNetworkPrinter({ host: `${network}.8` });
  ends.push(() => paper.stop());
  // Names register 3 as the owner, whose device code is DEVICE3.
  const owned = { ownerDeviceId: 'DEVICE3' };
  // Only its own register reaches it.
  const printer = one.addPrinter('kitchen', { host: `${network}.7`, port: 9100 }, owned);
  // The same printer id as at register 2, but with the address where the played printer listens.
  two.addPrinter('kitchen', paper, owned);
  await one.MultiCaisseSyncService.init();
  const results: unknown[] = [];
  one.MultiCaisseSyncService.on('printResult', (result) => results.push(result));
  const job = { kind: 'production', copies: 2 } as const;
  // The owner isn't running yet, so print answers false and the slip waits.
  expect(await one.PrintRelayService.print(printer, '2x BURGER', job)).toBe(false);

  await two.MultiCaisseSyncService.init();
  await linked(1, one, two);
  // Two copies still give one result, and the number 1 belongs to this first job.
  await vi.waitFor(() => expect(results).toEqual([{ correlationId: 1, success: true, error: null }]));
  expect(await one.PrintRelayService.openDrawer(printer)).toBe(true);
  // One entry for each copy, then the drawer: ESC p is the ESC/POS command for its pulse. A fourth
  // would mean that something came out twice.
  const sent = ['2x BURGER', '2x BURGER', '\x1bp\x00\x19\xfa'];
  expect(await paper.ended(3)).toEqual(sent.map((text) => Buffer.from(text, 'latin1').toString('hex')));

  // What fails there is named here, or its dishes would never be made.
  const unknown = one.addPrinter('bar', { host: `${network}.7`, port: 9100 }, owned);
  const contexte = { table: '12', plats: ['1x Beer'] };
  await one.PrintRelayService.print(unknown, '1x BEER', { ...job, contexte });
  // The contexte comes back with the lost slip, so that table and dishes can still be named.
  const lost = { imprimanteId: 'bar', imprimante: 'bar', contexte, isUnsure: true };
  await vi.waitFor(() => expect(one.slipQueue.takeLost()).toMatchObject([lost]));
});

test('what waits for a lost register comes out at the one that takes its place, even while that is running', async () => {
  const [one, heir] = [await register(2), await register(3)];
  const paper = await startNetworkPrinter({ host: `${network}.8` });
  ends.push(() => paper.stop());
  // Neither register has this device code, so the slip has to wait although the two are linked.
  const owned = { ownerDeviceId: 'LOST' };
  const printer = one.addPrinter('kitchen', { host: `${network}.7`, port: 9100 }, owned);
  heir.addPrinter('kitchen', paper, owned);
  await Promise.all([one.MultiCaisseSyncService.init(), heir.MultiCaisseSyncService.init()]);
  await linked(1, one, heir);
  await one.PrintRelayService.print(printer, '1x FONDUE', { kind: 'production' });

  // The heir takes over the code while it is linked; the slip must follow without a restart of
  // either register.
  await heir.setDeviceCode('LOST');
  // The list must hold exactly one job, so the slip may not come out a second time.
  await soon(() => expect(paper.jobs).toEqual([Buffer.from('1x FONDUE').toString('hex')]));
});

test('registers that refuse each other know why, also once one gets a number that is taken while they are linked', async () => {
  const [one, two] = [await register(2), await register(3)];
  // One list for each of the two registers, with the reason that it holds against the other one.
  const refusals = () =>
    [one, two].map((each) => each.MultiCaisseSyncService.getMeshHealth().caisses.map(({ refus }) => refus));
  const setCode = (code: string) => two.ConfigurationManagerService.updateConfiguration('code_caisse', code);
  // Set before the start, so that the very first attempt to link already meets another secret.
  Object.assign(two.platform, { settings: { meshSecret: 'b5'.repeat(32) } });
  await Promise.all([one.MultiCaisseSyncService.init(), two.MultiCaisseSyncService.init()]);
  await soon(() => expect(refusals()).toEqual([['secret'], ['secret']]));

  // Whoever copied it by hand may have written capitals.
  Object.assign(two.platform, { settings: { meshSecret: SECRET.toUpperCase() } });
  await linked(1, one, two);
  // '02' and the '2' of the other register are different texts but the same number, so this has to
  // count as taken and break the link.
  setCode('02');
  await soon(() => expect(refusals()).toEqual([['code'], ['code']]));
  expect([one, two].map(peersOf)).toEqual([0, 0]);
  setCode('4');
  await linked(1, one, two);
  // Once the link is back the reasons must be gone, or the diagnosis would go on naming a refusal
  // that is over.
  expect(refusals()).toEqual([[undefined], [undefined]]);
});

test('of three registers with two numbers, both that share one know why a third has no link to them', async () => {
  // The third register has its own address and device code, but the code 3 of the second.
  const registers = [await register(2), await register(3), await register(4, { code_caisse: '3' })];
  for (const each of registers) await each.MultiCaisseSyncService.init();
  // For each register, the reasons at those that it knows of but isn't linked to.
  const unlinked = () =>
    registers.map((each) =>
      each.MultiCaisseSyncService.getMeshHealth()
        .caisses.filter(({ etat }) => etat !== 'reliee')
        .map(({ refus }) => refus),
    );
  // One of the two with code 3 links to register 2, and these two each miss only the other one;
  // that one misses both, hence two reasons. Which one it is depends on who came first, so the
  // lists are sorted.
  await soon(() => expect(unlinked().sort()).toEqual([['code'], ['code'], ['code', 'code']]));
});

/** Another register, by its bytes alone. */
async function listenAs(address: string) {
  const said: MeshFrame[] = [];
  // The registers speak on port 8301, so a played one has to listen there too.
  const server = createServer().listen(8301, address);
  await once(server, 'listening');
  // Waits for the first connection only, and is set up before the register starts, or that
  // connection could be missed. `say` and `hear` share it.
  const connection = once(server, 'connection');
  ends.push(() => server.close());
  return {
    said,
    types: () => said.map(({ type }) => type),
    // Sends the frames in a single write, so the register has to take them apart itself and gets
    // them in this order.
    async say(...frames: object[]) {
      const [socket] = (await connection) as [Socket];
      socket.write(Buffer.concat(frames.map((frame) => encodeFrame(frame))));
    },
    // Nothing appears in `said` before this has been called, so a test calls it before it waits
    // for frames.
    async hear() {
      const [socket] = (await connection) as [Socket];
      ends.push(() => socket.destroy());
      const decoder = createFrameDecoder({ onMessage: (frame) => said.push(frame as MeshFrame) });
      // Without a listener for errors, a line that breaks off would throw and end the test run.
      socket.on('data', (bytes) => decoder.push(bytes)).on('error', () => {});
    },
  };
}
/**
 * How a played register accepts the link. Tests add the secret, and the deviseBase that they take
 * from the received AUTH so that both sides agree on it.
 */
const AUTH_OK = {
  type: 'AUTH_OK',
  deviceId: 'B',
  deviceName: 'Bar',
  role: 'peer',
  bl: 'P1',
  codecaisse: '5',
};

test('speaks in the order that the others rely on, and takes nobody at another one’s word', async () => {
  const refused = expectConsole('non autorisee', 'pas encore effacee par le back-office');
  const one = await register(2, { multicaisse_server_ip: `${network}.9` });
  const other = await listenAs(`${network}.9`);
  const { MultiCaisseSyncService: mesh, RealmService } = one;
  one.sellVente({ id: 'order', numero: '00-0001', codecaisse: 0, termine: 0 });
  await mesh.init();
  await other.hear();
  // The lock and the change are told before there is a link, so both have to wait for it.
  mesh.lockTable('12');
  mesh.sendEvent('TICKET_UPDATED', { id: 'order' });
  // Registers don't tell each other of articles, so nothing is kept for sending and the call
  // returns undefined.
  expect(mesh.sendEvent('ARTICLE_UPDATED', { id: 'x' })).toBeUndefined();
  // Until the other side has answered, nothing but AUTH may go out, although the lock and the
  // change are waiting.
  await vi.waitFor(() => expect(other.types()).toEqual(['AUTH']));
  await other.say({ ...AUTH_OK, deviseBase: other.said[0]!.deviseBase, secret: SECRET });
  await other.say({ type: 'HELLO_SINCE', curseurs: {} });
  // TABLE_LOCK and EVENT are the two that waited: the lock goes out before HELLO_SINCE, the change
  // after it. Only the first eight frames are compared, so later ones don't disturb the test.
  const greeting = [
    'AUTH',
    'TABLE_LOCK',
    'HELLO_SINCE',
    'EVENT',
    'PEERS',
    'TICKETS',
    'OPEN_TICKETS',
    'PRINTERS',
  ];
  await vi.waitFor(() => expect(other.types().slice(0, 8)).toEqual(greeting));

  // From here on this register has carried out wipe 4, so what was told under wipe 3 is outdated.
  one.ConfigurationManagerService.updateConfiguration('bo_wipe_sales_epoch_applied', '4');
  const claim = { type: 'TABLE_LOCK', acquiredAt: 1 };
  const ended = { type: 'EVENT', eventType: 'TICKET_DELETED', data: { id: 'order' }, timestamp: Date.now() };
  // Three of these must be refused: a lock that B claims for C, a whole state of locks from a mere
  // peer, and a deletion from before the wipe. B's own lock comes last, so once it is there the
  // others have been dealt with.
  await other.say(
    { ...claim, tableNumber: '1', deviceId: 'C' },
    { type: 'TABLE_LOCKS_STATE', locks: { 3: { deviceId: 'C' } } },
    { ...ended, wipeEpoch: 3 },
    { ...claim, tableNumber: 2, deviceId: 'B' },
  );
  // The table came as the number 2 and is kept under the text '2'.
  await vi.waitFor(() => expect([...mesh.lockedTables.keys()]).toEqual(['2']));
  expect(refused).toHaveLength(3);
  expect(RealmService.getReadable().find('Ticket', 'order')).not.toBeNull();
  // The same deletion without a wipeEpoch is carried out, so it was the old epoch that held it
  // back.
  await other.say(ended);
  await vi.waitFor(() => expect(RealmService.getReadable().find('Ticket', 'order')).toBeNull());
});

test('what waits to be stored while the sales are wiped is left out', async () => {
  const one = await register(2, { multicaisse_server_ip: `${network}.9` });
  const other = await listenAs(`${network}.9`);
  await one.MultiCaisseSyncService.init();
  await other.hear();
  await vi.waitFor(() => expect(other.types()).toEqual(['AUTH']));
  const { keyValue } = one.platform;
  // The original is kept and bound to its object, since the spy below takes its place and still
  // has to write through it.
  const set = keyValue.set.bind(keyValue);
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  // Holds back only entries with 'curseurs' in their key. The first lot is stored and then stands
  // still at its cursor, which keeps the second one waiting behind it.
  vi.spyOn(keyValue, 'set').mockImplementation(async (...entry) => {
    if (entry[0].includes('curseurs')) await released;
    return set(...entry);
  });
  const lot = (numero: string, wipeEpoch: number) => ({
    type: 'TICKETS',
    tickets: [{ id: numero, numero, codeCaisse: 5, termine: 1 }],
    wipeEpoch,
  });
  await other.say({ ...AUTH_OK, deviseBase: other.said[0]!.deviseBase, secret: SECRET });
  await other.say(lot('05-0001', 3), lot('05-0002', 3));
  await vi.waitFor(() => expect(numbersOf(one)).toEqual(['05-0001']));
  // The epoch rises while 05-0002 waits. That lot is of epoch 3 and must not be stored any more,
  // though it came before the change.
  one.ConfigurationManagerService.updateConfiguration('bo_wipe_sales_epoch_applied', '4');
  release();
  await other.say(lot('05-0003', 4));
  // Only the epoch was changed here and no sale deleted, so 05-0001 stays; 05-0003 carries epoch 4
  // and shows that the queue goes on.
  await vi.waitFor(() => expect(numbersOf(one)).toEqual(['05-0001', '05-0003']));
});

test('a number that no register can have given, and a list in place of an id, keep nobody waiting', async () => {
  expectConsole('Article.id takes a text or a number');
  const one = await register(2, { multicaisse_server_ip: `${network}.9` });
  const other = await listenAs(`${network}.9`);
  one.sellVente({ numero: '02-0001', codecaisse: 2 });
  await one.MultiCaisseSyncService.init();
  await other.hear();
  await vi.waitFor(() => expect(other.types()).toEqual(['AUTH']));
  // Events for sales of register 2 itself, told by another register; their numbers could therefore
  // move its own counter.
  const tell = (numero: string, lignes: readonly object[] = []) => ({
    ...{ type: 'EVENT', eventType: 'TICKET_CREATED', timestamp: Date.now() },
    data: { id: numero, numero, codeCaisse: 2, termine: 1, lignes },
  });
  await other.say({ ...AUTH_OK, deviseBase: other.said[0]!.deviseBase, secret: SECRET });
  // The impossible frames come first and a good sale after them, so 02-0003 arrives only if none
  // of them blocks the rest. The articleId with a length could pass for a huge list and must be
  // refused by its type, before anything walks through it.
  await other.say(
    tell('02-9000000000000'),
    // More than it can have sold since.
    tell('02-9999999'),
    tell('02-0002', [{ articleId: { length: 500_000_000 } }]),
    tell('02-0003'),
    { type: 'HELLO_SINCE', curseurs: { '02': '02--9000000000000' } },
  );
  // PRINTERS comes at the end of the greeting, so its arrival shows that the impossible cursor
  // didn't hold that up.
  await vi.waitFor(() => expect(other.types()).toContain('PRINTERS'));
  expect(numbersOf(one)).toEqual(['02-0001', '02-0003']);
  // The counter stands at 3, the highest number accepted. Had 02-9999999 counted, the next ticket
  // would be numbered after that.
  expect(one.ticketNumbers.getLastNumber(one.RealmService.getRealm(), 2)).toBe(3);
});

test('a change that fits into no frame holds up none behind it, and strangers find twenty places', async () => {
  expectConsole('Ecriture impossible: Trame de');
  const [one, two] = [await register(2), await register(3)];
  await one.MultiCaisseSyncService.init();
  // With nine million characters this change is too big for a frame. It stands before the
  // printer's change in the queue, which must be sent nevertheless.
  one.MultiCaisseSyncService.sendEvent('TICKET_UPDATED', { id: 'x', commentaire: 'x'.repeat(9_000_000) });
  one.MultiCaisseSyncService.sendEvent('IMPRIMANTE_UPDATED', { id: 'bar', dateCreation: new Date() });
  // One more connection than there are places, and none of them says who it is.
  const strangers = Array.from({ length: 21 }, () => connect(8301, `${network}.2`).on('error', () => {}));
  // Resolves with the first connection that is closed, whichever it is; the check below then tells
  // that it was the first one.
  await new Promise((closed) => {
    for (const stranger of strangers) stranger.once('close', closed);
  });
  // Who came first makes room for the last.
  expect(strangers.map(({ closed }) => closed)).toEqual([true, ...Array(20).fill(false)]);
  for (const stranger of strangers) stranger.destroy();

  await two.MultiCaisseSyncService.init();
  await linked(1, one, two);
  // The printer's change was the second in the queue, so its arrival shows that the first was
  // passed over.
  await soon(() => expect(two.RealmService.getReadable().find('Imprimante', 'bar')).not.toBeNull());
});

test('where a hub is announced everything goes through it, and nobody else is let in', async () => {
  const one = await register(2);
  const { MultiCaisseSyncService: mesh } = one;
  const address = `${network}.9`;
  const hub = await listenAs(address);
  const txt = { role: 'hub', protocolversion: '1', deviceid: 'HUB', devicename: 'Concentrateur' };
  // Announces one and the same hub, by its deviceid, at a place of choice, so that a second call
  // lets it move.
  const announceAt = (place: string) =>
    playDiscovery(neighbourhood, place).announce({ name: 'Quillora HUB', type: 'quillora', port: 8301, txt });
  await announceAt(`${network}.8`);
  await mesh.init();
  // The announcement alone changes the topology to 'etoile'; nothing listens at that first
  // address.
  await soon(() => expect(mesh.getMeshStatus()).toMatchObject({ topologie: 'etoile', hubAnnonce: true }));
  // It has been given another address.
  await announceAt(address);
  await soon(() => expect(mesh.getMeshHealth().concentrateur?.ip).toBe(address));
  vi.advanceTimersByTime(10_000);
  // The hub hasn't answered AUTH, so it is known by name and address but not linked, even after
  // another ten seconds.
  expect(mesh.getMeshHealth().concentrateur).toMatchObject({
    relie: false,
    nom: 'Concentrateur',
    ip: address,
  });
  // False as long as the hub isn't linked; the change is kept and goes out as the EVENT after
  // HELLO_SINCE.
  expect(mesh.sendEvent('TICKET_UPDATED', { id: 'x' })).toBe(false);

  await hub.hear();
  await vi.waitFor(() => expect(hub.types()).toEqual(['AUTH']));
  const { deviseBase } = hub.said[0]!;
  await hub.say({ type: 'AUTH_OK', deviceId: 'HUB', role: 'hub', deviseBase, secret: SECRET });
  await vi.waitFor(() => expect(hub.types()).toEqual(['AUTH', 'HELLO_SINCE', 'EVENT']));
  expect(mesh.getMeshHealth().concentrateur).toMatchObject({ relie: true, deviceId: 'HUB' });
  // From a hub the whole state of locks is accepted, also in the name of C, while a mere peer is
  // refused the same frame.
  await hub.say({ type: 'TABLE_LOCKS_STATE', locks: { 3: { deviceId: 'C', deviceName: 'Caveau' } } });
  // Asked with the number 3, while the lock came under the text key '3'; both must mean the same
  // table.
  await vi.waitFor(() => expect(mesh.isTableLocked(3)).toEqual({ locked: true, deviceName: 'Caveau' }));

  const stranger = connect(8301, `${network}.2`).on('error', () => {});
  // The wait itself is the check: if the register kept the line open, the test would run into its
  // time limit.
  await new Promise((closed) => stranger.once('close', closed));
});

test('restored from an older backup, a register gets the last sales back, and numbers on after its own', async () => {
  const [one, two] = [await register(2), await register(3)];
  // Register 2 has only the first of its own sales, register 3 all three, as after a return to an
  // older state.
  one.sellVente({ id: '02-0001', numero: '02-0001', codecaisse: 2 });
  for (const numero of ['02-0001', '02-0002', '02-0003'])
    two.sellVente({ id: numero, numero, codecaisse: 2 });
  await Promise.all([one.MultiCaisseSyncService.init(), two.MultiCaisseSyncService.init()]);
  await linked(1, one, two);
  await vi.waitFor(() => expect(numbersOf(one)).toEqual(['02-0001', '02-0002', '02-0003']));
  const realm = one.RealmService.getRealm();
  // The next number follows 02-0003, which came back from the other register; counted from its own
  // state it would have been 02-0002 once more.
  expect(realm.write(() => one.TicketService.generateTicketNumber(2))).toBe('02-0004');

  // Exported before 03-0001 exists, so the restore further down takes that sale away again.
  const data = one.BackupService.exportAllData(realm);
  two.sellVente({ id: '03-0001', numero: '03-0001', codecaisse: 3 });
  await two.TicketService.cancelTicket('03-0001', 'faute');
  await vi.waitFor(() => expect(numbersOf(one)).toContain('03-0001'));
  expect(await one.BackupService.restoreBackupFromData({ data }, { clearExisting: true })).toMatchObject({
    success: true,
  });
  // The backup can't contain this sale, so it must have been told again after the restore.
  await vi.waitFor(() => expect(numbersOf(one)).toContain('03-0001'));
});

test('what others tell while a backup is being restored waits until that is over, and counts also when it fails', async () => {
  const [one, two] = [await register(2), await register(3)];
  await Promise.all([one.MultiCaisseSyncService.init(), two.MultiCaisseSyncService.init()]);
  await linked(1, one, two);
  let isCut = false;
  // A rebuild that goes on for as long as the test wants and then fails: the generator yields
  // until isCut is set, and throws.
  const restore = one.RealmService.getRealm().rebuildInSteps(function* () {
    while (!isCut) yield;
    throw new Error('The backup is cut off');
  });
  two.sellVente({ id: '03-0001', numero: '03-0001', codecaisse: 3 });
  await two.TicketService.cancelTicket('03-0001', 'faute');
  // A real second, as only intervals are faked. The cancellation arrives in it, while the database
  // is still being rebuilt.
  await pause(1000);
  isCut = true;
  // The error must reach whoever asked for the restore, and the sale told meanwhile must be stored
  // nonetheless.
  await expect(restore).rejects.toThrow('cut off');
  await vi.waitFor(() => expect(numbersOf(one)).toEqual(['03-0001']));
  // Nor has the next one to wait for another link.
  two.sellVente({ id: '03-0002', numero: '03-0002', codecaisse: 3 });
  await two.TicketService.cancelTicket('03-0002', 'faute');
  await vi.waitFor(() => expect(numbersOf(one)).toEqual(['03-0001', '03-0002']));
});

test('a printer that was deleted while another register was off is deleted there, whose clock ever is ahead, and can be made anew', async () => {
  const [one, two] = [await register(2), await register(3)];
  // An hour ahead, so that both printers look newer than the deletion that follows.
  const dateCreation = new Date(Date.now() + 3_600_000);
  const host = `${network}.7`;
  // The id is composed of address and port; a printer made anew at the same place gets it again,
  // as the last step shows.
  const bar = `printer-ip-${host}-9100`;
  for (const each of [one, two])
    for (const id of [bar, 'kitchen'])
      each.addPrinter(id, { host, port: 9100 }, { dateCreation, dateModification: dateCreation });
  await one.deleteImprimante(bar);
  // With the bar deleted, the kitchen is the only printer left at register 2 and thus the first in
  // the list. It moves from .7 to .6.
  const form = { ...one.imprimanteLists.imprimantes()[0]!, adresse: `${network}.6`, port: 9100 };
  await one.saveImprimante('kitchen', form, 'DEVICE2');
  await Promise.all([one.MultiCaisseSyncService.init(), two.MultiCaisseSyncService.init()]);
  await linked(1, one, two);
  const printers = ({ imprimanteLists }: Modules) =>
    imprimanteLists
      .imprimantes()
      .map(({ id, adresse }) => [id, adresse])
      .sort();
  const kitchen = ['kitchen', `${network}.6`];
  // Register 3 has to give up the bar and take over the kitchen's new address, although its own
  // records are dated later than both changes.
  await vi.waitFor(() => expect(printers(two)).toEqual([kitchen]));
  expect(printers(one)).toEqual([kitchen]);

  // Null stands for a new printer. At the old address it gets the deleted id, and the earlier
  // deletion must not hold it back.
  await two.saveImprimante(null, { ...form, adresse: host }, 'DEVICE3');
  await vi.waitFor(() => expect(printers(one)).toEqual([kitchen, [bar, host]]));
});

test('a printer that the back office deletes stays away, also when a register that was off still tells of it', async () => {
  expectConsole('[ProgrammationSync] Operators left out');
  const office = await startBackOffice();
  ends.push(() => office.close());
  const { house, pairings } = office;
  Object.assign(house, { tier: 'full', locked: true, profile: MESH_PROFILE });
  const [one, two] = [await register(2), await register(3)];
  const { settings } = one.platform;
  // Only register 2 is connected to the back office; register 3 still has both printers and has
  // heard nothing of the deletion.
  Object.assign(one.platform, { settings: { ...settings, backOfficeAddress: office.address } });
  await one.SorvakCloudService.setJwt(pairings.tokenFor({ house }));
  for (const each of [one, two])
    for (const id of ['bar', 'kitchen']) {
      const { dateCreation, dateModification, ...printer } = each.addPrinter(id, { host: 'x', port: 9100 });
      house.write(`imprimante:${id}`, { ...printer, dateCreation, dateModification });
    }
  // The first run brings register 2 in step while both printers exist, so that the second one
  // meets a deletion and not a printer it never knew.
  await one.syncFully();
  // Written without a record, which stands for the deletion.
  house.write('imprimante:bar');
  await one.syncFully();
  await Promise.all([one.MultiCaisseSyncService.init(), two.MultiCaisseSyncService.init()]);
  await linked(1, one, two);
  const printers = [one, two].map(({ imprimanteLists }) => imprimanteLists.imprimantes);
  const ids = () => printers.map((list) => list().map(({ id }) => id));
  await vi.waitFor(() => expect(ids()).toEqual([['kitchen'], ['kitchen']]));
  // Waits a little longer and looks again, since a printer told late by register 3 would reappear
  // only now.
  await pause(300);
  expect(ids()).toEqual([['kitchen'], ['kitchen']]);
});

test('a register that was away hears all sales of a machine that took a lost one’s place, and gave its numbers anew', async () => {
  // The first and the third register share code 2, so they must not run together: the lost one is
  // switched off before its successor starts.
  const [lost, away, next] = [await register(2), await register(3), await register(4, { code_caisse: '2' })];
  // Years back, so that the sales don't belong to the last days, of which registers compare what
  // they hold.
  const long = new Date(2020, 0, 1);
  const sell = (at: Modules, id: string, sequence: number) =>
    at.sellVente({ id, numero: `02-000${sequence}`, codecaisse: 2, dateCreation: long, dateComptable: long });
  // Both machines give the numbers 02-0001 and 02-0002, but to sales with different ids.
  for (const sequence of [1, 2]) sell(lost, `lost ${sequence}`, sequence);
  for (const sequence of [1, 2, 3]) sell(next, `next ${sequence}`, sequence);
  for (const { MultiCaisseSyncService } of [lost, away]) await MultiCaisseSyncService.init();
  await linked(1, lost, away);
  await vi.waitFor(() => expect(numbersOf(away)).toHaveLength(2));
  await lost.MultiCaisseSyncService.settings.setEnabled(false);
  await linked(0, away);
  await next.MultiCaisseSyncService.init();
  await linked(1, away, next);
  // Two sales of the lost machine and three of the next make five. If only numbers after 02-0002
  // were asked for, 02-0003 alone would come and there would be three.
  await vi.waitFor(() => expect(numbersOf(away)).toHaveLength(5));
});

test('sales that no number tells of reach the register that lacks them: all hold the same of the last days', async () => {
  const [one, two, three] = [await register(2), await register(3), await register(4)];
  // The code of the register is read from the number, so '03-0002' is stored under code 3 whoever
  // holds it.
  const sell = ({ sellVente }: Modules, numero: string, id = numero) =>
    sellVente({ id, numero, codecaisse: Number(numero.slice(0, 2)) });
  // Register 2 was register 1 once, and sold under the number of register 3 by mistake.
  for (const numero of ['01-0002', '02-0001']) sell(one, numero);
  // Its id differs from that of the sale below, so 03-0002 stands for two sales, and neither may
  // replace the other.
  sell(one, '03-0002', 'by mistake');
  sell(two, '03-0002');
  // Restored from an older backup, register 4 has sold on before it heard of its own later sales.
  for (const numero of ['04-0001', '04-0002']) sell(two, numero);
  sell(three, '04-0002', 'sold anew');
  // Seven sales: three start at register 2, three at register 3 and one at register 4. The numbers
  // 03-0002 and 04-0002 appear twice, as each belongs to two sales.
  const all = ['01-0002', '02-0001', '03-0002', '03-0002', '04-0001', '04-0002', '04-0002'];

  await Promise.all([one, two, three].map((each) => each.MultiCaisseSyncService.init()));
  await linked(2, one, two, three);
  await vi.waitFor(() => expect([one, two, three].map(numbersOf)).toEqual([all, all, all]));
});

test('registers that have not carried out the same wipes do not compare what they hold', async () => {
  const one = await register(2, {
    multicaisse_server_ip: `${network}.9`,
    bo_wipe_sales_epoch_applied: '4',
  });
  const other = await listenAs(`${network}.9`);
  one.sellVente({ id: 'sale', numero: '01-0001', codecaisse: 1 });
  await one.MultiCaisseSyncService.init();
  await other.hear();
  await vi.waitFor(() => expect(other.types()).toEqual(['AUTH']));
  await other.say({ ...AUTH_OK, deviseBase: other.said[0]!.deviseBase, secret: SECRET });
  // An empty cursor and an empty list of printers complete the greeting, after which the register
  // sends its first comparison.
  await other.say({ type: 'HELLO_SINCE', curseurs: {} }, { type: 'PRINTERS', imprimantes: [] });
  type Comparison = { comparaison?: { sommes?: Record<string, [number, number]>; complet?: true } };
  // Frames without a comparaison give an empty list and drop out, so the length counts the
  // comparisons alone.
  const words = () => (other.said as (MeshFrame & Comparison)[]).flatMap((frame) => frame.comparaison ?? []);
  await vi.waitFor(() => expect(words()).toHaveLength(1));
  // The pair kept for a day begins with the number of its sales, so the day with 1 is that of the
  // only sale here.
  const [day] = Object.entries(words()[0]!.sommes!).find(([, [count]]) => count === 1)!;

  // Claims to hold no sale of that day, which asks for the one that is missing.
  const question = { type: 'TICKETS', tickets: [], comparaison: { ventes: { [day]: [] }, fin: true } };
  const sent = () => other.said.filter(({ eventType }) => eventType === 'TICKET_UPDATED').length;
  // Epoch 5 differs from the 4 here: the question is answered, but no sale is sent along.
  await other.say({ ...question, wipeEpoch: 5 });
  await vi.waitFor(() => expect(words()).toHaveLength(2));
  expect(sent()).toBe(0);
  // The same question under the same epoch now brings the sale, as one TICKET_UPDATED.
  await other.say({ ...question, wipeEpoch: 4 });
  await vi.waitFor(() => expect(words()).toHaveLength(3));
  expect(sent()).toBe(1);
});
