import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { createInterface } from 'node:readline';

export type RunningRegister = {
  /** As printed, with the key. */
  readonly address: string;
  /** Of the window that faces the guest. */
  readonly guestAddress: string;
  readonly port: number;
  /** As a power cut would end it, unless another signal is given. */
  end(signal?: NodeJS.Signals): Promise<void>;
  /** What the program makes of it is its own matter. */
  signal(signal: NodeJS.Signals): void;
};

/** Runs a program that serves a register and prints its addresses. */
export async function startRegister(program: string, ...options: string[]): Promise<RunningRegister> {
  const running = spawn(process.execPath, ['--import', 'tsx', program, ...options], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const [address, guestAddress] = await printedAddresses(running);
  return {
    address,
    guestAddress,
    port: Number(new URL(address).port),
    async end(signal = 'SIGKILL') {
      if (running.exitCode !== null || running.signalCode !== null) return;
      running.kill(signal);
      await once(running, 'exit');
    },
    signal: (signal) => void running.kill(signal),
  };
}

async function printedAddresses(running: ChildProcess): Promise<[string, string]> {
  let address = '';
  for await (const line of createInterface(running.stdout!)) {
    const [printed] = /http:\S+/.exec(line) ?? [];
    if (address && printed) return [address, printed];
    address ||= printed ?? '';
  }
  throw new Error('The register ended without printing its addresses');
}
