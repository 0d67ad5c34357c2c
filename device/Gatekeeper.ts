import { createHash, timingSafeEqual } from 'node:crypto';
import type { IncomingMessage } from 'node:http';

type Site = {
  readonly address: string;
  readonly port: number;
  /** Made at each start; the printed address carries it. */
  readonly startKey: string;
  /** What a browser keeps that has opened the printed address once. */
  readonly pageKey: string;
};

/** In seconds; browsers keep no cookie longer. Each opening of the register begins it anew. */
const KNOWN_FOR = 400 * 24 * 3600;

/** Decides who may speak to the device, which can open files, connections and serial lines. */
export class Gatekeeper {
  private readonly host: string;
  private readonly cookie: string;

  constructor(private readonly site: Site) {
    this.host = site.port === 80 ? site.address : `${site.address}:${site.port}`;
    // Browsers share cookies between the ports of a host.
    this.cookie = `quillora-${site.port}`;
  }

  /** Where the register's own user starts. */
  get address(): string {
    return `http://${this.host}/?key=${this.site.startKey}`;
  }

  admits({ headers }: IncomingMessage): boolean {
    const from = headers['sec-fetch-site'] ?? 'same-origin';
    const cookies = (headers.cookie ?? '').split('; ').map((cookie) => cookie.split('='));
    return (
      headers.host === this.host &&
      (headers.origin ?? `http://${this.host}`) === `http://${this.host}` &&
      (from === 'same-origin' || from === 'none') &&
      cookies.some(([name, key = '']) => name === this.cookie && isSame(key, this.site.pageKey))
    );
  }

  /** Whether this browser came with the printed address. */
  welcomes({ headers, url = '' }: IncomingMessage): boolean {
    const key = new URLSearchParams(url.split('?')[1]).get('key') ?? '';
    return headers.host === this.host && isSame(key, this.site.startKey);
  }

  /** The cookie by which a browser is known from now on, also after it was closed. */
  get mark(): string {
    return `${this.cookie}=${this.site.pageKey}; Path=/; Max-Age=${KNOWN_FOR}; HttpOnly; SameSite=Strict`;
  }
}

function isSame(given: string, key: string): boolean {
  const [a, b] = [given, key].map((text) => createHash('sha256').update(text).digest());
  return timingSafeEqual(a!, b!);
}
