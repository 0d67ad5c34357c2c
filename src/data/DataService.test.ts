/*
 * Tests the wiping of a register and the code that confirms it. The reset runs on records that
 * link to each other, and is checked both in the open store and after a restart. The code is
 * tested twice: how it is made from the clock, and which forms are accepted.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { DataService } from './DataService';
import { RealmService } from './RealmService';
import { schemas } from './schema/schemas';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // Comes first, so that the register closes under the real clock.
  vi.useRealTimers();
  await register.close();
});

test('a reset deletes every record, also from the file', async () => {
  const realm = RealmService.getRealm();
  expect(DataService.hasExistingData()).toBe(false);
  realm.write(() => {
    const famille = realm.create('Famille', { id: 'f', libelle: 'Boissons', centresProduction: ['bar'] });
    const ticket = realm.create('Ticket', {
      id: 't',
      numero: '1',
      dateCreation: new Date(),
      statut: 'en_cours',
      totalHT: 0,
      totalTVA: 0,
      totalTTC: 0,
    });
    realm.create('SousFamille', { id: 's', libelle: 'Vins', famille, tvaFixe: false });
    realm.create('Utilisateur', {
      id: 'u',
      nom: 'A',
      prenom: 'B',
      actif: true,
      dateCreation: new Date(),
      tickets: [ticket],
    });
  });
  expect(DataService.hasExistingData()).toBe(true);

  expect(await DataService.resetAllData()).toBe(true);
  expect(DataService.hasExistingData()).toBe(false);
  // Without an open store the answer is false, and nothing is thrown.
  RealmService.close();
  expect(DataService.hasExistingData()).toBe(false);
  await register.restart();
  // After the restart, whatever is left must have come from the file. ModePaiement is passed over,
  // since a start gives it the tip modes.
  const left = schemas.filter(
    ({ name }) => name !== 'ModePaiement' && RealmService.getRealm().all(name).exists(),
  );
  expect(left).toEqual([]);
});

test('the confirmation code is the hour, the minute and the day', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  // Months count from 0, so this is 3 March at 9:05, which gives 09, 05 and 03.
  vi.setSystemTime(new Date(2024, 2, 3, 9, 5));
  expect(DataService.generateResetCode()).toBe('090503');
});

// The refused codes each break one rule: hour 24, minute 60, day 00, day 32, a digit too few or
// too many, a letter, a trailing line break.
test.each([
  ['000001', true],
  ['235931', true],
  ['240001', false],
  ['006001', false],
  ['000000', false],
  ['000032', false],
  ['00001', false],
  ['0000011', false],
  ['00000a', false],
  ['000001\n', false],
])('the code %j is valid: %s', (code, valid) => {
  expect(DataService.validateResetCode(code)).toBe(valid);
});
