/*
 * Runs the shared discovery service against a fake network and a fake clock. The fake platform
 * keeps the callbacks of the running search in heard and the announcements not yet withdrawn in
 * standing, so the tests can play other machines and see what this one announces. As the service
 * is a single instance, its owners and its announcement must be released after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Announcement, DiscoveryEvents } from '../../platform/Discovery';
import { type Platform, providePlatform } from '../../platform/platform';
import { expectConsole } from '../../testing/expectConsole';
import { MultiCaisseDiscoveryService as discovery } from './MultiCaisseDiscoveryService';

const SECOND = 1000;

/** The network as this register hears it. */
let heard: DiscoveryEvents | undefined;
let searches: number;
let standing: Announcement[];
let isRefusing: boolean;

beforeEach(() => {
  vi.useFakeTimers();
  searches = 0;
  standing = [];
  isRefusing = false;
  providePlatform({
    discovery: {
      search(_type, events) {
        searches++;
        // The service must end the old search before it begins a new one; the other way round, the
        // old one's end would wipe these callbacks.
        heard = events;
        return () => {
          heard = undefined;
        };
      },
      async announce(announcement) {
        if (isRefusing) throw new Error('no network');
        standing.push(announcement);
        return async () => {
          // Compared by identity, so a withdrawal removes its own announcement and not a later one
          // of the same name.
          standing = standing.filter((other) => other !== announcement);
        };
      },
    },
  } as Platform);
});

afterEach(async () => {
  // Both owners are released, as one left over would keep the search and its timer going into the
  // next test.
  discovery.stop('maillage');
  discovery.stop('afficheur');
  await discovery.unpublish();
  vi.useRealTimers();
});

const hear = (deviceid: string, more: Record<string, string> = {}) =>
  heard!.found({
    name: `Quillora ${deviceid}`,
    host: 'x.local',
    port: 8301,
    addresses: ['10.0.0.7'],
    txt: { deviceid, protocolversion: '1', bl: 'P1', ...more },
  });
const known = () => discovery.getRawServices().map(({ deviceId }) => deviceId);

test('asks again every half minute while one owner wants it, and forgets who is silent for over a minute', () => {
  discovery.start('maillage');
  discovery.start('afficheur');
  hear('B');
  hear('C');
  discovery.stop('afficheur');
  vi.advanceTimersByTime(30 * SECOND);
  expect(searches).toBe(2);

  vi.advanceTimersByTime(3 * SECOND);
  // The search was renewed at 30 s, so a goodbye at 33 s is ignored; the one at 36 s comes after
  // the window of 5 s and counts.
  heard!.gone?.('Quillora B');
  expect(known()).toEqual(['B', 'C']);
  vi.advanceTimersByTime(3 * SECOND);
  heard!.gone?.('Quillora B');
  expect(known()).toEqual(['C']);

  // C was heard at 0 and the clock is now at 60 s, which is still within the limit; one
  // millisecond more is too much.
  vi.advanceTimersByTime(24 * SECOND);
  expect(known()).toEqual(['C']);
  vi.advanceTimersByTime(1);
  expect(known()).toEqual([]);

  discovery.stop('maillage');
  vi.advanceTimersByTime(60 * SECOND);
  expect(searches).toBe(3);
  expect(heard).toBeUndefined();
});

test('says once why a register of another place is left out', () => {
  const said = expectConsole('Service ecarte');
  discovery.start();
  hear('B', { bl: 'P2' });
  hear('D', { role: 'display' });
  expect(discovery.getServices({ pairedBl: 'P1' })).toEqual([]);
  // The second call finds the same reasons on record and adds no line to the console.
  expect(discovery.getServices({ pairedBl: 'P1' })).toEqual([]);
  expect(said).toEqual([
    '[MultiCaisseDecouverte] Service ecarte (Quillora B) : point de vente different (service P2, caisse P1)',
    '[MultiCaisseDecouverte] Service ecarte (Quillora D) : afficheur client (hors maillage)',
  ]);
  expect(discovery.findDisplay('D')).toMatchObject({ ip: '10.0.0.7' });
  expect(discovery.findDisplay('B')).toBeNull();
});

test('one announcement stands at a time, the latest', async () => {
  expectConsole('Annonce de l afficheur impossible: no network');
  expect(await discovery.publish({ deviceId: null })).toBe(false);
  // Both are asked for at once; the second waits its turn, withdraws the first and leaves only the
  // one with a place.
  const announced = [undefined, 'P1'].map((bl) => discovery.publish({ deviceId: 'A', codeCaisse: null, bl }));
  expect(await Promise.all(announced)).toEqual([true, true]);
  expect(standing).toEqual([
    {
      name: 'Quillora A',
      type: 'quillora',
      port: 8301,
      txt: { role: 'peer', protocolversion: '1', deviceid: 'A', devicename: 'A', codecaisse: '', bl: 'P1' },
    },
  ]);

  // The old announcement is withdrawn before the new one is tried, so a failure leaves none
  // standing.
  isRefusing = true;
  expect(await discovery.publishDisplay({ deviceId: 'A', port: 8302, protocolVersion: 1 })).toBe(false);
  expect(standing).toEqual([]);
});
