import type { IncomingMessage } from 'node:http';
import { GUEST_PATH } from '../src/platform/link/addresses';
import { isSame } from './isSame';

type Site = {
  readonly address: string;
  readonly port: number;
  /** Made at each start; the printed address carries it. */
  readonly startKey: string;
  /** What a browser keeps that has opened a printed address once. */
  readonly pageKey: string;
  /** In the address of the window that faces the guest. */
  readonly guestKey: string;
};

/** In seconds; browsers keep no cookie longer. Each opening of a page begins it anew. */
const KNOWN_FOR = 400 * 24 * 3600;

/**
 * Decides who may speak to the device, which can open files, connections and serial lines. The browser hands a cookie
 * to every program on this address, whatever its port: it opens the files of the pages and no more.
 */
export class Gatekeeper {
  readonly #host: string;
  readonly #cookie: string;
  readonly #site: Site;

  constructor(site: Site) {
    this.#site = site;
    this.#host = site.port === 80 ? site.address : `${site.address}:${site.port}`;
    this.#cookie = `quillora-${site.port}`;
  }

  /** Where the register's own user starts. */
  get address(): string {
    return `http://${this.#host}/?key=${this.#site.startKey}`;
  }

  /** What a second monitor shows the guest. It stays the same, for whatever opens it at each start of the machine. */
  get guestAddress(): string {
    return `http://${this.#host}${GUEST_PATH}?key=${this.#site.guestKey}`;
  }

  /** Whether a request may have the files of the pages. */
  admits(request: IncomingMessage): boolean {
    const cookies = (request.headers.cookie ?? '').split('; ').map((cookie) => cookie.split('='));
    return (
      this.#isOurs(request) &&
      cookies.some(([name, key = '']) => name === this.#cookie && isSame(key, this.#site.pageKey))
    );
  }

  /** Whether this browser came with the printed address. */
  welcomes(request: IncomingMessage): boolean {
    return request.headers.host === this.#host && isSame(keyIn(request), this.#site.startKey);
  }

  welcomesGuest(request: IncomingMessage): boolean {
    return request.headers.host === this.#host && isSame(keyIn(request), this.#site.guestKey);
  }

  /** Whether a page that has its files may also hear what the guest sees. */
  opensSale(request: IncomingMessage): boolean {
    return isSame(keyIn(request), this.#site.guestKey);
  }

  /** The cookie by which a browser is known from now on, also after it was closed. */
  get mark(): string {
    return `${this.#cookie}=${this.#site.pageKey}; Path=/; Max-Age=${KNOWN_FOR}; HttpOnly; SameSite=Strict`;
  }

  #isOurs({ headers }: IncomingMessage): boolean {
    const from = headers['sec-fetch-site'] ?? 'same-origin';
    return (
      headers.host === this.#host &&
      (headers.origin ?? `http://${this.#host}`) === `http://${this.#host}` &&
      (from === 'same-origin' || from === 'none')
    );
  }
}

const keyIn = ({ url = '' }: IncomingMessage) => new URLSearchParams(url.split('?')[1]).get('key') ?? '';
