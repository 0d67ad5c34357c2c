/*
 * Runs `keepRunning` in a process of its own whose output has lost its reader, and expects it to
 * reach its own exit.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';

const PROGRAM = `
  import { keepRunning } from ${JSON.stringify(join(import.meta.dirname, 'keepRunning.ts'))};
  keepRunning();
  process.stdin.resume().on('end', async () => {
    console.log('Nobody hears this.');
    for (let turn = 0; turn < 1000; turn++) await new Promise(setImmediate);
    process.exit(7);
  });
`;

test('a register whose output nobody reads any more goes on', async () => {
  const running = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '-e', PROGRAM]);
  onTestFinished(() => void running.kill('SIGKILL'));
  running.stdout.destroy();
  running.stderr.destroy();
  running.stdin.end();
  // Code 7 without a signal: neither the failed write nor the kill ended it.
  expect(await once(running, 'exit')).toEqual([7, null]);
});
