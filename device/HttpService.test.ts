/*
 * Tries the platform's HTTP client against a real server on this machine. One server serves the
 * whole file and passes each request to the function in `answer`, which a test sets before it asks
 * and may replace on the way. Device and listening port are new for each test.
 */
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Readable } from 'node:stream';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { HttpClient } from '../src/platform/HttpClient';
import { createDevice, type Device } from './createDevice';
import { temporaryFolder } from './testing/temporaryFolder';

let device: Device;
let http: HttpClient;
let address: string;
let answer: RequestListener;
/**
 * Looks `answer` up at each request; handed over directly, it would still be undefined here.
 */
const server = createServer((request, response) => answer(request, response));

beforeEach(async () => {
  device = await createDevice({ dataFolder: temporaryFolder() });
  http = device.platform.http;
  // Port 0 lets the system choose a free one, which is read back below.
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});

afterEach(async () => {
  await device.stop();
  // server.close waits for open connections, and some tests leave an answer unfinished.
  server.closeAllConnections();
  await new Promise((closed) => server.close(closed));
});

test('sends method, headers and a long body, and reads a long answer', async () => {
  answer = (request, response) => {
    response.setHeader('X-Method', `${request.method} ${request.headers['x-own']}`);
    request.pipe(response);
  };
  // The values count from 0 to 255 and begin again, so lost or displaced bytes would show. The
  // length stays under the client's usual limit of 4 MiB.
  const body = new Uint8Array(3_000_000).map((_, at) => at);

  const echo = await http.request({ url: address, method: 'POST', headers: { 'X-Own': 'yes' }, body });

  expect(echo.headers['x-method']).toBe('POST yes');
  expect(Buffer.compare(echo.body, body)).toBe(0);
});

test('an answer that is no JSON says so without quoting it', async () => {
  answer = (_, response) => response.writeHead(404).end('password=1234');
  const page = await http.request({ url: address });

  expect([page.status, page.ok, page.text()]).toEqual([404, false, 'password=1234']);
  expect(() => page.json()).toThrow(/JSON/);
  // The message may end up in a log, and the answer may hold a password.
  expect(() => page.json()).not.toThrow(/1234/);
});

test('a host that is not there, or falls silent before or within its answer, is a "Network" failure', async () => {
  await expect(http.request({ url: 'http://127.0.0.1:1' })).rejects.toThrow(/Network.*ECONNREFUSED/);

  // No headers ever come, so the wait for them runs out.
  answer = () => {};
  await expect(http.request({ url: address, silenceTimeout: 50 })).rejects.toThrow('Network');

  // Headers and a first part arrive, then nothing: here it is the wait within the body that runs
  // out.
  answer = (_, response) => response.write('a part');
  await expect(http.request({ url: address, silenceTimeout: 50 })).rejects.toThrow('Network');
});

test('an answer that fills the memory is broken off', async () => {
  const slice = new Uint8Array(1024 * 1024);
  let sent = 0;
  const ended = new Promise<void>((resolve) => {
    answer = (_, response) => {
      Readable.from(
        (function* () {
          // Offers up to 200 MiB, and `sent` counts the slices the server got rid of. It stays
          // below 200 only if the client stops taking them.
          for (; sent < 200; sent++) yield slice;
        })(),
      ).pipe(response);
      // Fires when the client drops the connection, so waiting for it shows that the server is
      // released too.
      response.once('close', resolve);
    };
  });
  await expect(http.request({ url: address })).rejects.toThrow(
    'Network request failed: The answer is too long',
  );
  await ended;
  expect(sent).toBeLessThan(200);

  // One byte over the limit fails, while an answer exactly as long as its limit of 1025 passes.
  answer = (_, response) => response.end('['.repeat(1025));
  await expect(http.request({ url: address, longestAnswer: 1024 })).rejects.toThrow('too long');
  expect((await http.request({ url: address, longestAnswer: 1025 })).body).toHaveLength(1025);
});

test('an aborted request ends at both sides', async () => {
  const abort = new AbortController();
  const ended = new Promise<void>((resolve) => {
    answer = (request) => {
      request.once('close', resolve);
      // Aborted only once the server has the request, so that a running one is broken off and not
      // one still to be sent.
      abort.abort(new Error('Enough'));
    };
  });

  await expect(http.request({ url: address, signal: abort.signal })).rejects.toThrow('Enough');
  await ended;
});

test('a redirect is followed by a bare question only: a body or a key would go on to any host', async () => {
  answer = (request, response) => {
    if (request.url === '/there') return response.end('there');
    // A 307 asks for the same method and body again, so following it would pass both on. Below,
    // 200 means followed and 307 means handed back to the caller.
    response.writeHead(307, { Location: `${address}/there` }).end();
  };
  const ask = async (request: object) => (await http.request({ url: address, ...request })).status;
  expect(await ask({ headers: { 'Content-Type': 'application/json' } })).toBe(200);
  expect(await ask({ headers: { Authorization: 'Bearer token' } })).toBe(307);
  expect(await ask({ headers: { 'X-API-Key': 'key' } })).toBe(307);
  expect(await ask({ method: 'POST', body: '{"code":"QL-1234-5678"}' })).toBe(307);
});
