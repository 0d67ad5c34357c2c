import { spawn } from 'node:child_process';
import { once } from 'node:events';

/** Of what a command says; the end tells why it failed. */
const KEPT = 2000;

/** Runs a program to its end. Nobody is there to answer its questions. */
export async function runCommand(command: string, ...values: string[]): Promise<void> {
  const running = spawn(command, values, { stdio: ['ignore', 'ignore', 'pipe'] });
  let errors = '';
  running.stderr.setEncoding('utf8').on('data', (text) => {
    errors = (errors + text).slice(-KEPT);
  });
  const [code, signal] = await once(running, 'close');
  if (code !== 0) throw new Error(`${command} ended with ${code ?? signal}: ${errors.trim()}`);
}
