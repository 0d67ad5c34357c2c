/*
 * Gives the page an object for a request and streams the answer back under a limit of length.
 * open() makes the object, which registers its abort with the Holdings, so that disposing it or
 * the end of the page breaks the request off. send() passes the request and that abort's signal to
 * the Fetcher, and the body is then pulled through arriving().
 */
import { RpcTarget } from 'capnweb';
import { gathered } from '../src/platform/link/bytes';
import type { Bytes, DeviceApi, DeviceRequest } from '../src/platform/link/DeviceApi';
import { type Fetcher, networkError, type OutgoingRequest } from './Fetcher';
import type { Holdings } from './Holdings';

/**
 * The page holds an answer whole in its memory, and JSON of brackets alone takes forty times as much of it. Files, which
 * may be longer, are downloaded.
 */
const LONGEST_ANSWER = 4 * 1024 * 1024;

export class HttpService extends RpcTarget implements Readonly<DeviceApi['http']> {
  readonly #fetcher: Fetcher;
  readonly #holdings: Holdings;

  constructor(fetcher: Fetcher, holdings: Holdings) {
    super();
    this.#fetcher = fetcher;
    this.#holdings = holdings;
  }

  async open(): Promise<DeviceRequest> {
    return new OpenRequest(this.#fetcher, this.#holdings);
  }
}

class OpenRequest extends RpcTarget implements DeviceRequest {
  readonly #fetcher: Fetcher;
  readonly #abort = new AbortController();
  readonly #end: () => Promise<void>;

  constructor(fetcher: Fetcher, holdings: Holdings) {
    super();
    this.#fetcher = fetcher;
    this.#end = holdings.hold(() => this.#abort.abort());
  }

  async send(request: OutgoingRequest, body: Bytes | null) {
    // The body is gathered whole before anything is sent. Null stays null, which the Fetcher needs
    // to see before it follows a redirect.
    const answer = await this.#fetcher.fetch(request, body && (await gathered(body)), this.#abort.signal);
    // A repeated header comes as an array, and String makes one text of it: ['a', 'b'] becomes
    // 'a,b'.
    const headers = Object.entries(answer.headers).map(([name, value]) => [name, String(value)]);
    return {
      status: answer.statusCode,
      headers: Object.fromEntries(headers),
      body: arriving(answer.body, request.longestAnswer ?? LONGEST_ANSWER),
    };
  }

  [Symbol.dispose](): void {
    void this.#end();
  }
}

function arriving(body: AsyncIterable<Uint8Array>, longest: number): Bytes {
  const slices = body[Symbol.asyncIterator]();
  let received = 0;
  return new ReadableStream({
    async pull(controller) {
      try {
        const next = await slices.next();
        if (next.done) return controller.close();
        // Counted before it is passed on: with a limit of 1024, slices of 1000 and 100 bytes
        // deliver the first and fail at the second.
        received += next.value.length;
        if (received > longest) {
          // Closes the connection's side first; the error thrown next is caught below and gets its
          // "Network" wording there.
          await slices.return?.();
          throw new Error('The answer is too long');
        }
        controller.enqueue(next.value);
      } catch (error) {
        controller.error(networkError(error));
      }
    },
    async cancel() {
      await slices.return?.();
    },
  });
}
