/*
 * Lists, reads, writes, sends and downloads files for a caller over RPC. A path that is given
 * passes through `#own` first, which resolves links and rejects what lies outside the permitted
 * places; the work goes on with the resolved path. Writes, downloads and documents of records go
 * through `writeFileWhole`, so that a failure midway leaves the old file as it was. What comes
 * from the network runs through `arriving`, which marks its failures as network errors. Between
 * calls only the open texts and the number of documents in the making change.
 */
import { createHash } from 'node:crypto';
import { createReadStream } from 'node:fs';
import { lstat, mkdir, readdir, realpath, rm, stat } from 'node:fs/promises';
import { basename, dirname, join, resolve, sep } from 'node:path';
import { Readable } from 'node:stream';
import { RpcTarget } from 'capnweb';
import type { DocumentPart, Download, FileEntry, Upload, Volume } from '../../src/platform/Files';
import type { Bytes, DeviceAbout, DeviceFiles } from '../../src/platform/link/DeviceApi';
import { type Fetcher, networkError } from '../Fetcher';
import type { Holdings } from '../Holdings';
import { keepRoom } from './keepRoom';
import { OpenTexts } from './OpenTexts';
import { openPlainFile } from './openPlainFile';
import { recordsDocument } from './recordsDocument';
import { removeUnfinishedFiles, writeFileWhole } from './writeFileWhole';

const PROGRESS_EVERY = 100;
const MINUTE = 60_000;
/** Bytes. What brings less within a minute would take hours, or never end. */
const LEAST_A_MINUTE = 64 * 1024;
/** Another register may be writing to the same stick. */
const LEFT_ALONE = 10 * 60_000;
const LONGEST_TEXT = 1024 * 1024;

type Machine = {
  readonly folders: DeviceAbout['folders'];
  readonly database: string;
  readonly volumes: () => Promise<readonly Volume[]>;
  readonly fetcher: Fetcher;
  readonly holdings: Holdings;
};

/** The files of the register's own folders and of the volumes that are mounted, and no others. */
export class FilesService extends RpcTarget implements DeviceFiles {
  readonly #machine: Machine;
  readonly #texts: OpenTexts;
  /**
   * A number, not a flag: when two documents are made at once, the end of the first must not look
   * like the end of both.
   */
  #documents = 0;

  constructor(machine: Machine) {
    super();
    this.#machine = machine;
    this.#texts = new OpenTexts(machine.holdings);
  }

  volumes(): Promise<readonly Volume[]> {
    return this.#machine.volumes();
  }

  async list(folder: string): Promise<FileEntry[]> {
    const path = await this.#own(folder);
    // A stick may hold pipes, links and devices, too.
    const plain = (await readdir(path, { withFileTypes: true })).filter((e) => e.isFile() || e.isDirectory());
    // An entry may vanish between `readdir` and `lstat`; it is left out, and the rest of the list
    // still arrives.
    const entries = await Promise.all(plain.map(({ name }) => entryOf(join(path, name)).catch(() => null)));
    return entries.filter((entry) => entry !== null);
  }

