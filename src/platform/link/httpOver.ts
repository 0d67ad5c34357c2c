/*
 * Sends HTTP requests from the device instead of the page. Each request opens a call of its own on
 * the device, sends through it, gathers the whole body and lets go of the call, however the
 * exchange ends. The signal stays on this side and is not sent along.
 */
import type { HttpAnswer, HttpClient, HttpRequest } from '../HttpClient';
import { untilAborted } from '../time/untilAborted';
import { gathered, sliced } from './bytes';
import type { DeviceApi, DeviceRequest } from './DeviceApi';

export function httpOver(device: () => DeviceApi): HttpClient {
  return {
    async request({ signal, body, ...request }) {
      signal?.throwIfAborted();
      const call = await device().http.open();
      try {
        // The signal may have fired while the call was being opened; then nothing is sent.
        signal?.throwIfAborted();
        const answer = exchange(call, request, body);
        return await (signal ? untilAborted(signal, answer) : answer);
      } finally {
        call[Symbol.dispose]();
      }
    },
  };
}

async function exchange(
  call: DeviceRequest,
  request: Omit<HttpRequest, 'signal' | 'body'>,
  body: HttpRequest['body'],
): Promise<HttpAnswer> {
  const answer = await call.send(request, body === undefined ? null : sliced(body));
  return answerOf(answer.status, answer.headers, await gathered(answer.body));
}

function answerOf(status: number, headers: Record<string, string>, body: Uint8Array): HttpAnswer {
  // Decoded only when asked for, so a binary body costs nothing here.
  const text = () => new TextDecoder().decode(body);
  return {
    status,
    ok: status >= 200 && status <= 299,
    headers,
    body,
    text,
    json<T>() {
      try {
        return JSON.parse(text()) as T;
      } catch {
        // The parser's own message quotes the body, which may hold what no log should.
        throw new SyntaxError('The answer is not valid JSON');
      }
    },
  };
}
