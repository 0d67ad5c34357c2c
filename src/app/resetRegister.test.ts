/*
 * Runs a register through pairing, unpairing, reset and a second pairing with the same house, and
 * checks that its staff comes back.
 */
import { expect, test } from 'vitest';
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { RealmService } from '../data/RealmService';
import { UserService } from '../operators/UserService';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { pairedRegister } from '../testing/pairedRegister';
import { seedManager } from '../testing/seedManager';
import { syncFully } from '../testing/syncFully';
import { resetRegister } from './resetRegister';

test('the staff of a house can log in at a register that was emptied and then paired with it', async () => {
  const { office, close } = await pairedRegister();
  const realm = RealmService.getRealm();
  realm.write(() => seedManager(realm));
  await syncFully();
  // The reset answers false while the back office is in charge, so the pairing has to go first.
  await SorvakCloudService.clearPairing();
  expect(await resetRegister()).toBe(true);
  // The reset itself seeds the tip modes again, before any new sync.
  expect(ModePaiementService.getTipModeId('pourboire_tpe')).not.toBeNull();
  await SorvakCloudService.pairWithCode(office.pairings.codeFor({ house: office.house }));
  await syncFully();
  // The reset brings no operators, so this one arrived with the second sync.
  expect(UserService.getAllUsers().map(({ id }) => id)).toEqual(['chef']);
  await close();
});
