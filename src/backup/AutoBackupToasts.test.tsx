// @vitest-environment jsdom
import { rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { cleanup, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { platform } from '../platform/platform';
import { AroundScreen } from '../testing/AroundScreen';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister } from '../testing/freshRegister';
import { sellVente } from '../testing/sellVente';
import { AutoBackupService } from './AutoBackupService';
import { AutoBackupToasts } from './AutoBackupToasts';
import { BackupSyncService } from './BackupSyncService';

test('whoever works reads that the register could not back itself up', async () => {
  const register = await freshRegister();
  // shouldBackup refuses an empty register, so without a sale no backup would even be tried.
  sellVente({});
  expectConsole('Dossier de sauvegarde', 'Erreur lors de la', 'Synchronisation cloud', 'sync incrémentale');
  render(<AutoBackupToasts />, { wrapper: AroundScreen });
  // A file where the backup folder belongs makes the backup fail.
  writeFileSync(join(platform.files.external, 'backups'), '');
  await platform.keyValue.set('@quillora_auto_backup_enabled', 'true');
  await AutoBackupService.performAutoBackup();
  await screen.findByText(/La sauvegarde automatique a échoué/);

  // A restored register sends to the cloud, but nobody has typed the password again.
  rmSync(join(platform.files.external, 'backups'));
  await BackupSyncService.setBackupType('cloud');
  Object.assign(platform, { settings: { cloudBackupAddress: 'https://cloud.example' } });
  // The failure above stored no date, so this one is due at once. It succeeds although the upload
  // doesn't: the files are written, and the missing password only raises its own message.
  expect(await AutoBackupService.performAutoBackup()).toMatchObject({ success: true });
  await screen.findByText(/dans le cloud : le mot de passe manque/);
  // The date was stored in spite of the cloud, so the next backup is about 24 hours off.
  expect(await AutoBackupService.performAutoBackup()).toMatchObject({ skipped: true });
  cleanup();
  await register.close();
});
