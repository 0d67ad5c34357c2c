/*
 * Tries out a device's file access from outside, on real folders, links, a pipe and small HTTP
 * servers on this machine. Each test gets a new device on its own temporary data folder, and
 * reaches the files through the device's platform. The tests cover reading and writing within the
 * permitted folders, refusals beyond them, downloads and uploads, mounted volumes, and long texts
 * in pieces. The variables `device` and `files` are shared, so a test that starts another device
 * must put it there for the final stop.
 */
import { execFileSync } from 'node:child_process';
import { mkdirSync, readdirSync, rmSync, statSync, symlinkSync, utimesSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { basename, dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Files } from '../../src/platform/Files';
import { createDevice, type Device } from '../createDevice';
import { temporaryFolder } from '../testing/temporaryFolder';

let dataFolder: string;
let device: Device;
let files: Files;

beforeEach(async () => {
  dataFolder = temporaryFolder();
  device = await createDevice({ dataFolder });
  files = device.platform.files;
});
afterEach(() => device.stop());

test('keeps files in folders of the register, readable by it alone', async () => {
  const folder = join(files.documents, 'a', 'b');
  const path = join(folder, 'café.txt');
  await files.makeFolder(folder);
  await files.write(path, 'première');
  await files.write(path, 'seconde');

  expect(new TextDecoder().decode(await files.read(path))).toBe('seconde');
  expect(await files.list(folder)).toEqual([await files.stat(path)]);
  // 'première' takes 9 bytes in UTF-8 and 'seconde' 7, so a size of 7 also shows that nothing of
  // the longer first text is left.
  expect(await files.stat(path)).toMatchObject({ name: 'café.txt', path, isFolder: false, size: 7 });
  expect(statSync(path).mode & 0o777).toBe(0o600);
  expect(statSync(dataFolder).mode & 0o777).toBe(0o700);

  await files.delete(folder);
  expect(await files.exists(path)).toBe(false);
  await expect(files.read(path)).rejects.toThrow('ENOENT');
});

// The paths are functions because this table is built before beforeEach has run, when `files`
// isn't set yet.
test.each([
  ['another folder', () => '/etc/passwd'],
  ["the register's own database", () => join(files.documents, '..', 'register.db')],
  ['a folder whose name only begins alike', () => `${files.documents}-other`],
  ['a link to a file outside', () => join(files.documents, 'link')],
  ['a new file behind a link to a folder outside', () => join(files.documents, 'folder', 'new')],
  ['a relative path', () => 'documents'],
])('refuses %s', async (_, path) => {
  const outside = temporaryFolder();
  writeFileSync(join(outside, 'secret'), 'x');
  // This folder really exists, and its path begins with the whole text of the permitted one.
  // Comparing the beginnings without a separator would let it pass.
  mkdirSync(`${files.documents}-other`);
  symlinkSync(join(outside, 'secret'), join(files.documents, 'link'));
  symlinkSync(outside, join(files.documents, 'folder'));

  const attempts = await Promise.allSettled([
    files.read(path()),
    files.exists(path()),
    files.write(path(), 'y'),
    files.delete(path()),
    files.makeFolder(path()),
  ]);
  // An attempt that succeeds has no reason, which becomes the text 'undefined' and fails here too.
  for (const attempt of attempts)
    expect(String((attempt as PromiseRejectedResult).reason)).toMatch('Outside');
  expect(readdirSync(outside)).toEqual(['secret']);
});

test('downloads a whole file with its digest, or none', async () => {
  const server = createServer((request, response) => {
    // All but the missing file start with 3 bytes. Where a length is announced it is 6, so
    // '/broken' ends halfway and '/whole' needs 'def' to be complete.
    if (request.url === '/missing') response.writeHead(404).end('no');
    else response.writeHead(200, request.url === '/endless' ? {} : { 'Content-Length': 6 }).write('abc');
    if (request.url === '/whole') response.end('def');
    if (request.url === '/broken') setTimeout(() => response.destroy(), 20);
    if (request.url === '/endless') {
      const drops = setInterval(() => response.write(' '), 10);
      response.on('close', () => clearInterval(drops));
    }
  });
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const path = join(files.caches, 'file');

  expect(await files.download({ url: `${address}/missing`, path })).toEqual({
    status: 404,
    sha256: null,
    refusal: 'no',
  });
  await expect(files.download({ url: `${address}/broken`, path })).rejects.toThrow('Network');
  await expect(files.download({ url: `${address}/whole`, path, largest: 3 })).rejects.toThrow(
    'longer than 3',
  );
  // Only the date is faked, so timers and the network go on as usual. After 50 milliseconds the
  // clock jumps ahead by 61 seconds while bytes still drip in, and the test needn't wait that
  // long.
  vi.useFakeTimers({ toFake: ['Date'] });
  setTimeout(() => vi.setSystemTime(Date.now() + 61_000), 50);
  await expect(files.download({ url: `${address}/endless`, path })).rejects.toThrow('trickles');
  vi.useRealTimers();
  // Four downloads have failed by now, and none may leave a partial file behind.
  expect(readdirSync(files.caches)).toEqual([]);

  const progress: number[][] = [];
  const onProgress = (...counts: number[]) => void progress.push(counts);
  expect(await files.download({ url: `${address}/whole`, path, onProgress })).toEqual({
    status: 200,
    sha256: 'bef57ec7f53a6d40beb640a780a639c83bc29ac8a9816f1fc6c5c6dcd93c4721',
  });
  expect(progress.at(0)).toEqual([0, 6]);
  expect(progress.at(-1)).toEqual([6, 6]);
  expect((await files.stat(path)).size).toBe(6);
  server.close();
});

test('opens what lies on a mounted volume, and makes nothing where one was mounted', async () => {
  const stick = temporaryFolder();
  // The device gets a function that reads this variable anew, so assigning an empty list later is
  // like pulling out the stick.
  let volumes = [{ path: stick, label: 'Clé', ownFolder: null }];
  await device.stop();
  device = await createDevice({ dataFolder, volumes: async () => volumes });
  files = device.platform.files;
  expect(await files.volumes()).toEqual(volumes);
  await files.makeFolder(join(stick, 'backups'));
  await files.write(join(stick, 'backups', 'x'), 'x');

  // Whoever prepared the stick may have put a pipe there, which nobody ever writes into.
  const pipe = join(stick, 'backups', 'pipe');
  execFileSync('mkfifo', [pipe]);
  await expect(files.read(pipe)).rejects.toThrow('Not a file');
  await expect(files.openText(pipe)).rejects.toThrow('Not a file');

  // Nor may a link from there lead to the register's own files.
  const own = join(files.documents, 'own');
  // The file may be written under its own path, so the refusals below come from the way through
  // the stick.
  await files.write(own, 'x');
  symlinkSync(own, join(stick, 'backups', 'link'));
  await expect(files.write(join(stick, 'backups', 'link'), 'y')).rejects.toThrow('Outside');
  await expect(files.delete(join(stick, 'backups', 'link'))).rejects.toThrow('Outside');

  // Another register on this machine is writing its backup; a third one was killed an hour ago.
  const [busy, left] = [1, 2].map((n) => join(stick, `b.${String(n).repeat(36)}.unfinished`));
  for (const path of [busy!, left!]) writeFileSync(path, '');
  utimesSync(left!, new Date(), new Date(Date.now() - 3_600_000));
  // Links that lead round in circles, and what only bears the name of such a file.
  const odd = ['a', 'b', 'c'].map((name) => join(stick, 'backups', name));
  // Each link leads to the folder it lies in, so following them would give a/b/c/a and so on
  // without end.
  for (const loop of odd) symlinkSync('.', loop);
  const folder = join(stick, 'backups', `b.${'3'.repeat(36)}.unfinished`);
  mkdirSync(folder);
  utimesSync(folder, 0, 0);
  // The pipe and the links are left out. The folder is listed, although its name and age are those
  // of an abandoned file.
  expect((await files.list(dirname(folder))).map(({ name }) => name).sort()).toEqual([basename(folder), 'x']);
  await files.writeRecords(join(stick, 'backup'), ['{}']);
  // The file that is an hour old has been cleared away, while the one just touched is still there.
  expect(readdirSync(stick).sort()).toEqual([basename(busy!), 'backup', 'backups']);
  // Without `force` this throws if something is missing, so it also shows that the old folder and
  // the links have survived.
  for (const path of [busy!, join(stick, 'backup'), ...odd, folder]) rmSync(path, { recursive: true });

  // The folder itself still exists on the disk, as an empty mount point would; that alone must not
  // make it writable.
  volumes = [];
  await expect(files.makeFolder(join(stick, 'more'))).rejects.toThrow('Outside');
  expect(readdirSync(stick)).toEqual(['backups']);
});

test('gives a long text in whole characters, one piece after the other', async () => {
  const path = join(files.caches, 'text');
  // Each group takes 1 + 2 + 3 + 4 = 10 bytes, and the text 10,000,001. The leading x shifts them
  // by one, so a cut at a multiple of ten bytes falls inside the last character of a group.
  const text = `x${'aé€🍕'.repeat(1_000_000)}`;
  await files.write(path, text);
  const file = await files.openText(path);
  const pieces: string[] = [];
  for (let piece = file.next(); piece !== null; piece = file.next()) pieces.push(piece);
  file.close();
  expect(pieces.length).toBeGreaterThan(2);
  // Comparing first keeps a failure from printing millions of characters.
  expect(pieces.join('') === text).toBe(true);
});

test('sends a file between texts, and fetches one by POST', async () => {
  const server = createServer(async (request, response) => {
    const chunks: Buffer[] = [];
    for await (const chunk of request) chunks.push(chunk);
    // The bytes are joined before they become text, so a character split between two chunks stays
    // whole.
    response.writeHead(request.url === '/no' ? 418 : 200).end(`${request.method} ${Buffer.concat(chunks)}`);
  });
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const path = join(files.caches, 'file');
  await files.write(path, '0123é');
  // Starting at 2 skips '01' and leaves '23é' between the two texts.
  const content = ['«', { path, from: 2 }, '»'];
  expect(await files.send({ url: address, content })).toEqual({ status: 200, text: 'POST «23é»' });

  const url = `${address}/no`;
  // A body makes the request a POST, as the echoed method shows. With status 418 the answer comes
  // back as the refusal and not as a file.
  expect(await files.download({ url, path, body: 'q' })).toEqual({
    status: 418,
    sha256: null,
    refusal: 'POST q',
  });
  expect(await files.download({ url: address, path, body: 'q' })).toMatchObject({ status: 200 });
  expect(new TextDecoder().decode(await files.read(path))).toBe('POST q');
  server.close();
});
