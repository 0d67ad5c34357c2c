/*
 * Tests the line from opening to reconnecting against a simulated back office, started afresh for
 * each test. Tests queue orders in `house`, send messages through `lines.say` and read from
 * `heard` which requests arrived. The catalogue sync and both neighbours are mocks, so only the
 * calls to them are checked. As orders run in the background, results are awaited with `until`,
 * and an absence is checked after a pause or after a later order has visibly been done.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { loadRealmConfig } from '../../data/loadRealmConfig';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { expectConsole } from '../../testing/expectConsole';
import { pairedRegister, reachBackOffice } from '../../testing/pairedRegister';
import { sellVente } from '../../testing/sellVente';
import { persistBoSyncTierFromResponse } from '../client/deviceState';
import { getJwt, setJwt } from '../client/deviceToken';
import { SorvakProgrammationSyncController } from '../sync/SorvakProgrammationSyncController';
import { SorvakCloudRealtime } from './SorvakCloudRealtime';

expectConsole('[SorvakCloudRealtime]', '[SorvakSaleSync]');

const sync = vi.spyOn(SorvakProgrammationSyncController, 'requestSorvakProgrammationSync');
const neighbours = { refreshLink: vi.fn(async () => {}), declareCapabilities: vi.fn(async () => {}) };

let running: Awaited<ReturnType<typeof pairedRegister>>;
/**
 * Does nothing by default, so that a test that doesn't call `connect`, such as the last one, can
 * also run alone.
 */
let stop = () => {};
beforeEach(async () => {
  running = await pairedRegister();
  // The resolved value keeps the real sync from running. `clearAllMocks` below forgets calls but
  // leaves this behaviour in place.
  sync.mockReset().mockResolvedValue();
  vi.clearAllMocks();
});
afterEach(async () => {
  vi.useRealTimers();
  stop();
  await running.close();
});

/**
 * A function, because `running` is replaced before each test.
 */
const office = () => running.office;
const lines = () => office().lines.open.size;
const heard = (name: string) => office().heard.filter(({ request }) => request === name);
/**
 * Has to exceed the six seconds that the service waits before it reopens a broken line.
 */
const until = (check: () => void) => vi.waitFor(check, { timeout: 9000 });
async function connect(): Promise<void> {
  stop = SorvakCloudRealtime.init(neighbours);
  await until(() => expect(lines()).toBe(1));
}
/**
 * The values also serve as the time stamp, so a profile with other values has another stamp.
 */
const profile = (values: object) => ({
  ...{ profile_id: 'p', profile_name: 'Bar', profile_updated_at: JSON.stringify(values), values },
});

test('when the line opens, all that waits on either side is done', async () => {
  const { house } = office();
  house.configUpdates = ['c1', 'c2', 'c3'];
  house.profile = profile({ a: 1 });
  sellVente({ id: 'sale' });
  await connect();
  await until(() => {
    expect([...house.sales.keys()]).toEqual(['sale']);
    expect(house.configUpdates).toEqual([]);
    // The profile holds the number 1; settings are stored as text.
    expect(loadRealmConfig('a' as 'pays')).toBe('1');
    expect(heard('GET wipe-pending')).toHaveLength(1);
    expect(neighbours.declareCapabilities).toHaveBeenCalledOnce();
  });
  // Three orders were waiting, yet one reading of the profile and one acknowledgement cover them
  // all.
  expect(heard('GET remote-config')).toHaveLength(1);
  expect(heard('POST config-update-ack')).toHaveLength(1);
});

test('orders are carried out at once, and what failed is not acknowledged', async () => {
  const { house } = office();
  await connect();
  // Waits until the catch-up has asked for the queue. Otherwise it could pick up `c1` itself, and
  // the message below wouldn't be what is tested.
  await until(() => expect(heard('GET config-update-pending')).toHaveLength(1));
  house.configUpdates = ['c1'];
  house.profile = profile({ a: 2 });
  office().fail('GET remote-config', { status: 500, says: {} });
  office().lines.say({ type: 'config_update', requestId: 'c1' });
  await until(() => expect(heard('GET remote-config')).toHaveLength(1));
  // An acknowledgement that isn't sent leaves nothing to wait for, so a short pause gives a wrong
  // one time to arrive.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(house.configUpdates).toEqual(['c1']);
  office().lines.say({ type: 'config_update', requestId: 'c1' });
  await until(() => expect(house.configUpdates).toEqual([]));

  // Sent before the tier becomes `full`, so it must not start a sync. The wipe ordered after it
  // shows by the vanished ticket when that can be checked.
  office().lines.say({ type: 'sync_request', action: 'catalog_resync' });
  sellVente({ id: 'sale' });
  house.wipes.sales = 1;
  office().lines.say({ type: 'wipe_request' });
  await until(() => expect(RealmService.getRealm().all('Ticket').exists()).toBe(false));
  expect(sync).not.toHaveBeenCalled();
  await persistBoSyncTierFromResponse({ bo_sync_tier: 'full' });
  office().lines.say({ type: 'sync_request', action: 'catalog_resync' });
  await until(() => expect(sync).toHaveBeenCalledOnce());
  expect(sync.mock.lastCall![0]!.introNote).toContain('back-office');

  // Deactivation must both close the line and remove the token.
  office().lines.say({ type: 'deactivation_request' });
  await until(() => expect(lines()).toBe(0));
  expect(await getJwt()).toBeNull();
});

