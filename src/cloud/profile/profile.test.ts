/*
 * Applies profiles to a paired register and reads the settings, flags, logo and currency that come
 * of them. `assign` puts a profile into the played house, `apply` fetches and applies it, and
 * `setting` reads one value back. Since a revision that was applied before is skipped, `assign`
 * makes a new one each time unless the test names it. Most tests assign several profiles in a row,
 * because what the former one had set decides what the next has to take back.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { loadRealmConfig } from '../../data/loadRealmConfig';
import { DeviseService } from '../../data/money/DeviseService';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { EscPosLogoService } from '../../printing/EscPosLogoService';
import { expectConsole } from '../../testing/expectConsole';
import { pairedRegister } from '../../testing/pairedRegister';
import { sellVente } from '../../testing/sellVente';
import { writeSettings } from '../../testing/writeSettings';
import { cloudEvents } from '../client/cloudEvents';
import { replaceBase } from '../replaceBase';
import { fetchAssignedRemoteConfig } from './fetchAssignedRemoteConfig';
import { SorvakRemoteConfigService } from './SorvakRemoteConfigService';

let running: Awaited<ReturnType<typeof pairedRegister>>;
beforeEach(async () => {
  running = await pairedRegister();
});
afterEach(() => running.close());

/**
 * Counts on through the tests and isn't reset, so no two profiles get the same revision by
 * accident.
 */
let revision = 0;
function assign(values: object, profile_updated_at = `revision ${++revision}`): void {
  running.office.house.profile = { profile_id: 'p1', profile_name: 'Bar', profile_updated_at, values };
}
const apply = () => SorvakRemoteConfigService.applyAssignedRemoteConfigReplaceAll();
/**
 * The cast lets any name through, as profiles also set keys that the register's own types don't
 * know.
 */
const setting = (key: string) => loadRealmConfig(key as 'pays');

test('a profile may set anything but what the register counts and knows itself by', async () => {
  const own = { code_caisse: '9', bo_wipe_target: '{"sales":9}', ticket_sequence_caisse_01: '1' };
  assign({ grid_rows: 3, ...own }, 'first');
  expect(await fetchAssignedRemoteConfig()).toEqual({
    profileId: 'p1',
    profileName: 'Bar',
    profileUpdatedAt: 'first',
    values: { grid_rows: 3 },
  });
});

test.each([
  ['HTML page', 'remote-config (200)'],
  [{ status: 500, says: {} }, 'remote-config (500)'],
  [{ status: 403, says: { error: 'Désactivé' } }, 'Désactivé'],
] as const)('%j is no profile, and changes nothing', async (fault, message) => {
  // A good profile goes first, so that the '3' at the end shows that a failed one takes nothing
  // back.
  assign({ grid_rows: 3 });
  await apply();
  running.office.fail('GET remote-config', fault);
  await expect(apply()).rejects.toThrow(message);
  expect(setting('grid_rows')).toBe('3');
});

test('a new profile takes the place of the former, and is applied once', async () => {
  const heard = vi.fn();
  const stops = [
    cloudEvents.on('profileRead', () => heard('read')),
    cloudEvents.on('profileApplied', () => heard('applied')),
  ];
  assign({ a: true, b: 12.5, c: { d: null }, message: null });
  expect(await apply()).toMatchObject({ applied: 4, skipped: false, profileName: 'Bar' });
  // Settings are text: 12.5 becomes '12.5', an object its JSON and null an empty text. Null still
  // counts as set, hence 4 applied.
  expect(['a', 'b', 'c', 'message', 'assigned_config_name'].map(setting)).toEqual([
    ...['true', '12.5', '{"d":null}', '', 'Bar'],
  ]);

  assign({ a: 1 }, 'second');
  await apply();
  // What the new profile no longer names becomes empty; b and c came from the former one.
  expect(['a', 'b', 'c'].map(setting)).toEqual(['1', '', '']);
  // Under the same revision a change made at the register stays. The profile is still read, which
  // is why 'read' is heard a third time without an 'applied'.
  writeSettings({ a: 'changed here' } as object);
  expect(await apply()).toEqual({ applied: 0, skipped: true, profileId: 'p1' });
  expect(heard.mock.calls.flat()).toEqual(['read', 'applied', 'read', 'applied', 'read']);

  // Another database doesn't hold it yet.
  await replaceBase(() => {});
  await apply();
  expect(setting('a')).toBe('1');
  for (const stop of stops) stop();
});

test('a profile that comes too late for its house is left out', async () => {
  assign({ a: 1 });
  // Starts before `apply` and holds on until the profile has been asked for. The token thus
  // changes after `apply` has noted the old one and before it may write.
  const late = replaceBase(async () => {
    await vi.waitFor(() => expect(running.office.heard.at(-1)!.request).toContain('remote-config'));
    await platform.secure.set('@sorvak_cloud_jwt', 'of another house');
  });
  await expect(Promise.all([apply(), late])).rejects.toThrow('former pairing');
  expect(setting('a')).toBeNull();
});

