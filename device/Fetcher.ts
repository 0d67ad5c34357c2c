import type { Socket } from 'node:net';
import type { Readable } from 'node:stream';
import { Agent, buildConnector, type Dispatcher, interceptors } from 'undici';
import type { DeviceRequest } from '../src/platform/link/DeviceApi';
import type { Holdings } from './Holdings';
import { isOwnPort, type OwnAddress } from './OwnAddress';

export type OutgoingRequest = Parameters<DeviceRequest['send']>[0];

/** Requests to other machines. */
export class Fetcher {
  /** By the time they take to connect; an agent keeps its connections open for the next request. */
  readonly #agents = new Map<number, Dispatcher>();
  readonly #holdings: Holdings;
  readonly #own: OwnAddress;

  constructor(holdings: Holdings, own: OwnAddress) {
    this.#holdings = holdings;
    this.#own = own;
  }

  async fetch(
    request: OutgoingRequest,
    body: Uint8Array | Readable | null = null,
    signal?: AbortSignal,
  ): Promise<Dispatcher.ResponseData> {
    const { url, method = 'GET', headers, connectTimeout = 10_000, silenceTimeout = 60_000 } = request;
    const { origin, pathname, search } = new URL(url);
    const agent = this.#agentFor(connectTimeout);
    try {
      return await (isPublic(request, body) ? agent.compose(FOLLOWING) : agent).request({
        origin,
        path: pathname + search,
        method: method as Dispatcher.HttpMethod,
        headers,
        body,
        signal,
        headersTimeout: silenceTimeout,
        bodyTimeout: silenceTimeout,
      });
    } catch (error) {
      throw networkError(error);
    }
  }

  #agentFor(connectTimeout: number): Dispatcher {
    const known = this.#agents.get(connectTimeout);
    if (known) return known;

    const connect = buildConnector({ timeout: connectTimeout });
    const agent = new Agent({
      connect: (target, done) =>
        connect(target, (...[error, socket]) => {
          if (error) return done(error, null);
          if (!isOwnPort(socket as Socket, this.#own)) return done(null, socket);
          socket.destroy();
          done(new Error("The device's own port is no target"), null);
        }),
    });
    this.#holdings.hold(() => agent.destroy());
    this.#agents.set(connectTimeout, agent);
    return agent;
  }
}

/** Any other header may be a key. */
const PUBLIC_HEADERS = ['accept', 'accept-language', 'content-type', 'user-agent'];
const FOLLOWING = interceptors.redirect({ maxRedirections: 10 });

/** Only these follow a redirect: it would hand a body or a key on to any host that an answer names. */
function isPublic({ headers = {} }: OutgoingRequest, body: Uint8Array | Readable | null): boolean {
  return !body && Object.keys(headers).every((name) => PUBLIC_HEADERS.includes(name.toLowerCase()));
}

/** The callers tell a lost connection from other faults by the word "Network". */
export function networkError(error: unknown): Error {
  const { message, code } = error as NodeJS.ErrnoException;
  return new Error(`Network request failed: ${message || code}`);
}
