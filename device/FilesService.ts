/*
 * Lists, reads, writes, deletes and downloads files within the folders it was made with. Each
 * method that takes a path first sends it through #own, which follows links, compares the result
 * with the real folders and throws if it lies elsewhere; the work is then done on the path that
 * #own returns. Contents pass through in slices, and both write and download store them by
 * writeFileWhole.
 */
import { createHash } from 'node:crypto';
import { createReadStream } from 'node:fs';
import { lstat, mkdir, readdir, realpath, rm, stat } from 'node:fs/promises';
import { basename, dirname, join, resolve, sep } from 'node:path';
import { Readable } from 'node:stream';
import { RpcTarget } from 'capnweb';
import type { Download, FileEntry } from '../src/platform/Files';
import type { Bytes, DeviceAbout, DeviceFiles } from '../src/platform/link/DeviceApi';
import { type Fetcher, networkError } from './Fetcher';
import { writeFileWhole } from './writeFileWhole';

/**
 * In milliseconds, the least time between two reports while slices arrive.
 */
const PROGRESS_EVERY = 100;

/** The files of the register's own folders, and no others. */
export class FilesService extends RpcTarget implements DeviceFiles {
  readonly #roots: readonly string[];
  readonly #fetcher: Fetcher;

  constructor(folders: DeviceAbout['folders'], fetcher: Fetcher) {
    super();
    this.#roots = Object.values(folders);
    this.#fetcher = fetcher;
  }

  async list(folder: string): Promise<FileEntry[]> {
    const path = await this.#own(folder);
    const names = await readdir(path);
    // An entry that can't be examined, such as one deleted since readdir, is left out and doesn't
    // fail the whole list.
    const entries = await Promise.all(names.map((name) => entryOf(join(path, name)).catch(() => null)));
    return entries.filter((entry) => entry !== null);
  }

  async stat(path: string): Promise<FileEntry> {
    return entryOf(await this.#own(path));
  }

  async exists(path: string): Promise<boolean> {
    const own = await this.#own(path);
    // Any failure of stat counts as absent, but a path outside the folders has already thrown
    // above.
    return stat(own).then(
      () => true,
      () => false,
    );
  }

  async read(path: string): Promise<Bytes> {
    const own = await this.#own(path);
    // Asked first, because a stream that can't be opened would only fail once it is read.
    if ((await stat(own)).isDirectory()) throw new Error(`Not a file: ${path}`);
    return Readable.toWeb(createReadStream(own, { highWaterMark: 256 * 1024 })) as Bytes;
  }

  async write(path: string, content: Bytes): Promise<void> {
    await writeFileWhole(await this.#own(path), async (file) => {
      for await (const slice of content as unknown as AsyncIterable<Uint8Array>) await file.writeFile(slice);
    });
  }

  async delete(path: string): Promise<void> {
    const own = await this.#own(path);
    // Compared as real paths, so a link to one of the folders is refused too. Anything below them
    // goes with all it contains.
    if ((await this.#realRoots()).includes(own)) throw new Error(`The folder must stay: ${path}`);
    await rm(own, { recursive: true });
  }

  async makeFolder(path: string): Promise<void> {
    // An existing folder is no error; the mode applies to newly made ones only.
    await mkdir(await this.#own(path), { recursive: true, mode: 0o700 });
  }

  async download({ url, path, headers, onProgress }: Download) {
    const own = await this.#own(path);
    const answer = await this.#fetcher.fetch({ url, headers });
    const status = answer.statusCode;
    // Left before writeFileWhole is reached, so a refused download doesn't touch a file already at
    // the path. The body is drained, as undici wants each one consumed.
    if (status < 200 || status > 299) {
      await answer.body.dump();
      return { status, sha256: null };
    }

    // A total of 0 also means that the server named no length.
    const total = Number(answer.headers['content-length'] ?? 0);
    const hash = createHash('sha256');
    let received = 0;
    let told = Date.now();
    await onProgress?.(0, total);
    await writeFileWhole(own, async (file) => {
      for await (const slice of arriving(answer.body)) {
        // Hashed as it arrives, so the file needn't be read a second time.
        hash.update(slice);
        await file.writeFile(slice);
        received += slice.length;
        // Slices at 30, 90 and 130 ms after the last report cause one report, at 130.
        if (Date.now() - told < PROGRESS_EVERY) continue;
        told = Date.now();
        await onProgress?.(received, total);
      }
    });
    // The last slices may have come too soon after a report to be told, so the final count is
    // given once more.
    await onProgress?.(received, total);
    return { status, sha256: hash.digest('hex') };
  }

  /** Not once for all: the user's downloads may be made, or moved to another disk, at any time. */
  #realRoots(): Promise<string[]> {
    return Promise.all(this.#roots.map(realPath));
  }

  /** The real path, links followed, if it lies in one of the register's folders. */
  async #own(path: string): Promise<string> {
    const real = await realPath(resolve(path));
    const roots = await this.#realRoots();
    // The separator keeps a neighbour out: '/data/files-old' starts with '/data/files', but not
    // with '/data/files/'.
    const within = roots.some((root) => real === root || real.startsWith(root + sep));
    if (!within) throw new Error(`Outside the register's folders: ${path}`);
    return real;
  }
}

/** Also of a path whose last parts don't exist yet. */
async function realPath(path: string): Promise<string> {
  try {
    return await realpath(path);
  } catch (error) {
    // Climbs until a part exists: if only '/data' does, '/data/a/b' becomes the real path of
    // '/data' with 'a' and 'b' put back. Other errors, such as a refused permission, are passed
    // on.
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error;
    return join(await realPath(dirname(path)), basename(path));
  }
}

async function entryOf(path: string): Promise<FileEntry> {
  // Describes a link itself and not its target, so a link to a folder is listed with isFolder
  // false.
  const found = await lstat(path);
  return {
    name: basename(path),
    path,
    isFolder: found.isDirectory(),
    size: found.size,
    modified: found.mtime,
  };
}

/**
 * Gives only the errors of the connection the word "Network"; a failure to write the file keeps
 * its own message.
 */
async function* arriving(body: AsyncIterable<Uint8Array>) {
  try {
    yield* body;
  } catch (error) {
    throw networkError(error);
  }
}
