/*
 * Puts one HTTP server in front of the page, the database and the links. Each request and each
 * upgrade passes the gatekeeper first; what lies behind it then depends on the path. A page proves
 * the link key over its WebSocket, gets a `Door` by RPC and enters the register through it. The
 * pass it receives there must accompany its database and text requests, so a page that was
 * replaced is turned away with 409. Guest windows have a link of their own, opened by the guest
 * key.
 */
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import {
  createServer,
  type IncomingMessage,
  type RequestListener,
  type Server,
  type ServerResponse,
} from 'node:http';
import type { AddressInfo } from 'node:net';
import Database from 'better-sqlite3';
import { newWebSocketRpcSession, RpcTarget } from 'capnweb';
import { WebSocket, WebSocketServer } from 'ws';
import {
  COUNTERSIGN_HEADER,
  DATABASE_PATH,
  GUEST_LINK_PATH,
  GUEST_PATH,
  LINK_KEY,
  LINK_PATH,
  LONGEST_MESSAGE,
  PASS_HEADER,
  REFUSED,
  TEXT_PATH,
  UNKNOWN_PAGE,
  VISUALS_PATH,
} from '../src/platform/link/addresses';
import type { DeviceDoor } from '../src/platform/link/DeviceApi';
import type { DeviceService } from './DeviceService';
import { answerDatabase } from './database/answerDatabase';
import { Gatekeeper } from './Gatekeeper';
import { GuestWindows } from './GuestWindows';
import { greetPage } from './greetPage';
import { keepShort } from './keepShort';
import { OnePage } from './OnePage';
import type { Peripherals } from './peripherals/Peripherals';
import { readKey } from './readKey';
import { serveVisual } from './serveVisual';

// capnweb expects the browser's WebSocket, which Node 20 doesn't have.
globalThis.WebSocket ??= WebSocket as unknown as typeof globalThis.WebSocket;

/**
 * `page` is called once, with the server already listening, and may add its own upgrade listener
 * to it. `port` may be 0 for a free one.
 */
export type ServeOptions = {
  readonly dataFolder: string;
  readonly downloads?: string;
  readonly address: string;
  readonly port: number;
  /** Where the register meets other machines; every network of this one unless given. */
  readonly network?: string;
  /** What hangs on the machine; its own unless given. */
  readonly peripherals?: Peripherals;
  /** Gives out the files of the page. */
  readonly page: (server: Server) => RequestListener | Promise<RequestListener>;
  /** What scripts the page may run besides its own files. */
  readonly scripts?: string;
};

/** Serves the page and, to one page at a time, the machine. */
export async function serveRegister(options: ServeOptions) {
  const { dataFolder, downloads, address, network, peripherals } = options;
  const server = createServer();
  // A browser must never find a connection closed on which it has just sent a sale.
  server.keepAliveTimeout = 0;
  server.listen(options.port, address);
  await once(server, 'listening');
  // Read back from the server, because the gatekeeper's addresses need the real port also when 0
  // was asked for.
  const { port } = server.address() as AddressInfo;

  const linkKey = readKey(dataFolder, 'link-key');
  // The start key is new at each start, while the page and guest keys are read from the data
  // folder and stay the same.
  const gatekeeper = new Gatekeeper({
    address,
    port,
    startKey: randomBytes(24).toString('base64url'),
    pageKey: readKey(dataFolder, 'page-key'),
    guestKey: readKey(dataFolder, 'guest-key'),
  });
  const guestWindows = new GuestWindows();
  const own = { network, page: { address, port } };
  const register = new OnePage({ dataFolder, downloads, own, guestWindows, peripherals });
  const page = await options.page(server);
  const headers = headersFor(options.scripts ?? '');

  // The order matters. A browser with the printed address has no cookie yet, so it is welcomed
  // before the cookie is asked for. All paths further down can rely on that check.
  function answer(request: IncomingMessage, response: ServerResponse): void {
    const path = request.url?.split('?')[0] ?? '';
    // Set before any branch, so that refusals carry them too. `handOver` later replaces the policy
    // for scripts with its own.
    for (const [name, value] of Object.entries(headers)) response.setHeader(name, value);
    if (gatekeeper.welcomes(request)) {
      response.setHeader('Set-Cookie', gatekeeper.mark);
      handOver(linkKey, response);
    } else if (!gatekeeper.admits(request) && !(path === GUEST_PATH && gatekeeper.welcomesGuest(request))) {
      response.writeHead(403).end('Open the address that the register printed when it started.');
    } else if (path.startsWith(VISUALS_PATH)) {
      void serveVisual(dataFolder, path.slice(VISUALS_PATH.length), response);
    } else if (path.startsWith(DATABASE_PATH) || path.startsWith(TEXT_PATH)) {
      // The cookie isn't enough here: the pass must be that of the page which has the register
      // now.
      const holder = register.holderOf(request.headers[PASS_HEADER]);
      if (!holder) return void response.writeHead(409).end('Another page has the register');
      response.setHeader(COUNTERSIGN_HEADER, holder.countersign);
      // A rejected promise would slip past the try block of the request listener, so it is caught
      // here. An SQLite error gets a status of its own, apart from other failures.
      answerFor(holder.device, request, response).catch((error: Error) => {
        // Once the headers are out the status can't change. Breaking the connection keeps the page
        // from taking half an answer for a whole one.
        if (response.headersSent) response.destroy();
        else response.writeHead(error instanceof Database.SqliteError ? REFUSED : 500).end(error.message);
      });
    } else {
      // Sent again at each opening of the page, which starts the cookie's lifetime anew.
      if (path === '/' || path === GUEST_PATH) response.setHeader('Set-Cookie', gatekeeper.mark);
      page(request, response);
    }
  }

  server.on('request', (request, response) => {
    try {
      answer(request, response);
    } catch (error) {
      // An exception that left this listener would end the whole process because of one request.
      console.error(error);
      response.destroy();
    }
  });

  const links = new WebSocketServer({ noServer: true, maxPayload: LONGEST_MESSAGE });
  server.on('upgrade', (request, socket, head) => {
    // After an upgrade the HTTP server no longer looks after the socket, and an error without a
    // listener would be thrown.
    socket.on('error', () => socket.destroy());
    const path = request.url?.split('?')[0];
    // Checked before the handshake, so that a stranger gets no WebSocket at all.
    if (!gatekeeper.admits(request)) socket.destroy();
    else if (path === GUEST_LINK_PATH)
      links.handleUpgrade(request, socket, head, (link) => {
        link.on('error', (error) => console.error(error));
        keepShort(link, socket);
        // A wrong key is answered after the handshake, since a browser can read a closing code but
        // not why an upgrade failed.
        if (gatekeeper.opensSale(request)) guestWindows.add(link);
        else link.close(UNKNOWN_PAGE);
      });
    else if (path === LINK_PATH)
      links.handleUpgrade(request, socket, head, (link) => {
        link.on('error', (error) => console.error(error));
        // The link stays limited until the greeting has succeeded. `giveRoom` must come before the
        // session, whose messages may be as long as LONGEST_MESSAGE.
        const giveRoom = keepShort(link, socket);
        greetPage(link, linkKey, () => {
          giveRoom();
          newWebSocketRpcSession(link as unknown as globalThis.WebSocket, new Door(register, link), {
            limits: { maxMessageSize: LONGEST_MESSAGE },
          });
        });
      });
    // Another one may be for whoever gives out the page.
    else if (server.listenerCount('upgrade') === 1) socket.destroy();
  });

  return {
    /** Carries the key: only for the register's own user. */
    address: gatekeeper.address,
    guestAddress: gatekeeper.guestAddress,
    // The page is sent away first, while its link still works. Closing all connections leaves out
    // upgraded sockets, so the links are ended one by one.
    async stop() {
      await register.sendAway();
      server.close();
      server.closeAllConnections();
      for (const link of links.clients) link.terminate();
    },
  };
}

