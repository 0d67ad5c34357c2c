import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { createInterface } from 'node:readline';

type Options = { dataFolder: string; port?: number; dev?: boolean };

export type RunningRegister = {
  /** As printed, with the key. */
  readonly address: string;
  readonly port: number;
  /** As a power cut would end it, unless another signal is given. */
  end(signal?: NodeJS.Signals): Promise<void>;
};

/** The register's program, just as `npm start` runs it. */
export async function startRegister({ dataFolder, port = 0, dev }: Options): Promise<RunningRegister> {
  const program = spawn(
    process.execPath,
    [
      ...['--import', 'tsx', 'device/start.ts'],
      ...['--data', dataFolder, '--port', String(port)],
      ...(dev ? ['--dev'] : []),
    ],
    { stdio: ['ignore', 'pipe', 'inherit'] },
  );
  const address = await printedAddress(program);
  return {
    address,
    port: Number(new URL(address).port),
    async end(signal = 'SIGKILL') {
      if (program.exitCode !== null || program.signalCode !== null) return;
      program.kill(signal);
      await once(program, 'exit');
    },
  };
}

async function printedAddress(program: ChildProcess): Promise<string> {
  for await (const line of createInterface(program.stdout!)) {
    const [address] = /http:\S+/.exec(line) ?? [];
    if (address) return address;
  }
  throw new Error('The register ended without printing its address');
}
