import fc from 'fast-check';
import { expect, test, vi } from 'vitest';
import type { Fault } from '../../../fakes/back_office/startBackOffice';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { RealmService } from '../../data/RealmService';
import { nextTurn } from '../../platform/time/nextTurn';
import { serializeForExport } from '../../records/serializeForExport';
import { expectConsole } from '../../testing/expectConsole';
import { pairedRegister, reachBackOffice } from '../../testing/pairedRegister';
import { seedManager } from '../../testing/seedManager';
import { syncFully as sync } from '../../testing/syncFully';
import { getCatalogVersions } from '../client/catalogMaps';
import { replaceBase } from '../replaceBase';
import { seedingRecord } from '../seeding/seedingRecord';

expectConsole(
  '[ProgrammationSync] confirmBoMasterCatalogLock',
  '[ProgrammationSync] Operators left out',
  '[ProgrammationSync] remote-config',
);

const dates = { dateCreation: new Date(0), dateModification: new Date(0) };
/** A screen is mirrored, a tax goes by dates. Each content is the number of the edit that made it. */
const KINDS = {
  taxe: {
    type: 'Taxe',
    make: (id: string, edit: number) => ({ ...{ id, code: id, libelle: id, taux: edit }, ...tax }),
  },
  ecran: {
    type: 'Ecran',
    make: (id: string, edit: number) => ({ ...{ id, nomEcran: id, ordre: edit }, ...screen }),
  },
} as const;
const tax = { actif: true, ordre: 0, inclureDansPrix: true, ...dates };
const screen = { ecranVisible: true, idMenuKiosk: '1', couleur: '#fff', ...dates };
type Kind = keyof typeof KINDS;
const kinds = Object.keys(KINDS) as Kind[];
const editOf = (payload: object) =>
  Number('taux' in payload ? payload.taux : (payload as { ordre: number }).ordre);

const ACTS = [
  'create',
  'edit',
  'remove',
  'create there',
  'edit there',
  'remove there',
  'sync',
  'sync',
  'power cut',
  'reset',
  'adopt',
] as const;
const act = fc.record({
  act: fc.constantFrom(...ACTS),
  kind: fc.constantFrom(...kinds),
  /** Which of the rows that are there. */
  pick: fc.nat(5),
  /** Of a sync: which request goes wrong, and how. */
  at: fc.nat(5),
  fault: fc.constantFrom<Fault | undefined>(
    undefined,
    'request lost',
    'half taken',
    'half answered',
    'answer lost',
  ),
});
const manners = fc.record({
  takesCreations: fc.boolean(),
  tellsAllDeletions: fc.boolean(),
  isSettled: fc.boolean(),
  /** The back office is to own the catalogue. */
  isFull: fc.boolean(),
  /** And has one already, and nobody here decides whether it takes this one's place. */
  isPutOff: fc.boolean(),
});

