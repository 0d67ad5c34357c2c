/*
 * Checks against a played back office what the register accepts as its profile: the fields get
 * their own names, the device's own keys are dropped, and an answer that can't be used fails with
 * a message.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { pairedRegister } from '../../testing/pairedRegister';
import { fetchAssignedRemoteConfig } from './fetchAssignedRemoteConfig';

let running: Awaited<ReturnType<typeof pairedRegister>>;
beforeEach(async () => {
  running = await pairedRegister();
});
afterEach(() => running.close());

const profile = { profile_id: 'p1', profile_name: 'Bar', profile_updated_at: '2024-05-01T00:00:00.000Z' };

test('a profile may set anything but what the register counts and knows itself by', async () => {
  const values = {
    grid_rows: 3,
    code_caisse: '9',
    bo_wipe_target: '{"sales":9}',
    ticket_sequence_caisse_01: '1',
  };
  running.office.house.profile = { ...profile, values };
  expect(await fetchAssignedRemoteConfig()).toEqual({
    profileId: 'p1',
    profileName: 'Bar',
    profileUpdatedAt: '2024-05-01T00:00:00.000Z',
    values: { grid_rows: 3 },
  });
  // A list is no set of settings and gives no values, rather than one named '0'.
  running.office.house.profile = { ...profile, values: ['grid_rows'] };
  expect(await fetchAssignedRemoteConfig()).toMatchObject({ values: {} });
});

// The HTML page comes with status 200, so the status alone isn't enough; an `error` text replaces
// the general message.
test.each([
  ['HTML page', 'remote-config (200)'],
  [{ status: 500, says: {} }, 'remote-config (500)'],
  [{ status: 403, says: { error: 'Désactivé' } }, 'Désactivé'],
] as const)('%j is no profile', async (fault, message) => {
  running.office.fail('GET remote-config', fault);
  await expect(fetchAssignedRemoteConfig()).rejects.toThrow(message);
});
