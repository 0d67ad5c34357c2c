/*
 * Finds USB printers by vendor and product id and writes print data straight to their device
 * files. The list is read again for each call, so a printer may come and go between calls. Opening
 * a device file goes through one queue per path, so a check and a print job, or two jobs, don't
 * have it open at the same time. A job ends when the printer has taken everything, when its time
 * is over or when the page has gone, and its file is closed before the next turn.
 */
import { constants, write } from 'node:fs';
import { access, type FileHandle, open } from 'node:fs/promises';
import { setTimeout as wait } from 'node:timers/promises';
import { promisify } from 'node:util';
import { RpcTarget } from 'capnweb';
import { notOpened } from '../../src/platform/notOpened';
import type { UsbPrinterCandidate, UsbPrinters } from '../../src/platform/UsbPrinters';
import type { Holdings } from '../Holdings';
import { endedBy } from './endedBy';
import type { UsbPrinterFile } from './listUsbPrinters';
import { Turns } from './Turns';

const PATIENCE_MS = 30_000;
const PAUSE_MS = 10;
// A blocked write would hold one of Node's four threads for files.
const FLAGS = constants.O_WRONLY | constants.O_APPEND | constants.O_NONBLOCK;

const writeBytes = promisify(write);

export class UsbPrinterService extends RpcTarget implements UsbPrinters {
  readonly #list: () => readonly UsbPrinterFile[];
  readonly #holdings: Holdings;
  readonly #turns = new Turns();

  constructor(list: () => readonly UsbPrinterFile[], holdings: Holdings) {
    super();
    this.#list = list;
    this.#holdings = holdings;
  }

  async listUsbPrinterCandidates(): Promise<UsbPrinterCandidate[]> {
    // The path of the device file stays here; callers name a printer by its ids.
    return this.#list().map(({ path: _path, ...candidate }) => candidate);
  }

  /** The system asks nobody: either this account may print, or it may not. */
  async requestUsbPermission(vendorId: number, productId: number): Promise<boolean> {
    const path = this.#find(vendorId, productId);
    return path !== undefined && isAnswered(access(path, constants.W_OK));
  }

  async checkUsbConnectivity(vendorId: number, productId: number): Promise<boolean> {
    const path = this.#find(vendorId, productId);
    if (!path) return false;
    // A printer at work counts as connected. Queueing behind its job could delay the answer by the
    // whole 30 seconds.
    if (this.#turns.isTaken(path)) return true;
    return this.#turns.take(path, () => isAnswered(open(path, FLAGS).then((file) => file.close())));
  }

  async printViaUsb(vendorId: number, productId: number, base64: string): Promise<boolean> {
    // False means that no such printer is listed; a job that fails rejects instead.
    const path = this.#find(vendorId, productId);
    if (!path) return false;
    await this.#turns.take(path, async () => {
      // Nothing has been written at this point, so the error is marked as not opened. Errors from
      // the printing itself pass unmarked, since part of the job may be on paper.
      const file = await open(path, FLAGS).catch((error) => Promise.reject(notOpened(error)));
      // The limit holds for the whole job, not for each write.
      await endedBy(
        this.#holdings,
        PATIENCE_MS,
        (signal) => print(file, Buffer.from(base64, 'base64'), signal),
        () => file.close(),
      );
    });
    return true;
  }

  #find(vendorId: number, productId: number): string | undefined {
    return this.#list().find((own) => own.vendorId === vendorId && own.productId === productId)?.path;
  }
}

/** Closing throws away what the printer hasn't taken yet, so the end is a write of nothing that it accepts. */
async function print(file: FileHandle, bytes: Buffer, signal: AbortSignal): Promise<void> {
  // Counts the bytes taken so far. If 5000 bytes go as 4096 and then 904, `at` reaches 5000, but
  // `rest` was 904 in that round; a third round with a `rest` of 0 ends the loop.
  let at = 0;
  for (let isTaken = false; !isTaken; ) {
    // After an abort the file is closed while this loop may still be pausing, so it must stop
    // before it writes again.
    signal.throwIfAborted();
    const rest = bytes.length - at;
    try {
      at += (await writeBytes(file.fd, bytes, at, rest)).bytesWritten;
      isTaken = rest === 0;
    } catch (error) {
      // The file doesn't block, so a printer that can't take more now answers EAGAIN. `at` is
      // unchanged, and the same bytes are tried again after the pause.
      if ((error as NodeJS.ErrnoException).code !== 'EAGAIN') throw error;
      await wait(PAUSE_MS);
    }
  }
}

async function isAnswered(work: Promise<unknown>): Promise<boolean> {
  return work.then(
    () => true,
    () => false,
  );
}
