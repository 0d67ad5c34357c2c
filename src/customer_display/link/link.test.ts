/*
 * Runs a register and a display as two devices that find each other and talk over real sockets,
 * with a played back office behind them. Each device has its own instances of the services, so
 * nothing is shared but network, discovery folder and office. link changes both sides: the
 * register is told at once, while the display learns of it only when its receiver starts or
 * refreshes. The tests then wait for the display's snapshot, and several use the time between the
 * two to bring about a refusal.
 */
import { once } from 'node:events';
import { connect, type Socket } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { temporaryFolder } from '../../../device/testing/temporaryFolder';
import { type PlayedBackOffice, startBackOffice } from '../../../fakes/back_office/startBackOffice';
import { ownNetwork } from '../../../fakes/ownNetwork';
import { playDiscovery } from '../../../fakes/playDiscovery';
import { encodeFrame } from '../../mesh/transport/MultiCaisseFrameCodec';
import { expectConsole } from '../../testing/expectConsole';
import { separateRegister } from '../../testing/separateRegister';
import type { CustomerDisplayReceiverState } from './CustomerDisplayReceiverState';
import { buildHello, CUSTOMER_DISPLAY_TCP_PORT } from './customerDisplayProtocol';

/**
 * Dynamic imports let separateRegister load the services once for each device; static ones would
 * give register and display the same instances.
 */
const load = async () => ({
  ...(await import('../CustomerDisplayReceiverService')),
  ...(await import('../CustomerDisplaySenderService')),
  ...(await import('../../cloud/SorvakCloudService')),
  ...(await import('../../platform/platform')),
  ...(await import('../../testing/pairedRegister')),
});
type Device = Awaited<ReturnType<typeof load>>;

let office: PlayedBackOffice;
/**
 * An address without its last part: the register is 1, the display 2, and the last test dials from
 * 3 and 4.
 */
let network: string;
let neighbourhood: string;
let register: Device;
let display: Device;
let ends: (() => unknown)[];

/**
 * The token decides whether the office takes the device for a display or a register. Discovery is
 * put in place before either service is started.
 */
async function start(number: number, isDisplay: boolean): Promise<Device> {
  const address = `${network}.${number}`;
  const { register: machine, modules } = await separateRegister(load, { own: { network: address } });
  Object.assign(modules.platform, { discovery: playDiscovery(neighbourhood, address) });
  modules.reachBackOffice(office);
  await modules.SorvakCloudService.setJwt(office.pairings.tokenFor({ house: office.house, isDisplay }));
  ends.push(machine.close);
  return modules;
}
const idOf = async (device: Device) =>
  String((await device.SorvakCloudService.getPairingSummary())?.deviceId);

beforeEach(async () => {
  ends = [];
  network = ownNetwork();
  neighbourhood = temporaryFolder();
  office = await startBackOffice();
  register = await start(1, false);
  display = await start(2, true);
  ends.push(() => display.CustomerDisplayReceiverService.stop());
  ends.push(() => register.CustomerDisplaySenderService.appliquerLiaison({}));
});
afterEach(async () => {
  // The last added goes first: the register drops its link, the receiver stops, and only then are
  // the machines under them closed. The office closes after all of them.
  for (const end of ends.reverse()) await end();
  await office.close();
});

/** As a change of the back office tells each of the other. */
async function link(linkKey: string, otherRegister?: string): Promise<void> {
  // With another id the display's profile names a register that isn't there, while the real one
  // still holds the right key.
  const caisse = otherRegister ?? (await idOf(register));
  // This only sets what the office will answer. The key also serves as the time of change, so a
  // new key makes a changed profile.
  office.house.displayProfile = {
    profile_id: 'p',
    profile_name: 'Afficheur',
    profile_updated_at: linkKey,
    values: {
      customer_display_caisse_device_id: caisse,
      customer_display_caisse_name: 'Bar',
      customer_display_link_key: linkKey,
    },
  };
  await register.CustomerDisplaySenderService.appliquerLiaison({
    customer_display_device_id: await idOf(display),
    customer_display_link_key: linkKey,
  });
}

const state = () => display.CustomerDisplayReceiverService.getSnapshot();
const until = (expected: Partial<CustomerDisplayReceiverState>) =>
  vi.waitFor(() => expect(state()).toMatchObject(expected));
const sale = (total: number) => ({ items: [{ libelle: 'Café', quantity: 1, total }], total });

test('a display finds its register by itself, and shows the latest of what is sold', async () => {
  // Comes from link('second') below: the register greets with the new key while the display still
  // checks with the old one.
  expectConsole('HELLO refuse: preuve');
  await link('first');
  register.CustomerDisplaySenderService.updateContent(sale(4.5));
  await display.CustomerDisplayReceiverService.start();
  await until({ status: 'connecte', currencySymbol: 'CHF', screen: expect.objectContaining({ total: 4.5 }) });
  expect(register.CustomerDisplaySenderService.getStatus()).toBe('connecte');

  const seen: (number | undefined)[] = [];
  display.CustomerDisplayReceiverService.subscribe(({ screen }) => seen.push(screen?.total));
  // Outlasts the 100 ms between two screens, so total 1 goes out at once. Totals 2 to 9 are
  // overtaken during the next pause, and only 10 follows.
  await new Promise((resolve) => setTimeout(resolve, 150));
  for (let total = 1; total <= 10; total++) register.CustomerDisplaySenderService.updateContent(sale(total));
  await until({ screen: expect.objectContaining({ total: 10 }) });
  expect(seen).toEqual([1, 10]);

  // New lines of the welcome need no new connection.
  register.CustomerDisplaySenderService.updateContent({ welcomeMessage: 'Salut', welcomeSub: 'À bientôt' });
  await until({ welcomeMessage: 'Salut', welcomeSub: 'À bientôt' });

  // The same again changes nothing; another key ends the connection, and the next one needs it.
  await link('first');
  expect(register.CustomerDisplaySenderService.getStatus()).toBe('connecte');
  await link('second');
  // The sale leaves the screen along with the connection.
  await until({ status: 'attente', screen: null });
  expect(register.CustomerDisplaySenderService.getStatus()).toBe('recherche');
  // The register is still searching, so the display needs only the new key for the next greeting
  // to succeed.
  await display.CustomerDisplayReceiverService.refreshLink();
  await until({ status: 'connecte' });

  await register.SorvakCloudService.clearPairing();
  await register.CustomerDisplaySenderService.appliquerLiaison({});
  await until({ status: 'attente', screen: null });
  expect(await register.platform.secure.keys('@quillora')).toEqual([]);
});

