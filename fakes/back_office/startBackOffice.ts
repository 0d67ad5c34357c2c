import { once } from 'node:events';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { setTimeout } from 'node:timers/promises';
import { deserialize, serialize } from 'node:v8';
import { catalogueRoutes } from './catalogueRoutes';
import type { Answer, Routes } from './Exchange';
import { guestRoutes, pictureOf } from './guestRoutes';
import { House } from './House';
import { Lines } from './Lines';
import { orderRoutes } from './orderRoutes';
import { Pairings } from './Pairings';
import { saleRoutes } from './saleRoutes';

/** What goes wrong with one request. */
export type Fault =
  /** The back office dies before it took the request, in the middle of it, or before it answered. */
  | 'request lost'
  | 'half taken'
  | 'answer lost'
  /** It takes the first half, and says nothing of the rest. */
  | 'half answered'
  | 'silence'
  /** An answer that goes on for ever, little by little. */
  | 'trickle'
  /** What a proxy or a hotel's network says in its place, with status 200. */
  | 'HTML page'
  /** Said in place of doing anything. */
  | { readonly status?: number; readonly says: object }
  /** Done, and then said in place of its own answer. */
  | { readonly status?: number; readonly doesAndSays: object };

export type Heard = {
  /** As in "POST catalog/push", with the query. */
  readonly request: string;
  readonly headers: NodeJS.Dict<string | string[]>;
  readonly body: Readonly<Record<string, unknown>>;
};

const ROUTES: Routes = { ...catalogueRoutes, ...guestRoutes, ...orderRoutes, ...saleRoutes };
const PREFIX = '/api/quillora-device/';

/**
 * The back office in the cloud. It keeps what registers tell it for as long as it runs, and longer in a file. `houseId` is
 * that of its house unless the file has one.
 */
export async function startBackOffice({ port = 0, file = '', houseId = 'house-1' } = {}) {
  const kept = file && existsSync(file) ? deserialize(readFileSync(file)) : null;
  const home: House = Object.setPrototypeOf(
    kept?.home ?? new House(houseId, 'Café du Port'),
    House.prototype,
  );
  const pairings = new Pairings(kept?.pairings);
  const faults: { readonly request: string; readonly fault: Fault }[] = [];
  const office = {
    /** For the installation setting `backOfficeAddress`. */
    address: '',
    /** The one that devices are paired to unless told otherwise. */
    house: home,
    /** Every request that arrived, the lost ones included. */
    heard: [] as Heard[],
    /** Decides what goes wrong with a request for which nothing else is planned. */
    fate: (_request: string): Fault | undefined | Promise<Fault | undefined> => undefined,
    /** Milliseconds before it answers, as over a slow line. */
    delay: 0,
    /** The next request of this name, as in "POST catalog/push", goes wrong. */
    fail(request: string, fault: Fault): void {
      faults.push({ request, fault });
    },
    pairings,
    /** Writes what it knows to its file, as it does with every request. */
    save(): void {
      if (file) writeFileSync(file, serialize({ home, pairings: pairings.known }));
    },
    get lines(): Lines {
      return lines;
    },
    async close(): Promise<void> {
      server.close();
      lines.cut();
      server.closeAllConnections();
      if (server.listening) await once(server, 'close');
    },
  };

  function answer(
    request: string,
    token: string,
    query: URLSearchParams,
    body: Heard['body'],
    isHalf: boolean,
  ) {
    if (request === 'POST /api/pairing/quillora') return pairings.pair(body);
    if (request === 'POST /api/pairing/quillora/recover') return pairings.recover(body);
    if (request.startsWith('GET /pictures/')) return pictureOf(home, request);
    const device = pairings.deviceOf(token);
    if (!device) return { status: 401, body: { error: 'Appareil inconnu' } };
    if (request === 'POST deactivation-ack') pairings.remove(device);
    return (
      ROUTES[request]?.({ device, address: office.address, query, body, isHalf }) ?? {
        status: 404,
        body: { error: 'Inconnu' },
      }
    );
  }

  function say(response: ServerResponse, { status = 200, body }: Answer): void {
    if (body instanceof Uint8Array) response.writeHead(status).end(body);
    else response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify(body));
  }

  const server = createServer(async (incoming, response) => {
    const { method, headers, url = '' } = incoming;
    const received = await text(incoming).catch(() => null);
    if (received === null) return;
    const { pathname, searchParams } = new URL(url, 'http://back.office');
    const request = `${method} ${pathname.replace(PREFIX, '')}`;
    const body = received ? JSON.parse(received) : {};
    office.heard.push({ request: `${request}${new URL(url, 'http://back.office').search}`, headers, body });

    if (office.delay > 0) await setTimeout(office.delay);
    const at = faults.findIndex((planned) => planned.request === request);
    const fault = at < 0 ? await office.fate(request) : faults.splice(at, 1)[0]!.fault;
    if (fault === 'request lost') return response.destroy();
    if (fault === 'silence') return;
    if (fault === 'trickle') {
      const drops = setInterval(() => response.write(' '), 10);
      response.on('close', () => clearInterval(drops));
      return;
    }
    if (fault === 'HTML page') return response.end('<!doctype html><title>Bienvenue</title>');
    if (typeof fault === 'object' && 'says' in fault)
      return say(response, { status: fault.status, body: fault.says });
    const token = headers.authorization?.replace(/^Bearer /, '') ?? '';
    const isHalf = fault === 'half taken' || fault === 'half answered';
    const own = answer(request, token, searchParams, body, isHalf);
    office.save();
    if (typeof fault === 'object') return say(response, { status: fault.status, body: fault.doesAndSays });
    if (fault && fault !== 'half answered') return response.destroy();
    say(response, own);
  });
  const lines = new Lines(server, (token) => pairings.deviceOf(token));
  server.listen(port, '127.0.0.1');
  await once(server, 'listening');
  office.address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  return office;
}

export type PlayedBackOffice = Awaited<ReturnType<typeof startBackOffice>>;