test('a customer display follows its own orders only', async () => {
  // Set before connecting, since the claims of this token tell `hear` that the device is a
  // display.
  await setJwt(office().pairings.tokenFor({ house: office().house, isDisplay: true }));
  await connect();
  await until(() => expect(neighbours.refreshLink).toHaveBeenCalledOnce());
  office().lines.say({ type: 'wipe_request' });
  office().lines.say({ type: 'sync_request', action: 'catalog_resync' });
  office().lines.say({ type: 'config_update', requestId: 'c1' });
  // The order that does lead to a request is sent last, so its acknowledgement also gives the two
  // ignored ones time to show an effect.
  await until(() => expect(heard('POST config-update-ack')).toHaveLength(1));
  // Once for `ready` and once as the configuration step for `c1`.
  expect(neighbours.refreshLink).toHaveBeenCalledTimes(2);
  expect([heard('GET wipe-pending'), heard('GET remote-config'), sync.mock.calls]).toEqual([[], [], []]);
});

test('a line that breaks opens again, as does one to another house, and none without a pairing', async () => {
  await connect();
  // A break leads to a new try after 6 seconds, whereas `requestReconnect` below needs only 400
  // ms.
  office().lines.cut();
  await until(() => expect(lines()).toBe(0));
  await until(() => expect(lines()).toBe(1));
  await setJwt(office().pairings.tokenFor(office()));
  SorvakCloudRealtime.requestReconnect();
  const token = await getJwt();
  // Comparing tokens, not just counting lines, proves that the new line has greeted with the new
  // token.
  await until(() => expect([...office().lines.open.values()].map((device) => device.token)).toEqual([token]));

  await running.register.restart();
  reachBackOffice(office());
  await setJwt(null);
  SorvakCloudRealtime.requestReconnect();
  // Twice the 400 ms after which a try starts; without a token it ends before a line is opened.
  await new Promise((resolve) => setTimeout(resolve, 800));
  expect(lines()).toBe(0);
}, 20_000);

test('a back office that has answered once and falls silent is left after 45 seconds', async () => {
  // `setTimeout` stays real, so the short pauses below pass by themselves while the ping interval
  // and the clock are moved by hand.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  await connect();
  const first = [...office().lines.open.keys()][0]!;
  const ping = async () => {
    vi.advanceTimersByTime(20_000);
    // Leaves real time for the answer to arrive before the clock moves on.
    await new Promise((resolve) => setTimeout(resolve, 50));
  };
  await new Promise((resolve) => setTimeout(resolve, 100));
  await ping();
  office().lines.answersPings = false;
  // The last pong came at about 20 s. At 40 and 60 s the silence is 20 and 40 s, within the limit
  // of 45; at 80 s it is 60, and the line is given up.
  for (const isOpen of [true, true, false]) {
    await ping();
    expect(office().lines.open.has(first)).toBe(isOpen);
  }
  await until(() => expect(lines()).toBe(1));
  // The new line hasn't had a single pong, so `lastPong` is null and even 100 s of silence doesn't
  // close it.
  for (let silent = 0; silent < 5; silent++) await ping();
  expect(lines()).toBe(1);
});

test('the line takes no message over 1 MB, and leads to the installation’s back office only', async () => {
  // Uses the platform's line directly, without the service and its reconnecting. Settles with the
  // length of the first message other than `ready`, or with 'closed'; whatever comes later changes
  // nothing.
  const open = () =>
    new Promise<string>((resolve) => {
      const line = platform.backOfficeLine.open({
        opened: async () => line.send(JSON.stringify({ type: 'auth', token: await getJwt() })),
        message: (text) => !text.includes('ready') && resolve(`${text.length}`),
        closed: () => resolve('closed'),
      });
    });
  // The JSON around the text adds a few characters: 1000 arrives as a little over 1000, while 1024
  // * 1024 goes just beyond 1 MB and closes the line.
  for (const [length, heard] of [
    [1000, /^10\d\d$/],
    [1024 * 1024, 'closed'],
  ] as const) {
    const opened = open();
    await until(() => expect(lines()).toBe(1));
    office().lines.say({ text: 'x'.repeat(length) });
    expect(await opened).toMatch(heard);
    office().lines.cut();
    await until(() => expect(lines()).toBe(0));
  }
  reachBackOffice({ address: 'http://back-office.example' });
  expect(await open()).toBe('closed');
});