/** Gives the page its key, which then stays out of the address bar and the history. */
function handOver(linkKey: string, response: ServerResponse): void {
  // This policy allows just the inline script with this nonce, made anew for each answer.
  const nonce = randomBytes(16).toString('base64');
  response.setHeader('Content-Security-Policy', `default-src 'self'; script-src 'nonce-${nonce}'`);
  response.setHeader('Content-Type', 'text/html');
  response.setHeader('Cache-Control', 'no-store');
  response.end(`<link rel="icon" href="/icon.svg">
<script nonce="${nonce}">localStorage.setItem('${LINK_KEY}', '${linkKey}'); location.replace('/')</script>`);
}

async function answerFor(device: DeviceService, request: IncomingMessage, response: ServerResponse) {
  if (request.url!.startsWith(DATABASE_PATH)) return answerDatabase(device.database, request, response);
  // The rest of the path is the number of the text. When there is nothing to give, the status is
  // 204 without a body.
  const text = device.files.nextText(Number(request.url!.slice(TEXT_PATH.length)));
  response.writeHead(text ? 200 : 204, {
    'Content-Type': 'text/plain; charset=utf-8',
    'Cache-Control': 'no-store',
  });
  response.end(text);
}

/**
 * The one object a greeted page can call at first. Its register and link are private fields, which
 * RPC doesn't reach.
 */
class Door extends RpcTarget implements DeviceDoor {
  readonly #register: OnePage;
  readonly #link: WebSocket;

  constructor(register: OnePage, link: WebSocket) {
    super();
    this.#register = register;
    this.#link = link;
  }

  async enter(takeOver: boolean) {
    const entered = await this.#register.enter(this.#link, takeOver);
    // Null passes through when the register is taken. Otherwise the three fields are picked out,
    // so that nothing else of the entry goes to the page.
    return entered && { device: entered.device, pass: entered.pass, countersign: entered.countersign };
  }
}

/**
 * `scripts` is added to the sources for scripts: empty for the built page, looser for the one
 * served from its sources.
 */
function headersFor(scripts: string): Record<string, string> {
  return {
    'Content-Security-Policy': [
      "default-src 'self'",
      `script-src 'self' 'wasm-unsafe-eval' ${scripts}`,
      "style-src 'self' 'unsafe-inline'",
      "img-src 'self' data: blob:",
      "font-src 'self' data:",
      "base-uri 'none'",
      "form-action 'none'",
      "frame-ancestors 'none'",
      "object-src 'none'",
    ].join('; '),
    'X-Content-Type-Options': 'nosniff',
    'X-Frame-Options': 'DENY',
    'Referrer-Policy': 'no-referrer',
    'Cross-Origin-Opener-Policy': 'same-origin',
    'Cross-Origin-Resource-Policy': 'same-origin',
  };
}