/** Plays the acts and throws at the first row that is lost, or replaced by an older one, without anybody having asked. */
async function play(
  { register, office }: Awaited<ReturnType<typeof pairedRegister>>,
  acts: readonly (typeof act extends fc.Arbitrary<infer A> ? A : never)[],
  manner: typeof manners extends fc.Arbitrary<infer M> ? M : never,
) {
  const { house } = office;
  const { isSettled, isFull, isPutOff, ...how } = manner;
  Object.assign(house, how);
  const realm = () => RealmService.getRealm();
  let edits = 0;
  const removed = new Set<string>();
  const seen = new Map<string, number>();
  /** The last change of each row that only this register has changed: nothing may undo it. */
  const own = new Map<string, number | undefined>();
  const others = new Set<string>();
  const seed = () =>
    realm().write(() => {
      seedManager(realm());
      for (const kind of kinds) realm().createOrUpdate(KINDS[kind].type, KINDS[kind].make('a', 0));
    });
  const rowsThere = () =>
    [...house.rows].flatMap(([key, { payload }]) =>
      payload && kinds.includes(key.split(':')[0] as Kind) ? [[key, editOf(payload)] as const] : [],
    );
  /** This register's own screens, which no house can take away that hasn't had them. */
  let screens = new Set<string>();
  /** The register is to give its own catalogue up. */
  let isAdopting = false;
  const noteAdoption = async () => {
    isAdopting = (await seedingRecord.read())?.mode === 'adopt_bo';
    if (isAdopting) own.clear();
  };
  const check = () => {
    const here = new Set(Array.from(realm().all('Ecran'), ({ id }) => `ecran:${id}`));
    for (const key of screens)
      expect(here.has(key) || removed.has(key) || isAdopting, `${key} is gone here`).toBe(true);
    screens = here;
    const now = new Map(rowsThere());
    for (const [key, edit] of seen) {
      if (!removed.has(key))
        expect(now.get(key), `${key} was lost, or an older copy replaced it`).toBeGreaterThanOrEqual(edit);
    }
    for (const [key, edit] of now) seen.set(key, edit);
  };
  seed();
  if (isFull || isPutOff) house.tier = 'full';
  if (isPutOff) house.write('taxe:theirs', serializeForExport(KINDS.taxe.make('theirs', 0), 'Taxe'));
  if (isSettled) await sync();

  for (const { act, kind, pick, at, fault } of acts) {
    // With an owner the catalogue is changed there first.
    if (house.locked && ['create', 'edit', 'remove'].includes(act)) continue;
    const { type, make } = KINDS[kind];
    const here = Array.from(realm().all(type), ({ id }) => id);
    const there = rowsThere().flatMap(([key]) =>
      key.startsWith(`${kind}:`) ? key.slice(kind.length + 1) : [],
    );
    const ids = act.endsWith('there') ? there : here;
    const id = act.startsWith('create') ? `new ${++edits}` : ids[pick % ids.length];
    const key = `${kind}:${id}`;
    if (id && ['create', 'edit'].includes(act))
      realm().write(() => realm().createOrUpdate(type, make(id, ++edits)));
    if (id && ['create there', 'edit there'].includes(act))
      house.write(key, serializeForExport(make(id, ++edits), type));
    if (id && act.startsWith('remove')) removed.add(key);
    // Before its first pull a register doesn't know the house, and gives way.
    const isKnown = Object.keys(await getCatalogVersions()).length > 0;
    if (id && (act.endsWith('there') || !isKnown)) others.add(key);
    else if (id && ['create', 'edit', 'remove'].includes(act))
      own.set(key, act === 'remove' ? undefined : edits);
    if (act === 'adopt' && (await seedingRecord.isOpen())) await seedingRecord.begin('adopt_bo');
    await noteAdoption();
    if (act === 'reset') own.clear();
    if (act === 'reset') screens.clear();
    if (id && act === 'remove') realm().write(() => realm().delete(realm().find(type, id)!));
    if (id && act === 'remove there') house.write(key);
    if (act === 'reset')
      await replaceBase(() => {
        realm().write(() => realm().deleteAll('Taxe', 'Ecran'));
        seed();
      });
    if (act === 'sync' || act === 'power cut') {
      let request = 0;
      let cut: Promise<void> | null = null;
      office.fate = async () => {
        if (request++ !== at) return undefined;
        if (act === 'power cut') cut = register.loseDevice();
        await cut;
        return act === 'sync' ? fault : undefined;
      };
      await sync().catch(() => {});
      office.fate = () => undefined;
      if (act === 'power cut') {
        await register.restart();
        reachBackOffice(office);
        // What the back office still did with the last request is done before anybody goes on here.
        await cut;
        await nextTurn();
      }
    }
    check();
  }

  await noteAdoption();
  for (const _ of [1, 2, 3]) await sync();
  check();
  for (const [key, edit] of rowsThere()) {
    const [kind, id] = key.split(':') as [Kind, string];
    const row = realm().find(KINDS[kind].type, id);
    expect(row && editOf(row), `${key} differs`).toBe(edit);
  }
  for (const [key, edit] of own) {
    const [kind, id] = key.split(':') as [Kind, string];
    const row = realm().find(KINDS[kind].type, id);
    if (!others.has(key)) expect(row ? editOf(row) : undefined, `the change of ${key} was undone`).toBe(edit);
  }
}

test('in whatever order both sides change, sync and break, nothing is lost and both end with the same', async () => {
  const runs = Number(process.env.RUNS ?? 5);
  const property = fc.asyncProperty(fc.array(act, { maxLength: 15 }), manners, async (acts, manner) => {
    const stage = await pairedRegister();
    await play(stage, acts, manner).finally(stage.close);
  });
  await fc.assert(property, { numRuns: runs });
  ConfigAuthorityService.setCatalogLocked(false);
  vi.restoreAllMocks();
}, 3_600_000);
