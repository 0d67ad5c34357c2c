// @vitest-environment jsdom
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { cleanup, render, screen } from '@testing-library/react';
import { test } from 'vitest';
import { platform } from '../platform/platform';
import { AroundScreen } from '../testing/AroundScreen';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister } from '../testing/freshRegister';
import { sellVente } from '../testing/sellVente';
import { AutoBackupService } from './AutoBackupService';
import { AutoBackupToasts } from './AutoBackupToasts';

test('whoever works reads that the register could not back itself up', async () => {
  const register = await freshRegister();
  sellVente({});
  expectConsole('Dossier de sauvegarde', 'Erreur lors de la');
  render(<AutoBackupToasts />, { wrapper: AroundScreen });
  writeFileSync(join(platform.files.external, 'backups'), '');
  await platform.keyValue.set('@quillora_auto_backup_enabled', 'true');
  await AutoBackupService.performAutoBackup();
  await screen.findByText(/La sauvegarde automatique a échoué/);
  cleanup();
  await register.close();
});
