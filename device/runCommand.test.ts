/*
 * Runs real shell commands through runCommand to check that its promise resolves on code 0,
 * however much is printed, and otherwise rejects with the code and the last errors.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { runCommand } from './runCommand';

test('a command may say much, is asked nothing back, and tells at the end why it failed', async () => {
  // 3 MB, then a question that nobody will answer.
  await runCommand('sh', '-c', 'head -c 3000000 /dev/zero; head -c 3000000 /dev/zero >&2; ! read answer');
  await expect(runCommand('sh', '-c', 'echo no room >&2; exit 3')).rejects.toThrow('ended with 3: no room');
  await expect(runCommand('no such command')).rejects.toThrow('ENOENT');
});

test('a command may leave something running, such as the new version', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'quillora-command-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  // The folder is the script's $0, so the loop holds stderr open until the folder is removed.
  await runCommand('sh', '-c', 'while [ -e "$0" ]; do sleep 0.1; done &', folder);
});