test('what the profile lists is on, what it leaves out is off, and types without a list stay', async () => {
  const realm = RealmService.getRealm();
  const date = new Date(0);
  realm.write(() => {
    for (const [id, actif] of [
      ['r1', false],
      ['r2', true],
    ] as const)
      realm.create('Remise', {
        ...{ id, actif, libelle: id, type: 'pourcentage', valeur: 10, ordre: 0 },
        ...{ dateCreation: date, dateModification: date },
      });
  });
  const modes = () => Array.from(realm.all('ModePaiement'), ({ actif }) => actif);
  const before = modes();
  const active = () => Array.from(realm.all('Remise'), ({ id, actif }) => [id, actif]);
  // The second list is JSON text: ' r2 ' is trimmed and null dropped. Null and a text that is no
  // list both switch off everything.
  for (const [ids, expected] of [
    [['r1'], [true, false]],
    ['[" r2 ", null]', [false, true]],
    [null, [false, false]],
    ['no list', [false, false]],
  ] as const) {
    // The revision stays the same on purpose: the lists are applied even when the rest of the
    // profile is skipped.
    assign({ active_remise_ids: ids }, 'always the same');
    await apply();
    expect(active()).toEqual([
      ['r1', expected[0]],
      ['r2', expected[1]],
    ]);
  }
  expect(modes()).toEqual(before);
  // Null and not '': the list was used for the flags and never stored as a setting.
  expect(setting('active_remise_ids')).toBeNull();
});

// The register starts at 4:15. An hour of 25.7 is cut to 25 and held at 23 while the minute stays
// 15; 'abc' and the blank text change nothing.
test.each([
  [
    { accounting_day_hour: 0, accounting_day_minute: '30' },
    { hour: 0, minute: 30 },
  ],
  [{ accounting_day_hour: 25.7 }, { hour: 23, minute: 15 }],
  [{ accounting_day_hour: 'abc' }, { hour: 4, minute: 15 }],
  [{ accounting_day_hour: '' }, { hour: 4, minute: 15 }],
])('with %j the day starts at %j', async (values, expected) => {
  writeSettings({ accounting_day_settings: '{"hour":4,"minute":15}' });
  assign(values);
  await apply();
  expect(JSON.parse(setting('accounting_day_settings')!)).toMatchObject(expected);
});

test('the logo stays until another one comes or logos are switched off', async () => {
  for (const [values, expected] of [
    [{ ticket_logo_escpos_base64: ' G0A= ', ticket_logo_enabled: true }, 'G0A='],
    [{ ticket_logo_enabled: 'true' }, 'G0A='],
    [{ ticket_logo_escpos_base64: null, ticket_logo_enabled: false }, ''],
  ] as const) {
    assign(values);
    await apply();
    // Switches logos on by hand, so that an empty result in the last round means that the logo
    // itself is gone.
    writeSettings({ ticket_logo_enabled: 'true' });
    expect(await EscPosLogoService.getBase64()).toBe(expected);
  }
});

test('once something was sold the currency stays, whatever profiles say and no longer say', async () => {
  expectConsole('Surcharge back-office de la devise');
  assign({ devise_defaut: 'EUR' });
  await apply();
  expect(setting('devise_defaut')).toBe('EUR');
  expect(DeviseService.getDeviseByCode('EUR')?.tauxChange).toBe(1);
  sellVente({ statut: 'finalise' });
  // The first profile drops the currency, the second wants another, the third drops that again;
  // none of them may touch EUR after the sale.
  for (const values of [{}, { devise_defaut: 'CHF', other: 1 }, {}]) {
    assign(values);
    await apply();
    expect(setting('devise_defaut')).toBe('EUR');
  }
  // The profile is still followed in everything else: 'other' was set and then emptied.
  expect(setting('other')).toBe('');
});

test('as long as a cash session is open the drawer stays counted, and no longer than that', async () => {
  assign({ cash_drawer_mode: 'obligatoire' });
  await apply();
  const realm = RealmService.getRealm();
  const open = { id: 's1', numero: '1', statut: 'ouverte', dateOuverture: new Date() };
  realm.write(() => realm.create('SessionCaisse', open as never));
  // Without the open session, a profile that no longer names the mode would empty it.
  assign({});
  await apply();
  expect(setting('cash_drawer_mode')).toBe('obligatoire');
  realm.write(() => realm.deleteAll('SessionCaisse'));
  // The same empty profile once more, under a new revision, or it would be skipped and the mode
  // would stay.
  assign({});
  await apply();
  expect(setting('cash_drawer_mode')).toBe('');
});
