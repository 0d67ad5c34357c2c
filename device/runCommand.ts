import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as wait } from 'node:timers/promises';

/** Of what a command says; the end tells why it failed. */
const KEPT = 2000;
/** So long its last words may be on their way. */
const LAST_WORDS_MS = 1000;

/** Runs a program to its end, though not that of what it leaves running. Nobody is there to answer its questions. */
export async function runCommand(command: string, ...values: string[]): Promise<void> {
  const running = spawn(command, values, { stdio: ['ignore', 'ignore', 'pipe'] });
  let errors = '';
  running.stderr.setEncoding('utf8').on('data', (text) => {
    errors = (errors + text).slice(-KEPT);
  });
  const said = new Promise((resolve) => running.stderr.once('close', resolve));
  const [code, signal] = await once(running, 'exit');
  if (code === 0) return;
  await Promise.race([said, wait(LAST_WORDS_MS)]);
  throw new Error(`${command} ended with ${code ?? signal}: ${errors.trim()}`);
}
