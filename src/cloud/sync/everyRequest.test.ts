/*
 * Breaks a sync at each of its requests in turn, in three ways, and checks that the damage heals.
 * Every run gets its own register and back office, prepares their catalogues, spoils one request
 * through `office.fate`, and then syncs undisturbed. What counts at the end is the tax rates on
 * both sides and whether the back office holds the lock.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { Fault } from '../../../fakes/back_office/startBackOffice';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { RealmService } from '../../data/RealmService';
import { serializeForExport } from '../../records/serializeForExport';
import { expectConsole } from '../../testing/expectConsole';
import { pairedRegister, reachBackOffice } from '../../testing/pairedRegister';
import { seedManager } from '../../testing/seedManager';
import { syncFully as sync } from '../../testing/syncFully';
import { inCatalogueQueue } from '../catalogueQueue';
import { seedingRecord } from '../seeding/seedingRecord';

expectConsole('[ProgrammationSync] confirmBoMasterCatalogLock', '[ProgrammationSync] remote-config');

afterEach(() => {
  vi.restoreAllMocks();
  ConfigAuthorityService.setCatalogLocked(false);
});

const dates = { dateCreation: new Date(0), dateModification: new Date(0) };
/**
 * Only the id and the rate vary, so the rate tells which edit of a row has survived.
 */
const taxe = (id: string, taux: number) => ({
  ...{ id, code: id, libelle: id, taux, actif: true, ordre: 0, inclureDansPrix: true },
  ...dates,
});

/** What goes wrong with the one request that is hit: there, on the way, or here. */
const ENDS = ['request lost', 'answer lost', 'register dies'] as const;

/**
 * Both sides have changed their catalogues, or one is to fill the other's. Plays a sync in which the request of this
 * number goes wrong, lets both come to rest, and answers what each then has. Null when there were fewer requests.
 */
async function play(isFirst: boolean, number: number, end?: (typeof ENDS)[number]) {
  const { register, office, close } = await pairedRegister();
  const { house } = office;
  const realm = () => RealmService.getRealm();
  const here = (id: string, taux: number) =>
    realm().write(() => realm().createOrUpdate('Taxe', taxe(id, taux)));
  const there = (id: string, taux: number) =>
    house.write(`taxe:${id}`, serializeForExport(taxe(id, taux), 'Taxe'));
  realm().write(() => seedManager(realm()));
  for (const id of ['both', 'here', 'there', 'gone']) here(id, 0);
  house.takesCreations = true;
  if (isFirst) {
    // A seeding ends by making the back office master, which is why this case expects the lock and
    // the other one doesn't.
    house.tier = 'full';
    await seedingRecord.begin('push_virgin');
  } else {
    // Gives both sides a common state first. Without it the register would know no versions, and
    // the deletion of 'gone' below would never be sent.
    await sync();
    here('here', 1);
    here('new', 1);
    realm().write(() => realm().delete(realm().find('Taxe', 'gone')!));
    there('there', 2);
    there('both', 2);
  }

  let requests = 0;
  office.fate = async (): Promise<Fault | undefined> => {
    // Counts from 0, so number 2 spoils the third request. Counting goes on after the hit, which
    // the last line of `play` relies on.
    if (requests++ !== number || !end) return undefined;
    if (end !== 'register dies') return end;
    await register.loseDevice();
    return undefined;
  };
  await sync().catch(() => {});
  // An empty turn in the queue: work that was queued before it is over when the register restarts.
  await inCatalogueQueue(() => {});
  if (end === 'register dies') {
    await register.restart();
    reachBackOffice(office);
  }
  // Also ends the counting, so the syncs that follow don't add to `requests`.
  office.fate = () => undefined;
  // One sync may leave refused rows, or the end of the seeding, to the next.
  for (const _ of [1, 2, 3]) await sync();
  const rates = (rows: Iterable<{ readonly id: string; readonly taux: number }>) =>
    Object.fromEntries(Array.from(rows, ({ id, taux }) => [id, taux] as const).sort());
  // A deleted row can stay in the house without a payload and mustn't count as present.
  const rows = [...house.rows].filter(([key, { payload }]) => key.startsWith('taxe:') && payload);
  const ended = {
    here: rates(realm().all('Taxe')),
    there: rates(rows.map(([, { payload }]) => payload as { id: string; taux: number })),
    isLocked: house.locked,
  };
  await close();
  // With 7 requests, number 6 still gives a result and number 7 gives null.
  return number < requests ? ended : null;
}

test.each([
  ['both sides have changed', false, { both: 2, here: 1, new: 1, there: 2 }],
  ['the register fills an empty house', true, { both: 0, gone: 0, here: 0, there: 0 }],
])(
  'whatever request dies when %s, both end with the same',
  async (_, isFirst, rates) => {
    const expected = { here: rates, there: rates, isLocked: isFirst };
    for (const end of ENDS)
      for (let number = 0; ; number++) {
        const ended = await play(isFirst, number, end);
        if (!ended) break;
        // The end and the number stand on both sides so that a failure names the request that
        // broke.
        expect([end, number, ended]).toEqual([end, number, expected]);
      }
  },
  120_000,
);
