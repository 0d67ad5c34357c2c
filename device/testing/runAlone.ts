import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { text } from 'node:stream/consumers';

const NETWORK = process.getuid?.() === 0 ? ['--net'] : ['--net', '--map-root-user'];

/** Whether this machine gives programs networks of their own. */
export const canRunAlone = (): boolean => spawnSync('unshare', [...NETWORK, 'true']).status === 0;

/**
 * Runs a program of ours in a network of its own, where nobody else announces anything and nothing leaves the machine.
 * Answers what it printed, one JSON value; what it says on the way goes to the console.
 */
export async function runAlone(program: string, ...options: string[]): Promise<unknown> {
  const command = 'ip link set lo up multicast on && exec "$0" --import tsx "$@"';
  return resultOf('unshare', ...NETWORK, 'sh', '-c', command, process.execPath, program, ...options);
}

/** The same program in the machine's own network. */
export const runHere = (program: string, ...options: string[]): Promise<unknown> =>
  resultOf(process.execPath, '--import', 'tsx', program, ...options);

async function resultOf(command: string, ...values: string[]): Promise<unknown> {
  const running = spawn(command, values, { stdio: ['ignore', 'pipe', 'inherit'] });
  const [printed] = await Promise.all([text(running.stdout), once(running, 'close')]);
  if (running.exitCode !== 0)
    throw new Error(`${values.join(' ')} ended with ${running.exitCode}: ${printed}`);
  return JSON.parse(printed);
}
