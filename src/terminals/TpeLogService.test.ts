import { afterEach, beforeEach, expect, test } from 'vitest';
import { RealmService } from '../data/RealmService';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { TpeLogService } from './TpeLogService';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

test('entries are purged by their age', () => {
  const realm = RealmService.getRealm();
  realm.write(() => {
    for (const days of [89, 91, 200]) {
      const timestamp = new Date(Date.now() - days * 24 * 60 * 60 * 1000);
      const entry = { level: 'info', source: 'tim', action: 'connect', message: '' };
      realm.create('TpeLog', { id: `${days}`, timestamp, ...entry });
    }
  });
  expect(TpeLogService.purgeOldLogs()).toBe(2);
  expect(TpeLogService.purgeOldLogs()).toBe(0);
  expect(realm.find('TpeLog', '89')).not.toBeNull();
});
