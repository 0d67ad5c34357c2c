import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { text } from 'node:stream/consumers';

/**
 * Runs a program of ours in a network of its own, where nobody else announces anything and nothing leaves the machine.
 * Answers what it printed, one JSON value; what it says on the way goes to the console.
 */
export async function runAlone(program: string, ...options: string[]): Promise<unknown> {
  const own = process.getuid?.() === 0 ? ['--net'] : ['--net', '--map-root-user'];
  const command = 'ip link set lo up multicast on && exec "$0" --import tsx "$@"';
  const running = spawn('unshare', [...own, 'sh', '-c', command, process.execPath, program, ...options], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const [printed] = await Promise.all([text(running.stdout), once(running, 'close')]);
  if (running.exitCode !== 0) throw new Error(`${program} ended with ${running.exitCode}: ${printed}`);
  return JSON.parse(printed);
}