test('without the back office a display still hears the register that it knows', async () => {
  expectConsole('[Afficheur] Lecture de la liaison impossible');
  await link('first');
  await display.CustomerDisplayReceiverService.start();
  await until({ status: 'connecte' });
  // Stopping empties the snapshot, so the link seen further down can't be a leftover in it.
  display.CustomerDisplayReceiverService.stop();
  expect(state()).toMatchObject({ status: 'non_lie', link: null });

  office.fate = () => 'silence';
  // Not awaited, so the test doesn't depend on how long start waits for the silent office. The
  // name 'Bar' must come from what the first start kept.
  void display.CustomerDisplayReceiverService.start();
  await until({ status: 'connecte', link: expect.objectContaining({ caisseName: 'Bar' }) });
});

test('another register is refused, whatever key it has', async () => {
  expectConsole('HELLO refuse: caisse');
  // The key is the right one, so the refusal rests on the register's id alone.
  await link('first', 'another register');
  await display.CustomerDisplayReceiverService.start();
  await vi.waitFor(() => expect(register.CustomerDisplaySenderService.getStatus()).toBe('recherche'));
  // Leaves time for a wrongly accepted greeting to show; without the wait the check could pass
  // before the register had tried.
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(state()).toMatchObject({ status: 'attente' });
});

test('the latest answer of the back office holds, in whatever order they come', async () => {
  // Its register may come meanwhile.
  expectConsole('HELLO refuse: non_lie');
  const { CustomerDisplayReceiverService: receiver } = display;
  await link('first');
  await receiver.start();
  const former = office.house.displayProfile!;
  // Resolves once the office has the request, with a function that lets the answer go. So the
  // older request is surely under way before the newer one starts.
  const held = new Promise<() => void>((isHeld) => {
    office.fate = () => new Promise((answer) => isHeld(() => answer({ says: former })));
  });
  const older = receiver.refreshLink();
  const answerLate = await held;
  office.fate = () => undefined;
  office.house.displayProfile = null;
  // This newer request is answered at once, with no profile. The older answer, let go afterwards,
  // still names a register and must not bring the link back.
  await receiver.refreshLink();
  answerLate();
  await older;
  expect(state()).toMatchObject({ status: 'non_lie', link: null });
});

test('whoever says nothing is let go: a stranger soon, the register after a while', async () => {
  await link('first');
  await display.CustomerDisplayReceiverService.start();
  // Takes the real register away, so that the test can play its part over a bare socket.
  await register.CustomerDisplaySenderService.appliquerLiaison({});
  await until({ status: 'attente' });
  // Only these are faked; the sockets go on working by themselves while the test moves the time
  // limits.
  vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'Date'] });
  // Added last and so run first, which gives the other endings real timers.
  ends.push(() => vi.useRealTimers());

  const dial = async (localAddress: string) => {
    const socket = connect({ port: CUSTOMER_DISPLAY_TCP_PORT, host: `${network}.2`, localAddress });
    // The display speaks first. Its frame has 4 bytes before the JSON, and the nonce in it is what
    // the proof must cover.
    const [challenge] = await once(socket, 'data');
    return { socket, challengeNonce: JSON.parse(challenge.subarray(4)).nonce };
  };
  // Dialled before the crowd and from another address; if simply the oldest connection had to go,
  // it would be this one.
  const known = await dial(`${network}.3`);
  const crowd: Socket[] = [];
  for (let more = 0; more < 20; more++) crowd.push((await dial(`${network}.4`)).socket);
  // One of the crowd makes room for the others, not the register.
  await once(crowd[0]!.resume(), 'close');
  const caisseDeviceId = await idOf(register);
  const { challengeNonce } = known;
  known.socket.write(
    encodeFrame(buildHello({ caisseDeviceId, linkKey: 'first', challengeNonce, nonce: 'n' })),
  );
  // Waits for the display's answer, so that the greeting has been taken before the clock moves.
  await once(known.socket, 'data');
  // The limit for a greeting. The last of the crowd never sent one and is closed, while the proved
  // connection stays.
  vi.advanceTimersByTime(5000);
  await once(crowd[19]!.resume(), 'close');
  expect(state().status).toBe('connecte');
  // The limit for silence: the register has sent nothing since its greeting, so now it is let go
  // as well. resume() discards unread bytes, which could hold back the close.
  vi.advanceTimersByTime(15_000);
  await once(known.socket.resume(), 'close');
  expect(state().status).toBe('attente');
});
