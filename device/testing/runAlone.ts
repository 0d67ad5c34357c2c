import { execFile } from 'node:child_process';
import { userInfo } from 'node:os';
import { promisify } from 'node:util';

const NETWORK = ['--net', ...(userInfo().uid === 0 ? [] : ['--map-root-user'])];

/**
 * Runs a program of ours in a network of its own, where nobody else announces anything and nothing leaves the machine.
 * Answers what it printed, one JSON value.
 */
export async function runAlone(program: string, ...options: string[]): Promise<unknown> {
  const command = 'ip link set lo up multicast on && exec "$0" --import tsx "$@"';
  const { stdout } = await promisify(execFile)('unshare', [
    ...NETWORK,
    'sh',
    '-c',
    command,
    process.execPath,
    program,
    ...options,
  ]);
  return JSON.parse(stdout);
}