  async stat(path: string): Promise<FileEntry> {
    return entryOf(await this.#own(path));
  }

  async exists(path: string): Promise<boolean> {
    // A path outside the permitted places rejects here; only a failing `stat` answers false.
    const own = await this.#own(path);
    return stat(own).then(
      () => true,
      () => false,
    );
  }

  async read(path: string): Promise<Bytes> {
    // Opened first, because a stream that can't be would only fail once it is read.
    const fd = openPlainFile(await this.#own(path));
    return Readable.toWeb(createReadStream('', { fd, highWaterMark: 256 * 1024 })) as Bytes;
  }

  async openText(path: string): Promise<number> {
    return this.#texts.open(await this.#own(path));
  }

  nextText(key: number): Buffer | null {
    return this.#texts.next(key);
  }

  closeText(key: number): Promise<void> {
    return this.#texts.close(key);
  }

  async write(path: string, content: Bytes): Promise<void> {
    await writeFileWhole(await this.#own(path), async (file) => {
      // `writeFile` on an open handle goes on from where the last one ended, so the slices follow
      // one another.
      for await (const slice of content as unknown as AsyncIterable<Uint8Array>) await file.writeFile(slice);
    });
  }

  async writeRecords(path: string, parts: readonly DocumentPart[]): Promise<Record<string, number>> {
    const own = await this.#own(path);
    const { database, holdings } = this.#machine;
    // A stick may have been pulled in the middle of an earlier one.
    removeUnfinishedFiles(dirname(own), LEFT_ALONE);
    // `counts` is still empty here. It is filled while `content` is read, so it is returned only
    // after the write.
    const { content, counts } = recordsDocument(database, parts, holdings);
    this.#documents++;
    try {
      await writeFileWhole(own, async (file) => {
        for await (const slice of keepRoom(own, database, content)) await file.writeFile(slice);
      });
    } finally {
      this.#documents--;
    }
    return counts;
  }

  /** Whether a document is being made of the database. */
  get isReadingRecords(): boolean {
    return this.#documents > 0;
  }

  async delete(path: string): Promise<void> {
    const own = await this.#own(path);
    // Both sides are real paths, so a root is recognised by whatever link or `..` it was asked
    // for.
    if ((await this.#roots()).includes(own)) throw new Error(`The folder must stay: ${path}`);
    await rm(own, { recursive: true });
  }

  async makeFolder(path: string): Promise<void> {
    await mkdir(await this.#own(path), { recursive: true, mode: 0o700 });
  }

  async send({ url, headers, content }: Upload): Promise<{ status: number; text: string }> {
    const parts = await Promise.all(
      content.map(async (part) => {
        // Bytes, not characters: an `é` counts 2.
        if (typeof part === 'string') return { text: part, size: Buffer.byteLength(part) };
        const { path, from = 0 } = part;
        const own = await this.#own(path);
        // Of a file of 1000 bytes with `from` 400, 600 are counted, and the stream in `body`
        // starts at byte 400, so that the announced length fits what is sent.
        return { own, from, size: (await stat(own)).size - from };
      }),
    );
    const size = parts.reduce((sum, part) => sum + part.size, 0);
    // Being a generator, it opens a file only when its turn comes; neither the open files nor
    // their contents pile up.
    async function* body() {
      for (const part of parts) {
        if ('text' in part) yield Buffer.from(part.text!);
        else yield* createReadStream('', { fd: openPlainFile(part.own!), start: part.from });
      }
    }
    const request = { url, method: 'POST', headers: { ...headers, 'Content-Length': String(size) } };
    const answer = await this.#machine.fetcher.fetch(request, Readable.from(body()));
    return { status: answer.statusCode, text: await shortText(answer.body) };
  }

  async download({ url, body, path, headers, largest = Number.POSITIVE_INFINITY, onProgress }: Download) {
    const own = await this.#own(path);
    const request = { url, headers, method: body === undefined ? 'GET' : 'POST' };
    const answer = await this.#machine.fetcher.fetch(request, body === undefined ? null : Buffer.from(body));
    const status = answer.statusCode;
    // A refusal returns before anything is written, so a file already at `path` stays.
    if (status < 200 || status > 299) return { status, sha256: null, refusal: await shortText(answer.body) };

    // Stays 0 when the answer doesn't say how long it is.
    const total = Number(answer.headers['content-length'] ?? 0);
    const hash = createHash('sha256');
    let received = 0;
    let told = Date.now();
    let minute = { begun: told, received };
    await onProgress?.(0, total);
    await writeFileWhole(own, async (file) => {
      for await (const slice of keepRoom(own, this.#machine.database, arriving(answer.body))) {
        received += slice.length;
        // Thrown while the file is being filled, so `writeFileWhole` removes the temporary one and
        // never renames it.
        if (received > largest) throw new Error(`The answer is longer than ${largest} bytes`);
        // With 70,000 bytes since the window began, a new one begins; with 60,000, which is less
        // than 65,536, the download fails.
        if (Date.now() - minute.begun > MINUTE) {
          if (received - minute.received < LEAST_A_MINUTE) throw networkError(new Error('it only trickles'));
          minute = { begun: Date.now(), received };
        }
        hash.update(slice);
        await file.writeFile(slice);
        if (Date.now() - told < PROGRESS_EVERY) continue;
        told = Date.now();
        await onProgress?.(received, total);
      }
    });
    // The loop skips reports that would follow the last too closely, so the final count is told
    // once more, when the file is in its place.
    await onProgress?.(received, total);
    return { status, sha256: hash.digest('hex') };
  }

  /** Not once for all: the user's downloads may be made, or moved to another disk, at any time. */
  #roots(): Promise<string[]> {
    return Promise.all(Object.values(this.#machine.folders).map(realPath));
  }

  /**
   * The real path, links followed, if it lies in one of the register's folders or on a volume. Whoever prepared a stick
   * may have put links there: none leads from it to the register's own files.
   */
  async #own(path: string): Promise<string> {
    const asked = resolve(path);
    const real = await realPath(asked);
    const roots = await this.#roots();
    // Both forms must fit. A link on a stick that leads into a folder of the register has a real
    // path within the roots, but was asked for by one outside them; it falls through to the
    // volumes, where its target would have to lie. The folders count as they are named, too, since
    // one of them may itself be reached by a link.
    if (isWithin(real, roots) && isWithin(asked, [...roots, ...Object.values(this.#machine.folders)]))
      return real;
    const volumes = await this.#machine.volumes();
    const mounted = volumes.flatMap(({ path, ownFolder }) => [path, ownFolder ?? path]);
    if (isWithin(real, mounted)) return real;
    throw new Error(`Outside the register's folders: ${path}`);
  }
}

/**
 * The separator matters: `/data/files2` begins with `/data/files`, but isn't within it.
 */
const isWithin = (path: string, roots: readonly string[]) =>
  roots.some((root) => path === root || path.startsWith(root + sep));

/** Also of a path whose last parts don't exist yet. */
async function realPath(path: string): Promise<string> {
  try {
    return await realpath(path);
  } catch (error) {
    // Only what is missing is climbed over. If `/a` exists and `/a/b` doesn't, `/a/b/c` becomes
    // the real path of `/a` with `b` and `c` added again. Any other error goes to the caller.
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error;
    return join(await realPath(dirname(path)), basename(path));
  }
}

async function entryOf(path: string): Promise<FileEntry> {
  const found = await lstat(path);
  return {
    name: basename(path),
    path,
    isFolder: found.isDirectory(),
    size: found.size,
    modified: found.mtime,
  };
}

/** The beginning is enough of what only says how it went. */
async function shortText(body: AsyncIterable<Uint8Array>): Promise<string> {
  const slices: Uint8Array[] = [];
  let size = 0;
  for await (const slice of arriving(body)) {
    slices.push(slice);
    size += slice.length;
    // Leaving the loop ends the iteration of `body` as well, so the rest isn't collected. The text
    // may be longer than the limit by part of the last slice.
    if (size > LONGEST_TEXT) break;
  }
  return Buffer.concat(slices).toString();
}

async function* arriving(body: AsyncIterable<Uint8Array>) {
  try {
    // Catches only what `body` throws. When the loop that reads from here fails, this generator is
    // closed, not thrown into, so a full disk isn't reported as a network error.
    yield* body;
  } catch (error) {
    throw networkError(error);
  }
}
