import { spawn } from 'node:child_process';

/** What hangs on the other end of a serial line: a terminal of its own, with a device file that opens like one. */
export async function startSerialDevice() {
  // `script` passes on what is written to the terminal; the terminal says its name first.
  const line = spawn('script', ['-qfc', 'stty raw -echo; tty; exec sleep 600', '/dev/null'], {
    stdio: ['pipe', 'pipe', 'ignore'],
  });
  let received = Buffer.alloc(0);
  let hear = () => {};
  line.stdout.on('data', (bytes: Buffer) => {
    received = Buffer.concat([received, bytes]);
    hear();
  });

  async function until(isThere: () => boolean): Promise<void> {
    while (!isThere())
      await new Promise<void>((resolve) => {
        hear = resolve;
      });
  }

  await until(() => received.includes('\n'));
  const path = received.toString('latin1').trim();
  received = Buffer.alloc(0);
  return {
    path,
    /** Waits for that many bytes; in hexadecimal. */
    async received(count: number): Promise<string> {
      await until(() => received.length >= count);
      return received.toString('hex');
    },
    /** Takes no more bytes. */
    stall: () => line.kill('SIGSTOP'),
    stop: () => line.kill('SIGKILL'),
  };
}
