import { readdirSync, readFileSync } from 'node:fs';
import { posix } from 'node:path';
import { expect, test } from 'vitest';

/** From the ground up: a folder imports from those above it in this list, and from none below or beside it. */
const FOLDERS = [
  ['platform', 'i18n'],
  ['data'],
  ['ui'],
  ['operators'],
  // Any stored type as a document, and back.
  ['records'],
  ['cart'],
  ['payment_modes'],
  ['tickets'],
  ['catalogue'],
  // The other machines. They listen to what happens below them: `tellOthers`, `ticketEvents`, `cartEvents`.
  ['cloud'],
  ['backup'],
  ['mesh'],
  ['printing'],
  ['customer_display'],
  ['cash_session'],
  ['reports'],
  ['terminals'],
  ['payment'],
  ['journal'],
  ['tables'],
  ['catalogue_settings'],
  ['onboarding'],
  ['ticket_panel'],
  ['sale'],
  // They know all that can be set.
  ['system_settings'],
  ['settings'],
  ['app'],
  // Only tests import from it.
  ['testing'],
];

/** Questions that one folder still asks of a later one. */
const KNOWN = [
  'backup/restore/printersOfOthers.ts asks printing',
  'payment_modes/ModePaiementService.ts asks cloud',
  'cloud/client/buildDeviceIdentityPayload.ts asks printing',
  'printing/slips/generateProductionTicket.ts asks tables',
];

const levelOf = (folder: string) => FOLDERS.findIndex((level) => level.includes(folder));

test('imports run downwards', () => {
  const entries = readdirSync(import.meta.dirname, { recursive: true, withFileTypes: true });
  const files = entries
    .filter((entry) => entry.isFile() && /(?<!\.test)\.tsx?$/.test(entry.name))
    .map(({ parentPath, name }) => posix.relative(import.meta.dirname, posix.join(parentPath, name)))
    .filter((file) => file.includes('/'));
  expect(
    [...new Set(files.map((file) => file.split('/')[0]!))].filter((folder) => levelOf(folder) < 0),
  ).toEqual([]);

  const upward = files.flatMap((file) => {
    const [folder] = file.split('/') as [string];
    const text = readFileSync(posix.join(import.meta.dirname, file), 'utf8');
    return Array.from(text.matchAll(/(?:from|import|import\() ?'(\.[^']+)'/g), ([, path]) =>
      posix.join(posix.dirname(file), path!).split('/'),
    )
      .filter(([to, inside]) => inside && to !== folder && levelOf(to!) >= levelOf(folder))
      .map(([to]) => `${file} asks ${to}`);
  });
  expect(upward.toSorted()).toEqual(KNOWN.toSorted());
});
