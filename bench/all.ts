import { spawnSync } from 'node:child_process';
import { join } from 'node:path';

/** Each in a process of its own, so that none pays for what another has left in memory. */
for (const [name, title] of [
  ['database', 'The database'],
  ['browser', 'In the browser'],
  ['large', 'After some years'],
  ['catalogue', 'The catalogue'],
  ['editing', 'Editing the catalogue'],
  ['records', 'Records in and out'],
  ['backups', 'Backups'],
  ['cart', 'The cart'],
  ['reports', 'The reports'],
  ['guests', 'What guests see'],
  ['mesh', 'Several registers'],
  ['restaurant', 'The demo restaurant'],
]) {
  console.log(`\n${title}\n`);
  const args = [...process.execArgv, join(import.meta.dirname, `${name}.ts`), ...process.argv.slice(2)];
  const { status } = spawnSync(process.execPath, args, { stdio: 'inherit' });
  if (status !== 0) process.exitCode = 1;
}
